/*
 * Declares the fishing screen's interface and the small parts it is built from: a rank frame, the
 * catch card and a fader. The scene calls Initialize first, then ManualUpdate with its own time,
 * and reports events through the setters in between. Some setters write to a control directly,
 * while others store a target that ManualUpdate approaches. The OnClick methods carry control the
 * other way, to the scene, the windows or a toast.
 */
#pragma once

#include <functional>
#include <string_view>
#include <vector>

#include "Data/RewardItem.h"
#include "Engine/Ui/Control.h"
#include "Engine/Ui/Image.h"
#include "Engine/Ui/Text.h"
#include "Scenes/fishing/fishing.h"
#include "Scenes/outgame/hud/outgame_ui_toast.h"
#include "Scenes/widgets/ui_rewardElement.h"
#include "Utilities/Widgets/ui_button.h"

// Named here without their headers, since this header just refers to them; code that calls into
// them has to include the full types.
class fishing_ui_currencypop;
class fishing_ui_modehandle;
class fishing_ui_totalReward;
class fishing_ui_window;
namespace engine {
class Animator;
}
namespace user_element {
class FishPage;
}

// A cell's frame in the colour of a fish's rank.
class fishing_ui_rankFrame : public engine::Image {
 public:
  static void Describe(Class<fishing_ui_rankFrame>& c);
  void Show(const data_fish_element& fish);

  // Needs at least one entry; the last one also serves all higher ranks.
  std::vector<const engine::Sprite*> frames;  // by rank
};

// The card that says who was caught, and what he is good for.
class fishing_ui_fishInfo : public Component {
 public:
  static void Describe(Class<fishing_ui_fishInfo>& c);

  // Fills in the card and triggers its animation; nothing happens while the node is inactive.
  void Play(const data_fish_element& fish);
  void ManualUpdate(float deltaTime);
  // The card starts at a scale of zero and so is invisible at first. Play does not set the scale
  // itself, it just triggers the animator.
  void Created() override { GetNode().SetLocalScale(Vec3(0)); }

  Ref<engine::Animator> animator;
  Ref<engine::Text> text_name, text_reward;
  // Play shows the stamina image and hides the reward image, with the rank's reward value as a
  // percentage beside them.
  Ref<engine::Image> img_icon, img_stamina, img_reward;
  Ref<fishing_ui_rankFrame> frame;
  Ref<Node> obj_new;
  // How far its page is from the next present, so that a tenth sardine counts, too.
  Ref<Node> obj_page, obj_pageDone;
  Ref<engine::Image> img_page;
  Ref<engine::Text> text_page;

 private:
  void DrawPage(const user_element::FishPage& page);
};

// Covers and uncovers the screen with one image. Both routines run on the engine's time, so a
// halted scene clock does not hold them up, and a caller can await them to act once the screen is
// covered or clear.
class fishing_ui_fader : public Component {
 public:
  static void Describe(Class<fishing_ui_fader>& c);

  Routine IE_FadeOut(float time);
  Routine IE_FadeIn(float time);
  void Created() override { img_fader->SetEnabled(false); }

  Ref<engine::Image> img_fader;
};

// The pier's interface: gauges, counters, the landing bar and the buttons. The root tells it what happens and gives it
// the scene's time.
class fishing_ui : public Component {
 public:
  // The trap button's tap is decided by this state. Disable shows no trap node and answers with a
  // toast, while Lock names the level that is needed, unless the offer's benefit is already owned.
  enum class TrapState { On, OnCaught, Off, Disable, Lock };

  static void Describe(Class<fishing_ui>& c);

  void Initialize(fishing& scene);
  void ManualUpdate(float deltaTime);

  // The whole part counts the turns that the gauge makes first.
  void SetStaminaFillAmount(float fillAmount);

  void Show_FishCaughtUI();
  void Hide_FishCaughtUI() { obj_fishCaught->SetActive(false); }
  void ShowTimer() { timerCanvas->SetActive(true); }
  void HideTimer() { timerCanvas->SetActive(false); }
  // Sets just the target, from 0 to 1; the bar gets there over the following ManualUpdate calls.
  void SetTimerPercentage(float percentage) { targetPercentage = percentage; }
  // Moves the bar at once and picks the words that go with the value. It leaves targetPercentage
  // alone, so the bar drifts back to the target unless that is set as well.
  void SetTimerBar(float value);
  void Reset_TimerBar();
  void Play_TouchGlow();
  void Reset_TouchGlow();
  void OnPressDown_Touch() { Play_TouchGlow(); }

  void SetStateText(std::string_view text) { stateText->SetText(text); }
  void SetInformText(std::string_view text) { informText->SetText(text); }
  void SetBaitResetAfterText(std::string_view text) { baitResetAfterText->SetText(text); }
  // Takes effect on the display of the current mode, normal or sleep.
  void OnBaitCountChanged(int baitOwn, int baitMaxValue);
  void SetDictionaryNotice(bool value) { obj_dictionaryNotice->SetActive(value); }
  void SetTrapState(TrapState state);

  void ShowResult(RewardResult rewardResult, std::function<void()> onClose);
  void HideResult() { ui_reward->GetNode().SetActive(false); }
  void ShowDynamicButton();
  void HideDynamicButton();

  void OnClick_window_option();
  void OnClick_window_dictionary();
  void OnClick_window_dictionaryDetail();
  void OnClick_window_exit();
  void OnClick_window_offer();
  void OnClick_ToSleepMode();
  void OnClick_ToNormalMode();
  void OnClick_Trap();

  Ref<fishing_ui_modehandle> modehandle;
  Ref<ui_rewardResult_viewer> ui_reward;
  Ref<engine::RectTransform> staminaCharge;
  Ref<engine::Image> staminaFill;
  Ref<engine::Text> staminaPercentage, baitLeftText, baitResetAfterText;
  Ref<Node> obj_fishCaught, obj_waiting, obj_noBait;
  Ref<engine::Slider> fishCaughtGaugeBar;
  Ref<engine::Image> fishCaughtGaugeGlow;
  Ref<Node> debugRoot, timerCanvas;
  Ref<engine::Image> timerBar;
  Ref<engine::Text> stateText, informText, text_cheer;
  Ref<fishing_ui_fishInfo> fishInfo;
  Ref<ui_button> button_trap;
  Ref<Node> obj_trapOn, obj_trapOnCaught, obj_trapOff, obj_trapLock, obj_offer;
  Ref<engine::Text> text_trapOn_remainTime;
  Ref<Node> obj_dictionaryNotice;
  Ref<fishing_ui_window> window;
  Ref<fishing_ui_totalReward> totalReward;
  Ref<fishing_ui_currencypop> currencyPop;
  Ref<fishing_ui_fader> fader;
  Ref<engine::RectTransform> obj_tutorial_fishCaught, obj_tutorial_baitInfo, obj_tutorial_dictionary;
  // Set by Initialize; ManualUpdate and several of the button handlers rely on it.
  Ref<fishing> root;
  Ref<outgame_ui_toast> toast;
  // The glow time is in seconds. lerpSpeed times the frame's time is the share of the gap between
  // the two percentages that is closed in that frame.
  float touchGlowTime = 0.3f, lerpSpeed = 15, targetPercentage = 0, currentPercentage = 0;
  // Until the first SetTrapState, a tap on the trap is answered as locked.
  TrapState trapState = TrapState::Lock;
  // Where the stamina gauge is heading, whole turns included: 2.4 means two wraps and a rest at
  // 0.4. It shrinks by 1 with each wrap.
  float nextFillAmount = 0;

 private:
  void RunStaminaGauge(float deltaTime);
  void Cheer(std::string_view words);

  Countdown trapCountdown;
  std::string_view cheer;  // what the landing says
};
