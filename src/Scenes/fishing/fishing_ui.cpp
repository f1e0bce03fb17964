/*
 * Draws the fishing interface and passes its buttons on to the scene or to the windows. Calls from
 * outside set targets and states, and ManualUpdate then moves the gauges a little towards them
 * each frame, so Initialize must have set root before. The landing bar and the stamina gauge each
 * keep a shown value apart from the wanted one. Bait counts go to the mode handler during sleep
 * mode, and the trap button acts on the state that SetTrapState stored last.
 */
#include "Scenes/fishing/fishing_ui.h"

#include <cmath>

#include "Data/Characters/Character.h"
#include "Data/Economy/Shop.h"
#include "Data/Language/Language.h"
#include "Data/data.h"
#include "Engine/Animation/Animator.h"
#include "Engine/Animation/Tween.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Draw/Sprite.h"
#include "Scenes/fishing/fishing_ui_modehandle.h"
#include "Scenes/fishing/fishing_ui_rewards.h"
#include "Scenes/fishing/fishing_ui_window.h"
#include "User/Account/User.h"
#include "User/Economy/Fishing.h"
#include "User/Progress/FishDictionary.h"
#include "User/Shop/Ads.h"
#include "Utilities/AppServices.h"
#include "Utilities/Text/Format.h"
#include "Utilities/Time/TimeText.h"

DESCRIBE(fishing_ui_rankFrame, engine::Image, frames);

void fishing_ui_rankFrame::Show(const data_fish_element& fish) {
  // Ranks beyond the list use the last frame: with 5 frames, rank 7 gives index 4. The list must
  // not be empty.
  SetSprite(frames.at(std::min<size_t>(fish.rank, frames.size() - 1)));
}

DESCRIBE(fishing_ui_fishInfo, Component, animator, text_name, text_reward, img_icon, img_stamina, img_reward, frame,
         obj_new, obj_page, obj_pageDone, img_page, text_page);

void fishing_ui_fishInfo::Play(const data_fish_element& fish) {
  // What was caught during sleep would be announced on waking.
  if (!GetNode().IsActive()) return;
  text_name->SetText(fish.ToString_Name());
  img_icon->SetSprite(fish.icon());
  frame->Show(fish);
  const user_element::FishPage& page = *User::userData->fishDictionary->Get_element(&fish);
  // The catch has to be entered in the dictionary before Play is called, as a first catch is known
  // by a total of exactly 1.
  obj_new->SetActive(page.Get_currentTotalNum() == 1);
  DrawPage(page);
  img_reward->GetNode().SetActive(false);
  img_stamina->GetNode().SetActive(true);
  text_reward->SetText(Concat(fish.rankInfo().rewardValue, "%"));
  animator->SetTrigger("play");
}

// A need of 0 or less hides the page and returns before the division. With 3 of 10 the bar is at
// 0.3 and the text says 3/10; with 12 of 10 the text stops at 10/10 and the done mark appears.
void fishing_ui_fishInfo::DrawPage(const user_element::FishPage& page) {
  const int made = page.Get_currentProgress(), needed = page.Get_currentNeedProgress();
  obj_page->SetActive(needed > 0);
  if (needed <= 0) return;
  img_page->SetFillAmount(static_cast<float>(made) / static_cast<float>(needed));
  text_page->SetText(Concat(std::min(made, needed), "/", needed));
  obj_pageDone->SetActive(made >= needed);
}

void fishing_ui_fishInfo::ManualUpdate(float deltaTime) {
  // The animator is advanced by hand with the caller's time, so the card keeps pace with whatever
  // clock drives the interface.
  if (GetNode().IsActive()) animator->Advance(deltaTime);
}

DESCRIBE(fishing_ui_fader, Component, img_fader, IE_FadeOut, IE_FadeIn);

// Raises the image's alpha to 1: of 0.5 s, 0.1 s gone gives 0.2. The final assignment makes up for
// the last uneven frame and also covers a time of 0, where the loop and its division are skipped.
// The image stays enabled, so the cover remains until IE_FadeIn.
Routine fishing_ui_fader::IE_FadeOut(float time) {
  img_fader->SetEnabled(true);
  for (float elapsed = 0; elapsed < time; elapsed += Time::Delta()) {
    img_fader->SetAlpha(elapsed / time);
    co_await NextFrame();
  }
  img_fader->SetAlpha(1);
}

Routine fishing_ui_fader::IE_FadeIn(float time) {
  img_fader->SetEnabled(true);
  for (float remaining = time; remaining > 0; remaining -= Time::Delta()) {
    img_fader->SetAlpha(remaining / time);
    co_await NextFrame();
  }
  img_fader->SetAlpha(0);
  // Disabled at the end, so that a fully transparent image is not left over the screen.
  img_fader->SetEnabled(false);
}

DESCRIBE(fishing_ui, Component, modehandle, ui_reward, staminaCharge, staminaFill, staminaPercentage, baitLeftText,
         baitResetAfterText, obj_fishCaught, obj_waiting, obj_noBait, text_cheer, fishCaughtGaugeBar,
         fishCaughtGaugeGlow, debugRoot, timerCanvas, timerBar, stateText, informText, fishInfo, button_trap,
         obj_trapOn, obj_trapOnCaught, obj_trapOff, obj_trapLock, obj_offer, text_trapOn_remainTime,
         obj_dictionaryNotice, window, totalReward, currencyPop, fader, obj_tutorial_fishCaught, obj_tutorial_baitInfo,
         obj_tutorial_dictionary, toast, touchGlowTime, lerpSpeed, OnClick_window_option, OnClick_window_dictionary,
         OnClick_window_dictionaryDetail, OnClick_window_exit, OnClick_window_offer, OnClick_ToSleepMode,
         OnClick_ToNormalMode, OnClick_Trap);

void fishing_ui::Initialize(fishing& scene) {
  root = &scene;
  modehandle->Initialize(scene);
  currencyPop->Initialize(scene);
  totalReward->Initialize(scene);
  ShowDynamicButton();
  // Matches the initial nextFillAmount of 0, so the gauge rests until a first amount is set.
  staminaFill->SetFillAmount(0);
  debugRoot->SetActive(scene.isDebugging);
  fishCaughtGaugeBar->SetBounds(0, 1);
  fishCaughtGaugeBar->SetValue(1);
  HideResult();
}

void fishing_ui::ManualUpdate(float deltaTime) {
  modehandle->ManualUpdate(deltaTime);
  RunStaminaGauge(deltaTime);
  // Covers a share of the remaining gap each frame: at lerpSpeed 15 and 0.02 s that is 0.3, so a
  // bar at 1 with target 0.5 goes to 0.85. SetTimerBar stores the result as the next frame's
  // start.
  SetTimerBar(engine::Lerp(currentPercentage, targetPercentage, lerpSpeed * deltaTime));
  // The trap's remaining time is the time until the bait resets, measured from the user data's
  // calculated time.
  const TimeSpan left = root->baitResetAfter() - User::userData->Get_time_calculated();
  if (trapCountdown.Ticked(left)) text_trapOn_remainTime->SetText(Extension_TimeSpan::ToString_shortFormat(left));

  fishInfo->ManualUpdate(deltaTime);
  obj_waiting->SetActive(root->state == fishing::State::FishWait && root->baitOwn() > 0);
  obj_noBait->SetActive(root->state == fishing::State::BaitZero);
}

// Eases the gauge towards nextFillAmount and wraps at each full turn. From 0.8 towards 1.3, a step
// that reaches 1.02 shows 0.02 and lowers the target by 1 to 0.3, where the gauge then comes to
// rest. A target of 2.3 wraps twice in the same way.
void fishing_ui::RunStaminaGauge(float deltaTime) {
  constexpr float kSpeed = 5, kCloseEnough = 0.001f;
  if (staminaFill->FillAmount() == nextFillAmount) return;
  const float reached = engine::Lerp(staminaFill->FillAmount(), nextFillAmount, deltaTime * kSpeed);
  float shown = std::fmod(reached, 1.0f);
  nextFillAmount -= std::floor(reached);
  // Easing alone would hardly ever meet the target exactly, so a gap of up to 0.001 is closed here
  // and the equality test above can end the run. A target of exactly 1 is approached from below
  // and then folds to 0, an empty gauge.
  if (std::abs(shown - nextFillAmount) <= kCloseEnough) shown = nextFillAmount = std::fmod(nextFillAmount, 1.0f);
  staminaFill->SetFillAmount(shown);
}

void fishing_ui::SetStaminaFillAmount(float fillAmount) {
  // The text jumps at once to the fraction, 30% for 1.3, while the gauge follows over the next
  // frames.
  staminaPercentage->SetText(Format("{0:0%}", std::fmod(fillAmount, 1.0f)));
  nextFillAmount = fillAmount;
}

void fishing_ui::Show_FishCaughtUI() {
  // Activated first, because Cheer leaves out the punch while this node is inactive.
  obj_fishCaught->SetActive(true);
  Reset_TouchGlow();
  Reset_TimerBar();
}

void fishing_ui::SetTimerBar(float value) {
  fishCaughtGaugeBar->SetValue(value);
  timerBar->SetFillAmount(value);
  currentPercentage = value;
  // The limits belong to the lower band: exactly 0.6 says tapOn and exactly 0.25 says tapLast.
  Cheer(value > 0.6f ? "fishing.tap" : value > 0.25f ? "fishing.tapOn" : "fishing.tapLast");
}

// What the landing says changes as the fish comes closer.
void fishing_ui::Cheer(std::string_view words) {
  // SetTimerBar comes here every frame, so unchanged words must end here or the punch would
  // restart all the time.
  if (words == cheer) return;
  cheer = words;
  text_cheer->SetText(data_language::Get_element("label", words));
  if (!obj_fishCaught->IsActive()) return;
  engine::Tween::StopAll(text_cheer->GetNode());
  // A punch stopped half-way leaves the text at an odd scale, from which the next one would start.
  text_cheer->GetNode().SetLocalScale(Vec3(1));
  engine::Tween::PunchScale(text_cheer->GetNode(), Vec3(0.25f), 0.3f, 2, 1);
}

// Sets the shown value and the target together; with the target left alone, ManualUpdate would
// pull the bar back to the end of the last landing.
void fishing_ui::Reset_TimerBar() {
  SetTimerBar(1);
  targetPercentage = 1;
}

void fishing_ui::Play_TouchGlow() {
  // Quick taps would otherwise leave an older fade running against the new one.
  engine::Tween::StopAll(*fishCaughtGaugeGlow);
  fishCaughtGaugeGlow->SetAlpha(1);
  engine::Tween::Fade(*fishCaughtGaugeGlow, 0, touchGlowTime).SetEase(engine::Ease::OutCubic);
}

void fishing_ui::Reset_TouchGlow() {
  engine::Tween::StopAll(*fishCaughtGaugeGlow);
  fishCaughtGaugeGlow->SetAlpha(0);
}

void fishing_ui::OnBaitCountChanged(int baitOwn, int baitMaxValue) {
  // In sleep mode the normal counter is not written, so it needs another call after waking to be
  // up to date.
  if (modehandle->isSleepMode()) return modehandle->OnBaitChanged(baitOwn, baitMaxValue);
  baitLeftText->SetText(Concat(baitOwn, "/", baitMaxValue));
}

// Shows the one node that fits the state; Disable has none, so all four are hidden. The offer is
// worked out anew on each call, which means that a purchase shows here with the next call.
void fishing_ui::SetTrapState(TrapState state) {
  obj_trapOn->SetActive(state == TrapState::On);
  obj_trapOnCaught->SetActive(state == TrapState::OnCaught);
  obj_trapOff->SetActive(state == TrapState::Off);
  obj_trapLock->SetActive(state == TrapState::Lock);
  // Without a store there is nothing behind the offer.
  const bool isSold = !data::iap().Get_element("package_fishing")->GetPriceString().empty();
  obj_offer->SetActive(isSold && !User::userData->ads->stat_fishing);
  button_trap->interactable = true;
  trapState = state;
}

void fishing_ui::ShowResult(RewardResult rewardResult, std::function<void()> onClose) {
  ui_reward->GetNode().SetActive(true);
  const auto* crumb = data::character().Get_element<data_character_element_hero>("hero_003");
  ui_reward->Show(std::move(rewardResult), std::move(onClose), {crumb});
}

void fishing_ui::ShowDynamicButton() { modehandle->ShowDynamicButton(); }
void fishing_ui::HideDynamicButton() { modehandle->HideDynamicButton(); }

void fishing_ui::OnClick_window_option() { window->Open("option"); }
void fishing_ui::OnClick_window_dictionary() { window->Open("dictionary"); }
void fishing_ui::OnClick_window_exit() { window->Open("exit"); }
void fishing_ui::OnClick_window_offer() { window->Open("offer"); }

// It shows the fish that it showed last, and before the first there is nothing to show.
void fishing_ui::OnClick_window_dictionaryDetail() {
  // The detail window may be closed, so inactive nodes have to be searched, too.
  const auto* detail = window->GetNode().GetBelow<fishing_ui_window_dictionaryDetail>(Inactive::Include);
  if (detail && detail->myData) window->Open("dictionaryDetail", detail->myData);
}

void fishing_ui::OnClick_ToSleepMode() {
  AppServices::Play_SFX("outgame/sfx_pop_pos");
  const auto& taught = User::userData->fishing->tutorial;
  // Both lessons must be finished before sleep mode; until then a tap brings a toast and changes
  // nothing.
  if (!taught.tutorial_new_000_done || !taught.tutorial_new_001_done)
    return toast->Print_LanguageCode("fishing_notDoneYet");
  root->OnSleepModeEnter();
  currencyPop->OnSleepModeEnter();
}

// Does in one go what a swipe in sleep mode spreads over its fade: the preparation at its start,
// the entry at its end.
void fishing_ui::OnClick_ToNormalMode() {
  root->PrepareNormalModeEnter();
  root->OnNormalModeEnter();
}

void fishing_ui::OnClick_Trap() {
  switch (trapState) {
    case TrapState::On: return window->Open("trapCancel");
    case TrapState::OnCaught: return root->OnTrapReward();
    case TrapState::Off: return window->Open("fishTrapSelector");
    case TrapState::Disable: return toast->Print_LanguageCode("fishing_noBait");
    case TrapState::Lock:
      if (User::userData->ads->stat_fishing) return;  // its lesson is about to begin
      return button_trap->Refuse(Format(AppServices::Text("toast", "fishing_trapLocked"),
                                        UserData::Ads::Get_levelOf(&UserData::Ads::stat_fishing)));
  }
}
