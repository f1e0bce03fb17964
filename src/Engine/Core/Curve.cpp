/*
 * Evaluates number and colour curves by finding the two keys around a time and blending between
 * them. Both kinds hold their end values outside the keys, and rely on the keys being in order of
 * time.
 */
#include "Engine/Core/Curve.h"

namespace engine {
namespace {

template <class Keys>
auto FirstAfter(const Keys& keys, float time) {
  // Strictly later, so the key before it is at or before `time` and the span between the two is
  // never zero.
  return std::find_if(keys.begin(), keys.end(), [time](const auto& key) { return key.time > time; });
}

}  // namespace

Curve Curve::Linear(float fromTime, float from, float toTime, float to) {
  // Equal times would divide by zero in the slope.
  if (fromTime == toTime) return Constant(from);
  const float slope = (to - from) / (toTime - fromTime);
  return {{{fromTime, from, 0, slope}, {toTime, to, slope, 0}}};
}

Curve Curve::EaseInOut(float fromTime, float from, float toTime, float to) {
  return {{{fromTime, from}, {toTime, to}}};
}

float Curve::Evaluate(float time) const {
  if (keys.empty()) return 0;
  const auto next = FirstAfter(keys, time);
  if (next == keys.begin()) return keys.front().value;
  if (next == keys.end()) return keys.back().value;

  const Key& from = next[-1];
  const float span = next->time - from.time;
  const float t = (time - from.time) / span, rest = 1 - t;
  // A cubic Hermite curve. Linear(0, 0, 2, 10) at time 0.5 has t = 0.25: 1.5625 from the eased
  // part and 0.9375 from the slopes make 2.5, which is on the straight line.
  return from.value + (next->value - from.value) * t * t * (3 - 2 * t) +
         span * t * rest * (from.outSlope * rest - next->inSlope * t);
}

Color Gradient::Evaluate(float time) const {
  if (keys.empty()) return kWhite;
  const auto next = FirstAfter(keys, time);
  if (next == keys.begin()) return keys.front().color;
  if (next == keys.end()) return keys.back().color;
  return Lerp(next[-1].color, next->color, InverseLerp(next[-1].time, next->time, time));
}

}  // namespace engine
