#pragma once

#include <cstdint>

#include "Engine/Core/Event.h"

namespace engine {

class Node;

// The one tree and its frame. It needs no window: the application steps it and then draws, a test only steps it.
class World {
 public:
  static Node& Root();

  // One frame: time moves, OnInput, Started and Frame hooks, routines, Animate hooks, OnAnimate, LateFrame hooks,
  // destroyed nodes are freed, OnLayout.
  static void Step(float seconds);

  // Where the engine's systems join the frame.
  static Event<>& OnInput();
  static Event<>& OnAnimate();
  static Event<>& OnLayout();

  // Tell every running component.
  static void SetPaused(bool paused);
  static void SetFocused(bool focused);

  // Changes whenever a node comes, goes, moves in the tree, changes its layer or is switched on or off.
  static uint64_t StructureVersion();

  // Destroys and frees every node and sets the frame time back to 0; then OnReset fires. Not from inside a frame.
  static void Reset();
  static Event<>& OnReset();
};

}  // namespace engine
