#pragma once

#include "Utilities/Widgets/ui_button.h"

namespace engine {
class Slider;
}

// Repeats while it is held, faster and faster. A press that has repeated ends without a click.
class ui_button_holdable : public ui_button {
 public:
  static void Describe(Class<ui_button_holdable>& c);

  void Enabled() override;
  void LateFrame() override;

  float Tick_Time = 0.7f;
  float Tick_Inertia_Factor = 0.5f;
  int Tick_Inertia_MaxStep = 4;
  int Tick_Inertia_Count_Tick = 3;
  Event<> OnHold;

 protected:
  void A_OnPointerDown(const engine::PointerEvent& event) override;
  void A_OnPointerUp(const engine::PointerEvent& event) override;
  void A_OnPointerExit(const engine::PointerEvent& event) override;

  int invoke_count = 0;
  float tick_time_count = 0;

 private:
  void ResetTicks();
  float Interval() const;
};

// The minus or plus beside a slider.
class ui_button_holdable_forSlider : public ui_button_holdable {
 public:
  static void Describe(Class<ui_button_holdable_forSlider>& c);

  void OnAction();

  void Created() override;

  Ref<engine::Slider> slider;
  float moveAmount = 1;
};

// Clicks when it is tapped, and fires `OnLongClick` instead, while still held, after delay and time have passed.
class ui_button_longclick : public ui_button {
 public:
  static void Describe(Class<ui_button_longclick>& c);

  // From 0 at the end of the delay to 1.
  float longClickPercentage() const;

  void Enabled() override;
  void LateFrame() override;

  bool blockLongClick = false;
  float LongClickDelay = 0.5f;
  float LongClickTime = 1.5f;
  Event<> OnLongClick;

 protected:
  void A_OnPointerDown(const engine::PointerEvent& event) override;
  void A_OnPointerUp(const engine::PointerEvent& event) override;
  void A_OnPointerExit(const engine::PointerEvent& event) override;
  virtual void InvokeLongclick();

  float longclick_time_count = 0;
  Vec2 downPos{};

 private:
  bool IsCounting() const { return interactable && isPressing && !blockLongClick; }
  float Progress() const { return std::max(longclick_time_count - LongClickDelay, 0.f) / LongClickTime; }
};
