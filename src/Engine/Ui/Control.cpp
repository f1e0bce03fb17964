/*
 * Holds the values of toggles and sliders and keeps the nodes that show them in step. The silent
 * setters store the value and call ShowValue; the others go through them and then fire the event
 * if the value has changed, so a handler finds the new state in place. Only pointer input asks
 * whether the control is interactable.
 */
#include "Engine/Ui/Control.h"

#include "Engine/Describe/Describe.h"
#include "Engine/Draw/Camera.h"
#include "Engine/Ui/Image.h"

namespace engine {
namespace {

constexpr float kDimmed = 0.45f;

}  // namespace

void Control::Describe(Class<Control>& c) {
  c.Base<Widget>();
  MEMBERS(interactable);
}

void Control::SetInteractable(bool value) {
  if (std::exchange(interactable, value) != value) Redraw();
}

void Control::Redraw() {
  // Overwrites any other alpha that the group was given.
  if (auto* group = GetNode().Get<CanvasGroup>()) group->alpha = interactable ? 1 : kDimmed;
  ShowValue();
}

DESCRIBE(Toggle, Control, isOn, whenOn, OPTIONAL(whenOff), onValueChanged, SetOn);

void Toggle::SetOn(bool value) {
  if (isOn == value) return;
  SetOnSilently(value);
  onValueChanged.Invoke(value);
}

void Toggle::SetOnSilently(bool value) {
  isOn = value;
  ShowValue();
}

void Toggle::PointerClick(const PointerEvent&) {
  if (IsInteractable()) SetOn(!isOn);
}

void Toggle::ShowValue() {
  if (whenOn) whenOn->SetActive(isOn);
  if (whenOff) whenOff->SetActive(!isOn);
}

DESCRIBE(Slider, Control, value, minValue, maxValue, wholeNumbers, fill, OPTIONAL(knob), onValueChanged, SetValue);

void Slider::SetValue(float wanted) {
  const float before = value;
  SetValueSilently(wanted);
  if (value != before) onValueChanged.Invoke(value);
}

void Slider::SetValueSilently(float wanted) {
  // Without this, NaN would pass std::min and come out of std::max as minValue.
  if (std::isnan(wanted)) return;
  // Rounded first, then clamped: between 0 and 10, 7.6 becomes 8 and 12 becomes 10.
  value = std::max(minValue, std::min(wholeNumbers ? std::nearbyint(wanted) : wanted, maxValue));
  ShowValue();
}

void Slider::SetBounds(float min, float max) {
  minValue = min;
  maxValue = max;
  // Fires if the value had to move, and redraws in any case, because its share of the range may be
  // different now.
  SetValue(value);
}

void Slider::Follow(const PointerEvent& event) {
  const RectTransform& track = GetRectTransform();
  const std::optional<Vec2> point = track.ScreenToLocal(event.position, event.camera);
  if (!point || !IsInteractable()) return;
  // On a track from -100 to 100 a touch at 50 is three quarters along, which is 7.5 between 0 and
  // 10.
  SetValue(Lerp(minValue, maxValue, InverseLerp(track.LocalRect().x, track.LocalRect().XMax(), point->x)));
}

void Slider::ShowValue() {
  if (fill) fill->SetFillAmount(Share());
  if (knob) knob->SetAnchors({Share(), knob->AnchorMin().y}, {Share(), knob->AnchorMax().y});
}

}  // namespace engine
