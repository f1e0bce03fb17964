#pragma once

#include <optional>

#include "Engine/Input/Pointer.h"
#include "Utilities/Vocabulary.h"

namespace engine {
class TouchBox;
}

// Catches every touch that no control takes, on a box just before the camera, and hands it to the fight's input as a
// position on the field.
class fight_manager_input_receiver_normal : public Component,
                                            public engine::PressListener,
                                            public engine::DragListener {
 public:
  static void Describe(Class<fight_manager_input_receiver_normal>& c);

  // The play area is given by its rectangle and its depth.
  void Initialize(engine::Camera* camera, const Rect& playArea, float playAreaZ);

  // Whatever it has begun is called off, and it means nothing until it is put down again.
  void ForgetFinger();

  void PointerDown(const engine::PointerEvent& event) override;
  void PointerClick(const engine::PointerEvent& event) override;
  void PointerDragBegin(const engine::PointerEvent& event) override;
  void PointerDrag(const engine::PointerEvent& event) override;
  void PointerDragEnd(const engine::PointerEvent& event) override;
  void LateFrame() override;

 private:
  Vec3 OnField(Vec2 screenPoint, bool clamped) const;

  Ref<engine::Camera> cam;
  float play_area_z = 0;
  Ref<engine::TouchBox> input_collider;
  bool isDragging = false, isForgotten = false;
  std::optional<engine::PointerEvent> lastEventData;  // none until this drag has moved
};
