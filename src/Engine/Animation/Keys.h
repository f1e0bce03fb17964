#pragma once

#include <limits>
#include <span>
#include <vector>

#include "Engine/Core/Math.h"

namespace engine {

// The way from a key to the next one. The names are those of the files.
enum class KeyEase { smooth, linear, in, out, back, hold };

template <class T>
struct Keyframe {
  float time = 0;
  T value{};
  KeyEase ease = KeyEase::smooth;
};

// A value over time that glides from key to key. A looping one runs on from its last key to its first.
template <class T>
class Glide {
 public:
  Glide() = default;
  // At least one key, in order of time.
  Glide(std::span<const Keyframe<T>> keys, float length, bool loops) {
    const Keyframe<T>&first = keys.front(), &last = keys.back();
    if (first.time > 0)
      Add(loops ? Keyframe<T>{last.time - length, last.value, last.ease} : Keyframe<T>{0, first.value}, first);
    for (size_t i = 1; i < keys.size(); ++i) Add(keys[i - 1], keys[i]);
    Add(last, loops ? Keyframe<T>{first.time + length, first.value} : last);
    stretches.back().end = std::numeric_limits<float>::infinity();
  }

  // `time` lies between 0 and the length.
  T At(float time) const {
    const Stretch* stretch = stretches.data();
    while (time >= stretch->end) ++stretch;
    const float t = (time - stretch->start) * stretch->perSecond;
    return stretch->from + stretch->way * (t * (stretch->ease.x + t * (stretch->ease.y + t * stretch->ease.z)));
  }

 private:
  struct Stretch {
    float start, end, perSecond;
    Vec3 ease;  // every ease is a cubic through 0: these are its factors of t, t squared and t cubed
    T from, way;
  };

  void Add(const Keyframe<T>& from, const Keyframe<T>& to) {
    static constexpr Vec3 kCubics[] = {{0, 3, -2}, {1, 0, 0}, {0, 1, 0}, {2, -1, 0}, {4.7f, -6.4f, 2.7f}, {0, 0, 0}};
    const float seconds = to.time - from.time;
    stretches.push_back({from.time, to.time, seconds > 0 ? 1 / seconds : 0, kCubics[static_cast<int>(from.ease)],
                         from.value, to.value - from.value});
  }

  std::vector<Stretch> stretches;
};

// The value that holds at `time`, of keys that switch instead of gliding.
template <class T>
const T& Switched(const std::vector<Keyframe<T>>& keys, float time, bool loops) {
  const Keyframe<T>* holding = loops ? &keys.back() : &keys.front();
  for (const Keyframe<T>& key : keys) {
    if (key.time > time) break;
    holding = &key;
  }
  return holding->value;
}

}  // namespace engine
