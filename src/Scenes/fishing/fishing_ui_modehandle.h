#pragma once

#include <type_traits>

#include "Engine/Core/Curve.h"
#include "Engine/Ui/Image.h"
#include "Engine/Ui/Text.h"
#include "Scenes/fishing/fishing.h"
#include "Utilities/Widgets/ui_button.h"
#include "Utilities/Widgets/ui_button_draggable.h"

class fishing_ui_button_swipe : public ui_button_draggable {
 public:
  static void Describe(Class<fishing_ui_button_swipe>& c);
};

// Fishing with the lights out. The loop goes on behind one dark panel, which dims when it is left alone and is swiped
// away to wake; so a pocket or a sleeve can't press anything.
class fishing_ui_modehandle : public Component {
 public:
  enum class SleepModeState { Idle, Swiping, SwipeFinishing, SwipeCanceling, Dim };

  static void Describe(Class<fishing_ui_modehandle>& c);

  void Initialize(fishing& scene);
  void ManualUpdate(float deltaTime);
  bool isSleepMode() const { return sleepUI->IsActiveSelf(); }
  void EnterNormalMode();
  void EnterSleepMode();
  void OnBaitChanged(int baitLeft, int baitMax);
  void ShowDynamicButton() { SetDynamicButtons(true); }
  void HideDynamicButton() { SetDynamicButtons(false); }

  void OnPointerDown(Vec3 inputPos);
  void OnSwipeBegin(Vec3 inputPos);
  void OnSwipe(Vec3 inputPos);
  void OnSwipeEnd(Vec3 inputPos);

  // The silence ends with the scene, however that is left.
  void Disabled() override { ForceMute(false); }

  Ref<Node> normalUI, sleepUI;
  Ref<ui_button> toSleepModeButton, toTownButton, optionsButton;
  Ref<fishing_ui_button_swipe> button_swipe;
  Ref<engine::Image> sleepBGImage;
  Ref<engine::RectTransform> sleepModePanel;
  Ref<engine::CanvasGroup> sleepModePanelCanvasGroup;
  Ref<engine::Text> text_fishing, text_finished;
  engine::Curve lerpCurvePanelColor, lerpCurvePanelReturn;
  float idleToDimDelay = 3, targetDimAlpha = 0.3f, swipeFinishHeightRate = 0.2f;
  SleepModeState sleepModeState = SleepModeState::Idle;

 private:
  // Brings one value to its end along a curve. A place may overshoot, an opacity may not.
  template <class T>
  class Updater {
   public:
    Updater() = default;
    Updater(std::function<T()> get, std::function<void(T)> set) : get(std::move(get)), set(std::move(set)) {}

    void Prepare(T end, float seconds, const engine::Curve& curve) {
      timeCount = 0;
      from = get();
      to = end;
      animTime = seconds;
      animCurve = &curve;
    }
    // True once it is there.
    bool Update(float deltaTime) {
      timeCount += deltaTime;
      const bool isDone = timeCount >= animTime;
      const float share = animCurve->Evaluate(timeCount / animTime);
      set(isDone ? to : engine::LerpUnclamped(from, to, std::is_same_v<T, float> ? engine::Clamp01(share) : share));
      return isDone;
    }

   private:
    std::function<T()> get;
    std::function<void(T)> set;
    const engine::Curve* animCurve = nullptr;
    T from{}, to{};
    float timeCount = 0, animTime = 1;
  };
  using RectTransformPosUpdater = Updater<Vec2>;
  using CanvasGroupColorUpdater = Updater<float>;
  using GraphicColorUpdater = Updater<float>;

  static void ForceMute(bool mute);
  void SetDynamicButtons(bool shown);
  void BecomeIdle();
  void Wake();
  void EasePanelAlpha(float target, float deltaTime);
  Vec2 LocalPoint(Vec3 inputPos) const;
  float SwipeOffset(Vec3 inputPos) const { return LocalPoint(inputPos).y - swipeBeginPos.y; }
  float SwipeToFinish() const { return swipeFinishHeightRate * sleepUIRectTransform->Size().y; }

  Vec2 swipeBeginPos{}, sleepModePanelInitPos{};
  RectTransformPosUpdater sleepPanelPosUpdater;
  CanvasGroupColorUpdater sleepPanelColorUpdater;
  GraphicColorUpdater sleepBGColorUpdater;
  float sleepModePanelInitAlpha = 1, sleepBGInitAlpha = 1;
  Ref<engine::RectTransform> sleepUIRectTransform;
  KervoTimer idleToDimTimer;
  Ref<fishing> root;
};
