#pragma once

#include <cmath>

#include "Engine/Tree/Node.h"
#include "Engine/Tree/World.h"

inline constexpr float kFrameSeconds = 1.0f / 60;

inline void StepFrames(int count = 1) {
  for (int i = 0; i < count; ++i) engine::World::Step(kFrameSeconds);
}

inline void StepSeconds(float seconds) { StepFrames(static_cast<int>(std::lround(seconds / kFrameSeconds))); }

// A component on a new node of its own. The world is emptied after each test, when the test's locals are gone already:
// a component that points to one in its Disabled or Destroyed hook must be destroyed by the test.
template <class T, class... Args>
T& Spawn(Args&&... args) {
  return engine::World::Root().AddChild("spawned").Add<T>(std::forward<Args>(args)...);
}
