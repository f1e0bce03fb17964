/*
 * Adds timing to a held button: repeated OnHold calls at shrinking intervals, or a single long
 * click. Time is gathered in LateFrame, after the base has dropped `isPressing` for a button that
 * is no longer interactable. The counters are reset on down, on exit and on enabling, and
 * A_OnPointerUp reads them to decide whether a release still counts as a click.
 */
#include "Utilities/Widgets/ui_button_holdable.h"

#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Control.h"

DESCRIBE(ui_button_holdable, ui_button, Tick_Time, Tick_Inertia_Factor, Tick_Inertia_MaxStep, Tick_Inertia_Count_Tick,
         OnHold);

void ui_button_holdable::ResetTicks() {
  invoke_count = 0;
  tick_time_count = 0;
}

void ui_button_holdable::Enabled() {
  ui_button::Enabled();
  ResetTicks();
}

void ui_button_holdable::A_OnPointerDown(const engine::PointerEvent& event) {
  ui_button::A_OnPointerDown(event);
  ResetTicks();
}

void ui_button_holdable::A_OnPointerUp(const engine::PointerEvent& event) {
  if (invoke_count == 0) ui_button::A_OnPointerUp(event);
}

void ui_button_holdable::A_OnPointerExit(const engine::PointerEvent& event) {
  ui_button::A_OnPointerExit(event);
  ResetTicks();
}

float ui_button_holdable::Interval() const {
  // With the defaults the wait is 0.7 seconds before the first repeat, 0.35 for each of the next
  // three, then 0.175, 0.0875 and, from the eleventh on, about 0.044.
  const float steps = std::ceil(static_cast<float>(invoke_count) / static_cast<float>(Tick_Inertia_Count_Tick));
  const float step = std::max(0.f, std::min(steps, static_cast<float>(Tick_Inertia_MaxStep)));
  return Tick_Time * std::pow(Tick_Inertia_Factor, step);
}

void ui_button_holdable::LateFrame() {
  ui_button::LateFrame();
  if (!interactable || !isPressing) return;
  tick_time_count += Time::Delta();
  if (tick_time_count <= Interval()) return;
  OnHold.Invoke();
  ++invoke_count;
  // Set to 0 rather than reduced by the interval, so a long frame gives one repeat, not several.
  tick_time_count = 0;
}

DESCRIBE(ui_button_holdable_forSlider, ui_button_holdable, slider, moveAmount);

void ui_button_holdable_forSlider::Created() {
  ui_button_holdable::Created();
  // A tap moves one step by the click; a press that has repeated gives no click and so no extra
  // step.
  OnClick.Add(this, &ui_button_holdable_forSlider::OnAction);
  OnHold.Add(this, &ui_button_holdable_forSlider::OnAction);
}

void ui_button_holdable_forSlider::OnAction() { slider->SetValue(slider->GetValue() + moveAmount); }

DESCRIBE(ui_button_longclick, ui_button, blockLongClick, LongClickDelay, LongClickTime, OnLongClick);

float ui_button_longclick::longClickPercentage() const {
  if (!IsCounting()) return 0;
  // Held for 1.25 seconds with the defaults, this is (1.25 - 0.5) / 1.5 = 0.5.
  return LongClickTime <= 0 ? 1 : engine::Clamp01(Progress());
}

void ui_button_longclick::Enabled() {
  ui_button::Enabled();
  longclick_time_count = 0;
}

void ui_button_longclick::LateFrame() {
  ui_button::LateFrame();
  if (!IsCounting()) return;
  longclick_time_count += Time::Delta();
  if (Progress() >= 1) InvokeLongclick();
}

void ui_button_longclick::InvokeLongclick() {
  OnLongClick.Invoke();
  longclick_time_count = 0;
  // Makes ui_button::PointerUp skip A_OnPointerUp, so the release adds no click.
  isPressing = false;
}

void ui_button_longclick::A_OnPointerDown(const engine::PointerEvent& event) {
  ui_button::A_OnPointerDown(event);
  longclick_time_count = 0;
  downPos = event.position;
}

void ui_button_longclick::A_OnPointerUp(const engine::PointerEvent&) {
  if (!interactable) return;
  if (longclick_time_count >= LongClickDelay + LongClickTime) return InvokeLongclick();
  OnClick.Invoke();
  longclick_time_count = 0;
}

void ui_button_longclick::A_OnPointerExit(const engine::PointerEvent& event) {
  ui_button::A_OnPointerExit(event);
  longclick_time_count = 0;
}
