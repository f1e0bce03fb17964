#include "Utilities/Widgets/ui_button_holdable.h"

#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Control.h"

REGISTER_CLASS(ui_button_holdable);
void ui_button_holdable::Describe(Class<ui_button_holdable>& c) {
  c.Base<ui_button>();
  c.Field("Tick_Time", &ui_button_holdable::Tick_Time);
  c.Field("Tick_Inertia_Factor", &ui_button_holdable::Tick_Inertia_Factor);
  c.Field("Tick_Inertia_MaxStep", &ui_button_holdable::Tick_Inertia_MaxStep);
  c.Field("Tick_Inertia_Count_Tick", &ui_button_holdable::Tick_Inertia_Count_Tick);
  c.Event("OnHold", &ui_button_holdable::OnHold);
}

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
  tick_time_count = 0;
}

REGISTER_CLASS(ui_button_holdable_forSlider);
void ui_button_holdable_forSlider::Describe(Class<ui_button_holdable_forSlider>& c) {
  c.Base<ui_button_holdable>();
  c.Field("slider", &ui_button_holdable_forSlider::slider);
  c.Field("moveAmount", &ui_button_holdable_forSlider::moveAmount);
}

void ui_button_holdable_forSlider::Created() {
  ui_button_holdable::Created();
  OnClick.Add(this, &ui_button_holdable_forSlider::OnAction);
  OnHold.Add(this, &ui_button_holdable_forSlider::OnAction);
}

void ui_button_holdable_forSlider::OnAction() { slider->SetValue(slider->GetValue() + moveAmount); }

REGISTER_CLASS(ui_button_longclick);
void ui_button_longclick::Describe(Class<ui_button_longclick>& c) {
  c.Base<ui_button>();
  c.Field("blockLongClick", &ui_button_longclick::blockLongClick);
  c.Field("LongClickDelay", &ui_button_longclick::LongClickDelay);
  c.Field("LongClickTime", &ui_button_longclick::LongClickTime);
  c.Event("OnLongClick", &ui_button_longclick::OnLongClick);
}

float ui_button_longclick::longClickPercentage() const {
  if (!IsCounting()) return 0;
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
