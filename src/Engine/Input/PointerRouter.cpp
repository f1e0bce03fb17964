/*
 * Turns the moves, presses and releases of one pointer into calls on listeners in the tree. The
 * methods share `event` and hand it to the listeners, so it is brought up to date before they are
 * told. A press keeps the node that takes it in `pressed`; enough movement offers the press once
 * as a drag, and `dragged` then gets the moves until the release clears both.
 */
#include "Engine/Input/PointerRouter.h"

#include <glm/geometric.hpp>

#include "Engine/Core/Log.h"
#include "Engine/Core/Running.h"
#include "Engine/Draw/Camera.h"
#include "Engine/Input/HitTest.h"
#include "Engine/Tree/Node.h"

namespace engine {
namespace {

template <class Listener>
Listener* AsListener(Component& component) {
  return component.IsActiveAndEnabled() ? dynamic_cast<Listener*>(&component) : nullptr;
}

template <class Listener, class Accepts>
Node* Climb(Node* from, Accepts accepts) {
  for (Node* node = from; node; node = node->Parent()) {
    for (const auto& component : node->Components()) {
      // One willing listener is enough to stop here; `Tell` then reaches the node's other enabled
      // ones, too.
      if (const Listener* listener = AsListener<Listener>(*component); listener && accepts(*listener)) return node;
    }
  }
  return nullptr;
}

template <class Listener>
Node* Climb(Node* from) {
  return Climb<Listener>(from, [](const Listener&) { return true; });
}

// A listener may add or remove components, or destroy the node, whose memory lasts until the frame ends.
template <class Listener, class... Params, class... Args>
void Tell(Node* node, void (Listener::*method)(Params...), const Args&... args) {
  for (size_t i = 0; node && i < node->Components().size(); ++i) {
    // Asked just before the call, so a component that an earlier listener disabled is left out.
    Listener* listener = AsListener<Listener>(*node->Components()[i]);
    if (!listener) continue;
    const Running running(node->Components()[i]->GetLifetime());
    // What one listener throws is logged, and the next still gets its call.
    try {
      (listener->*method)(args...);
    } catch (...) {
      LogException("In a press");
    }
  }
}

bool Holds(const std::vector<Ref<Node>>& nodes, const Node* node) {
  return std::any_of(nodes.begin(), nodes.end(), [node](const Ref<Node>& each) { return each.Get() == node; });
}

}  // namespace

void PointerRouter::LookAgain() {
  const Hit hit = HitAt(event.position);
  event.hit = hit.node;
  if (!event.held) event.camera = hit.camera;
  Hover(hit.node);
}

void PointerRouter::Hover(Node* node) {
  // From A to B, both directly below P, A gets an exit and then B an enter, while P, on both
  // paths, hears nothing.
  hovered.swap(justLeft);
  hovered.clear();
  for (; node; node = node->Parent()) hovered.emplace_back(node);
  for (const Ref<Node>& old : justLeft) {
    if (!Holds(hovered, old)) Tell(old, &HoverListener::PointerExit, event);
  }
  for (const Ref<Node>& now : hovered) {
    if (!Holds(justLeft, now)) Tell(now, &HoverListener::PointerEnter, event);
  }
}

void PointerRouter::Move(Vec2 position, float dragThreshold) {
  if (position == event.position) return;
  event.delta = position - event.position;
  event.position = position;
  LookAgain();
  if (!event.held) return;
  // With a threshold of 7, a press at 100, 100 that moves to 104, 100 is no drag yet; at 108, 100
  // it is offered, and a taker gets its begin and first drag from this one move.
  if (!dragWasOffered && glm::distance(position, event.pressPosition) >= dragThreshold) BeginDrag();
  Tell(dragged, &DragListener::PointerDrag, event);
}

void PointerRouter::BeginDrag() {
  // Set even if nobody wants the drag, so this press is not offered again.
  dragWasOffered = true;
  dragged = Climb<DragListener>(event.pressedHit, [this](const DragListener& each) { return each.WantsDrag(event); });
  if (!dragged) return;
  event.dragging = true;
  // A node that takes both keeps its press and can still be clicked.
  if (pressed.Get() != dragged.Get()) Tell(std::exchange(pressed, nullptr), &PressListener::PointerUp, event);
  Tell(dragged, &DragListener::PointerDragBegin, event);
}

void PointerRouter::Press(Vec2 position) {
  if (event.held) Release(false);
  const Hit hit = HitAt(position);
  event = {.pointerId = event.pointerId,
           .position = position,
           .pressPosition = position,
           .held = true,
           .hit = hit.node,
           .pressedHit = hit.node,
           .camera = hit.camera};
  dragWasOffered = false;
  Hover(hit.node);
  pressed = Climb<PressListener>(event.pressedHit);
  Tell(pressed, &PressListener::PointerDown, event);
}

void PointerRouter::Release(bool mayClick) {
  if (!event.held) return;
  if (mayClick) LookAgain();
  // Decided before up is sent, as listeners may change the tree. The release need not hit the same
  // node: from a label inside the pressed button, the climb ends at the button and it clicks.
  const bool clicks = mayClick && pressed && Climb<PressListener>(event.hit) == pressed.Get();
  if (!mayClick) Leave();
  event.held = false;
  event.delta = {};
  Tell(pressed, &PressListener::PointerUp, event);
  if (clicks) Tell(pressed, &PressListener::PointerClick, event);
  Tell(dragged, &DragListener::PointerDragEnd, event);
  pressed = dragged = event.pressedHit = nullptr;
  // Cleared last, so that click and drag end still see it.
  event.dragging = false;
}

void PointerRouter::Leave() {
  event.hit = nullptr;
  Hover(nullptr);
}

void PointerRouter::Wheel(Vec2 notches) {
  // The tree may have changed since the pointer last moved.
  LookAgain();
  Tell(Climb<WheelListener>(event.hit), &WheelListener::PointerWheel, event, notches);
}

}  // namespace engine
