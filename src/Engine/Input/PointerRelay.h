#pragma once

#include "Engine/Core/Event.h"
#include "Engine/Input/Pointer.h"
#include "Engine/Tree/Component.h"

namespace engine {

// Hands presses on as events, for templates that bind them to a handler and need no class of their own.
class PressRelay : public Component, public PressListener, public HoverListener {
 public:
  static void Describe(Class<PressRelay>& c);

  void PointerDown(const PointerEvent& event) override { OnDown.Invoke(event); }
  void PointerUp(const PointerEvent& event) override { OnUp.Invoke(event); }
  void PointerClick(const PointerEvent& event) override { OnClick.Invoke(event); }
  void PointerEnter(const PointerEvent& event) override { OnEnter.Invoke(event); }
  void PointerExit(const PointerEvent& event) override { OnExit.Invoke(event); }

  Event<const PointerEvent&> OnDown, OnUp, OnClick, OnEnter, OnExit;
};

// The same for drags, which then no longer reach a list above it.
class DragRelay : public Component, public DragListener {
 public:
  static void Describe(Class<DragRelay>& c);

  void PointerDragBegin(const PointerEvent& event) override { OnBegin.Invoke(event); }
  void PointerDrag(const PointerEvent& event) override { OnDrag.Invoke(event); }
  void PointerDragEnd(const PointerEvent& event) override { OnEnd.Invoke(event); }

  Event<const PointerEvent&> OnBegin, OnDrag, OnEnd;
};

}  // namespace engine
