#pragma once

#include "Engine/Core/Math.h"
#include "Engine/Core/Object.h"

namespace engine {

class Camera;
class Node;

// A finger or the mouse. Screen points are window pixels from the lower left.
struct PointerEvent {
  int pointerId = 0;
  Vec2 position{};
  Vec2 delta{};  // since the last event of this pointer
  Vec2 pressPosition{};
  bool dragging = false;  // some listener has taken this press as a drag
  bool held = false;
  Ref<Node> hit;         // what lies under the pointer now, whoever gets the event
  Ref<Node> pressedHit;  // what lay under it when it went down
  Ref<Camera> camera;    // the one that showed `pressedHit`, or `hit` while nothing is held
};

// A component hears of the pointer by deriving from these. An event starts at the node that was hit and climbs to the
// nearest one with an enabled listener of its kind; all such listeners of that node get it.

// On release: up, click, drag end. When another node takes the drag, up comes at once and no click follows.
class PressListener {
 public:
  virtual void PointerDown(const PointerEvent&) {}
  virtual void PointerUp(const PointerEvent&) {}
  // Released over the node that was pressed; after a drag of its own, `dragging` is set.
  virtual void PointerClick(const PointerEvent&) {}

 protected:
  ~PressListener() = default;
};

// The first `PointerDrag` comes with `PointerDragBegin`, the others whenever the pointer moves.
class DragListener {
 public:
  // Lets a list that scrolls one way leave drags the other way to what lies above it.
  virtual bool WantsDrag(const PointerEvent&) const { return true; }
  virtual void PointerDragBegin(const PointerEvent&) {}
  virtual void PointerDrag(const PointerEvent&) {}
  virtual void PointerDragEnd(const PointerEvent&) {}

 protected:
  ~DragListener() = default;
};

// Goes to the node that is hit and to all above it, also while the pointer is held on something else.
class HoverListener {
 public:
  virtual void PointerEnter(const PointerEvent&) {}
  virtual void PointerExit(const PointerEvent&) {}

 protected:
  ~HoverListener() = default;
};

class WheelListener {
 public:
  // Notches; y is positive away from the player.
  virtual void PointerWheel(const PointerEvent&, Vec2 notches) = 0;

 protected:
  ~WheelListener() = default;
};

}  // namespace engine
