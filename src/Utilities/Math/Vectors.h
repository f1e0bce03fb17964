/*
 * Small helpers for float vectors: picking components by letter, multiplying and turning 2D
 * vectors, and drawing a random sign. A swizzle's letters are turned into indices and checked
 * while compiling, so at run time only the copying is left.
 */
#pragma once

#include <cmath>

#include "Engine/Core/Math.h"
#include "Engine/Core/Random.h"

// Swizzles: the components named, in the order named. The fight takes positions into its plane with
// Vector3Swizzles::xy; any other choice is Swizzle<"wxyz">(v).
template <size_t kSize>
struct SwizzleLetters {
  consteval SwizzleLetters(const char (&letters)[kSize]) {
    // 'x', 'y' and 'z' become 0, 1 and 2 by their distance from 'x'; 'w' comes before 'x' in the
    // alphabet, so it is set to 3 by hand. The terminating zero is left out: "zx" has a kSize of 3
    // and gives {2, 0}.
    for (size_t i = 0; i + 1 < kSize; ++i) components[i] = letters[i] == 'w' ? 3 : letters[i] - 'x';
  }
  int components[kSize - 1];
};

template <SwizzleLetters kLetters, int kLength>
constexpr auto Swizzle(const glm::vec<kLength, float>& v) {
  constexpr int kCount = std::size(kLetters.components);
  static_assert(kCount >= 2 && kCount <= 4);
  // A letter beyond the vector's length, such as 'z' for a two-component one, stops the build
  // here.
  static_assert(std::ranges::min(kLetters.components) >= 0 && std::ranges::max(kLetters.components) < kLength);
  glm::vec<kCount, float> result{};
  for (int i = 0; i < kCount; ++i) result[i] = v[kLetters.components[i]];
  return result;
}

namespace Vector3Swizzles {

inline engine::Vec2 xy(engine::Vec3 v) { return {v.x, v.y}; }

}  // namespace Vector3Swizzles

namespace Extension_KervoVector {

inline engine::Vec2 MultiplyElements(engine::Vec2 a, engine::Vec2 b) { return a * b; }
// (1, 0) becomes (0, -1).
inline engine::Vec2 PerpendicularClockwise(engine::Vec2 v) { return {v.y, -v.x}; }
inline engine::Vec2 PerpendicularCounterClockwise(engine::Vec2 v) { return {-v.y, v.x}; }

// Anticlockwise.
inline engine::Vec2 Rotate(engine::Vec2 v, float degrees) {
  const float cosine = std::cos(degrees * engine::kDegToRad);
  const float sine = std::sin(degrees * engine::kDegToRad);
  return {v.x * cosine - v.y * sine, v.x * sine + v.y * cosine};
}

}  // namespace Extension_KervoVector

namespace EngineRandomHelper {

inline int PlusMinus() { return engine::Random::Range(0, 2) == 1 ? -1 : 1; }

}  // namespace EngineRandomHelper
