/*
 * Turns pointer events into clicks, refusals and the look of a button. The final pointer methods
 * do the bookkeeping and pass on to the virtual `A_` steps, while LateFrame brings children and
 * scale into line with the flags. `isPressing` carries a press from down to up: whatever clears it
 * in between, such as leaving the button or switching it off, also cancels the click.
 */
#include "Utilities/Widgets/ui_button.h"

#include "Engine/Animation/Tween.h"
#include "Engine/Describe/Describe.h"
#include "Utilities/AppServices.h"
#include "Utilities/Prefabs/CloseScreen.h"
#include "Utilities/Widgets/Dressing.h"

DESCRIBE(ui_button, Widget, interactable, OnClick);

void ui_button::EaseScale(Node& node, float target) {
  constexpr float kSnap = 0.001f;
  const Vec3 scale = node.LocalScale();
  if (scale.x == target) return;
  // Lerp alone would creep towards the target, so the last 0.001 is jumped and later frames return
  // early.
  const bool isThere = std::abs(scale.x - target) <= kSnap;
  node.SetLocalScale(isThere ? Vec3(target) : engine::Lerp(scale, Vec3(target), Time::Delta() * SIZE_SPEED));
}

void ui_button::Show(Node* look, bool shown) {
  if (look && look->IsActiveSelf() != shown) look->SetActive(shown);
}

void ui_button::Created() {
  isPressing = false;
  obj_Normal = GetNode().FindChild(NAME_NORMAL);
  obj_Disabled = GetNode().FindChild(NAME_DISABLED);
}

void ui_button::Enabled() {
  GetNode().SetLocalScale(Vec3(1));
  // Run at once, so that the children match the flags without waiting for the next late frame.
  LateFrame();
}

void ui_button::LateFrame() {
  if (!interactable) isPressing = false;
  Show(obj_Normal, IsLit());
  Show(obj_Disabled, !IsLit());
  EaseScale(GetNode(), isPressing ? SIZE_MAX_PRESSED : 1);
}

void ui_button::Set_Lock(std::string reason) {
  lock = std::move(reason);
  interactable = lock.empty();
}

// By rotation, which rows and grids leave alone.
void ui_button::Refuse(std::string_view reason) {
  constexpr float kSeconds = 0.25f, kDegrees = 3, kSwings = 3;
  AppServices::Play_SFX("outgame/refused");
  AppServices::Say(reason);
  // A second shake would take an angle in mid-swing for its rest and leave the node tilted.
  if (engine::Tween::IsTweening(*this)) return;
  const auto turn = [&node = GetNode(), rest = GetNode().LocalAngle()](float progress) {
    // Three swings that shrink from 3 degrees to 0, so the node ends at its rest angle.
    node.SetLocalAngle(rest + kDegrees * (1 - progress) * std::sin(progress * kSwings * 2 * engine::kPi));
  };
  engine::Tween::Run(*this, kSeconds, turn).SetEase(engine::Ease::Linear).IgnoreTimeScale();
}

void ui_button::PointerDown(const engine::PointerEvent& event) {
  isAsking = !interactable;
  A_OnPointerDown(event);
}

void ui_button::PointerExit(const engine::PointerEvent& event) {
  isAsking = false;
  A_OnPointerExit(event);
}

void ui_button::PointerUp(const engine::PointerEvent& event) {
  // Not before the finger has left: a list may be scrolled by what can't be pressed. And not for what a click switches
  // off.
  const bool isRefused = std::exchange(isAsking, false) && !interactable && !event.dragging;
  if (std::exchange(isPressing, false) && !event.dragging) A_OnPointerUp(event);
  if (isRefused) Refuse(lock);
}

void ui_button::A_OnPointerDown(const engine::PointerEvent&) {
  if (interactable) isPressing = true;
}

void ui_button::A_OnPointerUp(const engine::PointerEvent&) {
  if (interactable) OnClick.Invoke();
}

DESCRIBE(ui_button_close, ui_button, playSFX);

// One without a listener closes the window that it belongs to.
void ui_button_close::A_OnPointerUp(const engine::PointerEvent& event) {
  ui_button::A_OnPointerUp(event);
  // Asked after the click, since a listener may have switched the button off; then it neither
  // sounds nor closes anything.
  if (!interactable) return;
  if (playSFX) AppServices::Play_SFX("outgame/sfx_pop_neg");
  const auto* screen = OnClick.ListenerCount() == 0 ? GetNode().GetAbove<ui_exit>() : nullptr;
  if (screen) CloseScreen(screen->GetNode());
}
