#pragma once

#include "Engine/Core/Event.h"
#include "Engine/Input/Pointer.h"
#include "Engine/Tree/EngineSteps.h"
#include "Engine/Ui/RectTransform.h"

namespace engine {

// Moves `content` behind `viewport` with the finger or the wheel. Let go, it glides on; pulled past an end, it gives
// way and springs back. Content that is smaller than the view rests at the upper left. Clipping is a ClipArea's
// business.
class ScrollView : public Widget, public DragListener, public WheelListener {
 public:
  static void Describe(Class<ScrollView>& c);

  // Its own rectangle when it has no other.
  RectTransform& Viewport() const { return viewport ? *viewport : GetRectTransform(); }

  // On each axis from 0 to 1: x 0 shows the left end, y 1 the top. Setting one lays out first and ends a glide.
  Vec2 NormalizedPosition() const;
  void SetNormalizedPosition(int axis, float share);
  void ScrollToTop() { SetNormalizedPosition(1, 1); }
  void ScrollToBottom() { SetNormalizedPosition(1, 0); }

  bool WantsDrag(const PointerEvent& event) const override;
  void PointerDragBegin(const PointerEvent& event) override;
  void PointerDrag(const PointerEvent& event) override;
  void PointerDragEnd(const PointerEvent& event) override;
  void PointerWheel(const PointerEvent&, Vec2 notches) override;

  static constexpr int kLateOrder = LateStep::kScrolling;
  void LateFrame() override;
  void Disabled() override;

  Ref<RectTransform> content, viewport;
  Ref<RectTransform> thumb;  // shows in its parent, the track, what is seen; the track hides while all is
  bool horizontal = false, vertical = true;
  Event<Vec2> onValueChanged;

 private:
  // Where the content's lower left corner is, and may be, from the view's.
  struct Span {
    float at, lowest, highest;

    float Beyond(float position) const { return position - std::clamp(position, lowest, highest); }
  };

  bool Scrolls(int axis) const { return axis == 0 ? horizontal : vertical; }
  Span SpanOf(int axis) const;
  void Shift(int axis, float distance);
  void Glide(int axis, float seconds);
  void ShowThumb();

  bool isDragging = false;
  int draggingPointer = 0;  // of several fingers the last one to drag has the content
  Vec2 grabbedAt{}, grabbedContent{}, lastPlace{};
  Vec2 velocity{};
  Vec2 wheelRest{};  // of the way that the wheel has asked for
};

}  // namespace engine
