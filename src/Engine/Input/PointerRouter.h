#pragma once

#include <vector>

#include "Engine/Input/Pointer.h"

namespace engine {

// Follows one pointer and turns what it does into the events of Pointer.h. Input owns one for each.
class PointerRouter {
 public:
  explicit PointerRouter(int pointerId = 0) { event.pointerId = pointerId; }

  const PointerEvent& State() const { return event; }

  void Move(Vec2 position, float dragThreshold);
  void Press(Vec2 position);
  void Release(bool mayClick);
  void Leave();
  void Wheel(Vec2 notches);
  // Things may move under a finger that rests.
  void LookAgain();

 private:
  void Hover(Node* node);
  void BeginDrag();

  PointerEvent event;
  Ref<Node> pressed, dragged;
  bool dragWasOffered = false;
  std::vector<Ref<Node>> hovered, justLeft;  // from the node that is hit upward
};

}  // namespace engine
