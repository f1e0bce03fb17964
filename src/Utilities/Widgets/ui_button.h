#pragma once

#include <string>
#include <string_view>

#include "Engine/Input/Pointer.h"
#include "Engine/Ui/RectTransform.h"
#include "Utilities/FrameSteps.h"
#include "Utilities/Vocabulary.h"

// The game's one button. It grows while it is held and shows its child "Normal" or "Disabled"; what is touched is any
// graphic at or below it. A press that turns into a drag never clicks. Subclasses override the three `A_` steps.
// One that is locked says why when it is tapped.
class ui_button : public engine::Widget, public engine::PressListener, public engine::HoverListener {
 public:
  static constexpr float SIZE_MAX_PRESSED = 1.1f;
  static constexpr float SIZE_SPEED = 20;
  static constexpr std::string_view NAME_NORMAL = "Normal", NAME_DISABLED = "Disabled";
  static constexpr int kLateOrder = LateStep::kButtons;

  static void Describe(Class<ui_button>& c);

  // One frame of the press feel, for every control that has it.
  static void EaseScale(Node& node, float target);

  void PointerDown(const engine::PointerEvent& event) final;
  void PointerUp(const engine::PointerEvent& event) final;
  void PointerExit(const engine::PointerEvent& event) final;

  void Created() override;
  void Enabled() override;
  void LateFrame() override;
  void Disabled() override { isPressing = false; }

  bool IsLit() const { return interactable && !isPale; }
  // Not interactable for a reason in words; without one it is open.
  void Set_Lock(std::string reason);
  // "Not now": it shakes its head and says why. So does one that is locked, by itself.
  void Refuse(std::string_view reason);

  bool interactable = true;
  bool isPale = false;  // looks disabled, yet answers: whoever presses it is told what is missing
  bool isPressing = false;
  Event<> OnClick;

 protected:
  virtual void A_OnPointerDown(const engine::PointerEvent& event);
  virtual void A_OnPointerUp(const engine::PointerEvent& event);
  virtual void A_OnPointerExit(const engine::PointerEvent& event) { isPressing = false; }

  static void Show(Node* look, bool shown);

  Ref<Node> obj_Normal, obj_Disabled;

 private:
  std::string lock;
  bool isAsking = false;  // held while locked
};

// Says "no" aloud.
class ui_button_close : public ui_button {
 public:
  static void Describe(Class<ui_button_close>& c);

  bool playSFX = true;

 protected:
  void A_OnPointerUp(const engine::PointerEvent& event) override;
};
