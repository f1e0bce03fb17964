#pragma once

#include <vector>

#include "Engine/Core/Math.h"

namespace engine {

// A number over time: smooth between its keys, level before the first and after the last.
// In a file: a number, or keys [[time, value], …] joined by straight lines, or [[time, value, in, out], …] with slopes.
struct Curve {
  struct Key {
    float time = 0, value = 0, inSlope = 0, outSlope = 0;
  };

  static Curve Constant(float value) { return {{{0, value}}}; }
  static Curve Linear(float fromTime, float from, float toTime, float to);
  static Curve EaseInOut(float fromTime, float from, float toTime, float to);

  // 0 without keys.
  float Evaluate(float time) const;

  std::vector<Key> keys;  // by time
};

// A colour over time. In a file: a colour, or keys [[time, colour], …].
struct Gradient {
  struct Key {
    float time = 0;
    Color color;
  };

  // White without keys.
  Color Evaluate(float time) const;

  std::vector<Key> keys;  // by time
};

}  // namespace engine
