#pragma once

#include <cstdint>

#include "Engine/Core/Math.h"

// The one general source of chance: different in every run unless it is seeded.
namespace engine::Random {

void Seed(uint64_t seed);
uint32_t Bits();
// From `min` up to but not including `max`; `min` when there is nothing between them.
int Range(int min, int max);
// From `min` to `max`, both included.
float Range(float min, float max);
// From 0 to 1, both included.
float Unit();
Vec2 InsideUnitCircle();
Vec3 InsideUnitSphere();

// While one of these lives, all draws come from a second source: for sparks, voices and whatever else only looks or
// sounds different, so that a costume or an option changes nothing in a seeded fight.
class ForLooks {
 public:
  ForLooks();
  ForLooks(const ForLooks&) = delete;
  ~ForLooks();
};

}  // namespace engine::Random
