/*
 * Switches between the normal and the sleep interface and runs the sleep panel as a small state
 * machine. Idle turns to Dim after a delay, and a touch brings it back. A drag leads to Swiping,
 * and its length on release decides between SwipeCanceling, which returns to Idle, and
 * SwipeFinishing, which fades the background and then wakes the scene. The panel's place and the
 * alphas recorded in Initialize are the rest values that every swipe starts from or returns to.
 */
#include "Scenes/fishing/fishing_ui_modehandle.h"

#include <cmath>

#include "App/Main.h"
#include "App/Main_Options.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Draw/Camera.h"
#include "User/Account/User.h"
#include "User/Economy/Fishing.h"
#include "Utilities/AppServices.h"
#include "Utilities/Text/Format.h"

DESCRIBE(fishing_ui_button_swipe, ui_button_draggable);

DESCRIBE(fishing_ui_modehandle, Component, normalUI, sleepUI, toSleepModeButton, toTownButton, optionsButton,
         button_swipe, sleepBGImage, sleepModePanel, sleepModePanelCanvasGroup, text_fishing, text_finished,
         lerpCurvePanelColor, lerpCurvePanelReturn, idleToDimDelay, targetDimAlpha, swipeFinishHeightRate);

void fishing_ui_modehandle::Initialize(fishing& scene) {
  root = &scene;
  idleToDimTimer.Initialize(idleToDimDelay);
  EnterNormalMode();
  button_swipe->Activate();

  // Recorded before any swipe can move or fade the panel, as cancelling and waking restore these
  // values.
  sleepModePanelInitPos = sleepModePanel->AnchoredPosition();
  sleepModePanelInitAlpha = sleepModePanelCanvasGroup->alpha;
  sleepBGInitAlpha = sleepBGImage->GetColor().a;

  button_swipe->A_OnPointerDown.AddOnce(this, &fishing_ui_modehandle::OnPointerDown);
  button_swipe->A_OnBeginDrag.AddOnce(this, &fishing_ui_modehandle::OnSwipeBegin);
  button_swipe->A_OnDrag.AddOnce(this, &fishing_ui_modehandle::OnSwipe);
  button_swipe->A_OnDragFinished.AddOnce(this, &fishing_ui_modehandle::OnSwipeEnd);
  // A cancelled drag is judged by its length like a finished one, so the state cannot stay at
  // Swiping.
  button_swipe->A_OnDragCancelled.AddOnce(this, &fishing_ui_modehandle::OnSwipeEnd);

  // Each updater gets a way to read its value and one to write it; Prepare later gives it a
  // target, a duration and a curve.
  sleepPanelPosUpdater = {[this] { return sleepModePanel->AnchoredPosition(); },
                          [this](Vec2 place) { sleepModePanel->SetAnchoredPosition(place); }};
  sleepPanelColorUpdater = {[this] { return sleepModePanelCanvasGroup->alpha; },
                            [this](float alpha) { sleepModePanelCanvasGroup->alpha = alpha; }};
  sleepBGColorUpdater = {[this] { return sleepBGImage->GetColor().a; },
                         [this](float alpha) { sleepBGImage->SetAlpha(alpha); }};
}

void fishing_ui_modehandle::ForceMute(bool mute) {
  // Without a Main there are no options to change, and the call does nothing.
  if (Main::ins()) Main::ins()->options->Set_forceMute(mute);
}

void fishing_ui_modehandle::EnterNormalMode() {
  normalUI->SetActive(true);
  sleepUI->SetActive(false);
  ForceMute(false);
}

void fishing_ui_modehandle::EnterSleepMode() {
  normalUI->SetActive(false);
  sleepUI->SetActive(true);
  // Looked up once, on the first entry; LocalPoint needs it to convert the swipe's positions.
  if (!sleepUIRectTransform) sleepUIRectTransform = &engine::RectTransform::Of(*sleepUI);
  ForceMute(User::userData->fishing->sleep_forceMute);
}

void fishing_ui_modehandle::SetDynamicButtons(bool shown) {
  for (const auto& button : {toSleepModeButton, toTownButton, optionsButton}) button->GetNode().SetActive(shown);
}

// Shows either the running count or the finished text. With bait left the method returns early, so
// the app can quit here just when the bait is gone and the player has chosen that setting.
void fishing_ui_modehandle::OnBaitChanged(int baitLeft, int baitMax) {
  if (!isSleepMode()) return;
  const bool hasBait = baitLeft >= 1;
  text_fishing->GetNode().SetActive(hasBait);
  text_finished->GetNode().SetActive(!hasBait);
  if (hasBait)
    return text_fishing->SetText(Format(AppServices::Text("global", "fishing_ui_sleepFishing"), baitLeft, baitMax));
  if (User::userData->fishing->sleep_appQuit) Main::ins()->ForceAppQuit();
}

// Advances the current state by one frame. Swiping does nothing here, because the drag events move
// the panel themselves.
void fishing_ui_modehandle::ManualUpdate(float deltaTime) {
  if (!isSleepMode()) return;
  switch (sleepModeState) {
    case SleepModeState::Idle:
      EasePanelAlpha(1, deltaTime);
      idleToDimTimer.Count(deltaTime);
      if (idleToDimTimer.Finished()) sleepModeState = SleepModeState::Dim;
      return;
    case SleepModeState::Swiping: return;
    case SleepModeState::SwipeFinishing:
      if (sleepBGColorUpdater.Update(deltaTime)) Wake();
      return;
    case SleepModeState::SwipeCanceling: {
      // Both updates must run in every frame, hence the two variables: joined directly by &&, the
      // 0.5 s return would not start until the 0.3 s fade was done.
      const bool isBright = sleepPanelColorUpdater.Update(deltaTime), isBack = sleepPanelPosUpdater.Update(deltaTime);
      if (isBright && isBack) BecomeIdle();
      return;
    }
    case SleepModeState::Dim: return EasePanelAlpha(targetDimAlpha, deltaTime);
  }
}

// Closes a share of the gap per frame: from 1 towards 0.2 with 0.02 s, a tenth of 0.8 gives 0.92.
// Within 0.001 it takes the target itself, which easing would not reach.
void fishing_ui_modehandle::EasePanelAlpha(float target, float deltaTime) {
  float& alpha = sleepModePanelCanvasGroup->alpha;
  alpha = std::abs(alpha - target) <= 0.001f ? target : engine::Lerp(alpha, target, deltaTime * 5);
}

void fishing_ui_modehandle::BecomeIdle() {
  // Without the restart, an expired timer would dim the panel again in the next frame.
  idleToDimTimer.Restart();
  sleepModeState = SleepModeState::Idle;
}

// Ends a finished swipe. The panel was left displaced and the background transparent, so both are
// put back for the next sleep.
void fishing_ui_modehandle::Wake() {
  root->OnNormalModeEnter();
  BecomeIdle();
  sleepModePanel->SetAnchoredPosition(sleepModePanelInitPos);
  sleepModePanelCanvasGroup->alpha = sleepModePanelInitAlpha;
  sleepBGImage->SetAlpha(sleepBGInitAlpha);
}

Vec2 fishing_ui_modehandle::LocalPoint(Vec3 inputPos) const {
  // If the point cannot be converted, the origin stands in for it.
  return sleepUIRectTransform->ScreenToLocal(Vec2(inputPos), root->uiCam).value_or(Vec2(0));
}

void fishing_ui_modehandle::OnPointerDown(Vec3) {
  // Touches in other states are ignored here, so they neither restart the delay nor break off a
  // running fade.
  if (sleepModeState == SleepModeState::Dim) BecomeIdle();
}

void fishing_ui_modehandle::OnSwipeBegin(Vec3 inputPos) {
  // The last swipe may still be on its way back, and offsets are counted from the rest position.
  sleepModePanel->SetAnchoredPosition(sleepModePanelInitPos);
  // A swipe may catch the last one half-way through its fade.
  sleepBGImage->SetAlpha(sleepBGInitAlpha);
  sleepModeState = SleepModeState::Swiping;
  swipeBeginPos = LocalPoint(inputPos);
}

// Moves the panel vertically with the finger and fades it by distance in either direction: with
// 400 needed, an offset of 100 or -100 leaves 0.75 of the initial alpha, and from 400 on nothing.
void fishing_ui_modehandle::OnSwipe(Vec3 inputPos) {
  const float offset = SwipeOffset(inputPos);
  sleepModePanel->SetAnchoredPosition(sleepModePanelInitPos + Vec2(0, offset));
  sleepModePanelCanvasGroup->alpha =
      sleepModePanelInitAlpha * (1 - engine::Clamp01(std::abs(offset) / SwipeToFinish()));
}

void fishing_ui_modehandle::OnSwipeEnd(Vec3 inputPos) {
  if (sleepModeState != SleepModeState::Swiping) return;
  const float offset = SwipeOffset(inputPos), needed = SwipeToFinish();
  // With 400 needed, -399 springs back and -400 finishes, as the direction does not matter.
  if (std::abs(offset) < needed) {
    sleepPanelColorUpdater.Prepare(sleepModePanelInitAlpha, 0.3f, lerpCurvePanelColor);
    sleepPanelPosUpdater.Prepare(sleepModePanelInitPos, 0.5f, lerpCurvePanelReturn);
    sleepModeState = SleepModeState::SwipeCanceling;
    return;
  }
  // The scene prepares before the half-second fade; Wake makes the actual entry when the fade is
  // over.
  root->PrepareNormalModeEnter();
  sleepBGColorUpdater.Prepare(0, 0.5f, lerpCurvePanelColor);
  // Stops the panel at exactly the needed distance on the side of the swipe, even if the finger
  // went further.
  sleepModePanel->SetAnchoredPosition(sleepModePanelInitPos + Vec2(0, offset >= 0 ? needed : -needed));
  sleepModeState = SleepModeState::SwipeFinishing;
}
