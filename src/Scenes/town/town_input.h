#pragma once

#include <optional>
#include <vector>

#include "Engine/Input/Pointer.h"
#include "Utilities/Vocabulary.h"

class town;

// One finger pans the camera, two or the wheel zoom it, and a tap on the bare street lets go of what was selected.
// It stands on the town's root, so that a drag which begins on a piece or an actor climbs up to it.
class town_input : public Component,
                   public engine::DragListener,
                   public engine::PressListener,
                   public engine::WheelListener {
 public:
  static void Describe(Class<town_input>& c);

  void Initialize(town& townRoot);
  // From 0 to 1.
  void SetZoom(float amount);
  void Set_TargetPos(float x) { targetPos = {x, 0, 0}; }

  void PointerDragBegin(const engine::PointerEvent& event) override;
  void PointerDrag(const engine::PointerEvent& event) override;
  void PointerDragEnd(const engine::PointerEvent& event) override;
  void PointerClick(const engine::PointerEvent& event) override;
  void PointerWheel(const engine::PointerEvent& event, Vec2 notches) override;
  void Frame() override;

  Vec3 targetPos{}, targetZoomPos{};
  float zoomAmount = 0;

 private:
  struct Pointer {
    int id;
    Vec2 position;
  };

  bool IsLive() const;
  Pointer* FindPointer(int id);
  Vec2 Get_PointerDragPosition() const;
  std::optional<float> Get_PointerZoomDistance() const;
  void OnPointerAmountChanged();
  void OnBackgroundChanged() { SetZoom(zoomAmount); }
  void Pan();
  void Pinch(float distance);

  Ref<town> root;
  std::vector<Pointer> pointers;
  std::optional<Vec2> dragPosition_before;
  std::optional<float> zoomDistance_before;
};
