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
  c.Field("interactable", &Control::interactable);
}

void Control::SetInteractable(bool value) {
  if (std::exchange(interactable, value) != value) Redraw();
}

void Control::Redraw() {
  if (auto* group = GetNode().Get<CanvasGroup>()) group->alpha = interactable ? 1 : kDimmed;
  ShowValue();
}

REGISTER_CLASS(Toggle);
void Toggle::Describe(Class<Toggle>& c) {
  c.Base<Control>();
  c.Field("isOn", &Toggle::isOn);
  c.Field("whenOn", &Toggle::whenOn);
  c.Field("whenOff", &Toggle::whenOff);
  c.Event("onValueChanged", &Toggle::onValueChanged);
  c.Method("SetOn", &Toggle::SetOn);
}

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

REGISTER_CLASS(Slider);
void Slider::Describe(Class<Slider>& c) {
  c.Base<Control>();
  c.Field("value", &Slider::value);
  c.Field("minValue", &Slider::minValue);
  c.Field("maxValue", &Slider::maxValue);
  c.Field("wholeNumbers", &Slider::wholeNumbers);
  c.Field("fill", &Slider::fill);
  c.Field("knob", &Slider::knob);
  c.Event("onValueChanged", &Slider::onValueChanged);
  c.Method("SetValue", &Slider::SetValue);
}

void Slider::SetValue(float wanted) {
  const float before = value;
  SetValueSilently(wanted);
  if (value != before) onValueChanged.Invoke(value);
}

void Slider::SetValueSilently(float wanted) {
  if (std::isnan(wanted)) return;
  value = std::max(minValue, std::min(wholeNumbers ? std::nearbyint(wanted) : wanted, maxValue));
  ShowValue();
}

void Slider::SetBounds(float min, float max) {
  minValue = min;
  maxValue = max;
  SetValue(value);
}

void Slider::Follow(const PointerEvent& event) {
  const RectTransform& track = GetRectTransform();
  const std::optional<Vec2> point = track.ScreenToLocal(event.position, event.camera);
  if (!point || !IsInteractable()) return;
  SetValue(Lerp(minValue, maxValue, InverseLerp(track.LocalRect().x, track.LocalRect().XMax(), point->x)));
}

void Slider::ShowValue() {
  if (fill) fill->SetFillAmount(Share());
  if (knob) knob->SetAnchors({Share(), knob->AnchorMin().y}, {Share(), knob->AnchorMax().y});
}

}  // namespace engine
