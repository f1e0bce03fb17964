#pragma once

#include "Engine/Input/Pointer.h"
#include "Utilities/Prefabs/KervoPrefabElement.h"
#include "Utilities/Vocabulary.h"

namespace engine {
class Image;
class RectTransform;
struct Sprite;
}  // namespace engine

// A button that can also be dragged out of itself: skills, the fishing rod. It tells screen points (z is 0).
// A tap gives down, up, clicked; a drag gives down, begin, one `A_OnDrag` every frame, up, finished, and no click.
// Subclasses override the hooks, which run before any other listener of the same event.
class ui_button_draggable : public KervoPrefabElement, public engine::PressListener, public engine::DragListener {
 public:
  static void Describe(Class<ui_button_draggable>& c);

  void Activate();
  void Deactivate();
  void SetIcon(const engine::Sprite* sprite);
  bool IsInsideButton(Vec3 rawPos) const;

  void PointerDown(const engine::PointerEvent& event) override;
  void PointerUp(const engine::PointerEvent& event) override;
  void PointerDragBegin(const engine::PointerEvent& event) override;
  void PointerDrag(const engine::PointerEvent& event) override;
  void PointerDragEnd(const engine::PointerEvent& event) override;

  void Created() override;
  void Enabled() override;
  void Frame() override;
  void LateFrame() override { UpdateSize(); }
  void Disabled() override;

  Ref<engine::Image> icon;
  bool interactable = true;
  Event<Vec3> A_OnPointerDown, A_OnClicked, A_OnPointerUp, A_OnBeginDrag, A_OnDragFinished, A_OnDragCancelled, A_OnDrag;

 protected:
  virtual void OnActivate() {}
  virtual void OnDeactivate() {}
  // Each frame, after that frame's `A_OnDrag`.
  virtual void OnUpdate() {}
  virtual void UpdateSize();
  void LerpButtonSizeToTarget(float size_target);

  virtual void OnPointerDown(Vec3 position) {}
  virtual void OnPointerUp(Vec3 position) {}
  virtual void OnDragCancelled(Vec3 position) {}
  virtual void OnClicked(Vec3 position) {}
  virtual void OnBeginDrag(Vec3 position) {}
  virtual void OnDrag(Vec3 position) {}
  virtual void OnDragEnd(Vec3 position) {}

  Ref<engine::RectTransform> rectTransform;
  bool isDragging = false, isPressing = false;
  Vec3 last_dragged_raw_pos{};
};
