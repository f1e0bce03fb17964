#pragma once

#include "Engine/Core/Event.h"
#include "Engine/Input/Pointer.h"
#include "Engine/Ui/RectTransform.h"

namespace engine {

class Image;

// Something with a value that the player sets. Its event fires whenever the value changes, also by code, so a handler
// that writes the same value back starts no loop. A CanvasGroup on its node is dimmed while it is not interactable.
class Control : public Widget {
 public:
  static void Describe(Class<Control>& c);

  bool IsInteractable() const { return interactable; }
  void SetInteractable(bool value);

  void Enabled() override { Redraw(); }
  void FieldsChanged() override { Redraw(); }

 protected:
  virtual void ShowValue() = 0;

 private:
  void Redraw();

  bool interactable = true;
};

// On or off; a tap flips it.
class Toggle : public Control, public PressListener {
 public:
  static void Describe(Class<Toggle>& c);

  bool IsOn() const { return isOn; }
  void SetOn(bool value);
  void SetOnSilently(bool value);

  void PointerClick(const PointerEvent& event) override;

  Event<bool> onValueChanged;

 private:
  void ShowValue() override;

  bool isOn = false;
  Ref<Node> whenOn, whenOff;
};

// A number between two bounds, from the left edge of its rectangle to the right one.
class Slider : public Control, public PressListener, public DragListener {
 public:
  static void Describe(Class<Slider>& c);

  float GetValue() const { return value; }
  // Clamped, and rounded when it takes whole numbers.
  void SetValue(float wanted);
  void SetValueSilently(float wanted);
  float Share() const { return InverseLerp(minValue, maxValue, value); }
  float MinValue() const { return minValue; }
  float MaxValue() const { return maxValue; }
  // The value is brought inside the new bounds.
  void SetBounds(float min, float max);

  void PointerDown(const PointerEvent& event) override { Follow(event); }
  bool WantsDrag(const PointerEvent&) const override { return IsInteractable(); }
  void PointerDrag(const PointerEvent& event) override { Follow(event); }

  bool wholeNumbers = false;
  Event<float> onValueChanged;

 private:
  void Follow(const PointerEvent& event);
  void ShowValue() override;

  float value = 0, minValue = 0, maxValue = 1;
  Ref<Image> fill;
  Ref<RectTransform> knob;
};

}  // namespace engine
