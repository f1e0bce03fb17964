#pragma once

#include <cstdint>

#include "Engine/Core/Math.h"

namespace engine {

// How a picture's colours are changed as it is drawn: colour x tint + light. All of it travels with the vertices, so
// things that are painted differently still share a draw call.
struct Paint {
  Color tint{1, 1, 1, 1};
  Color light{0, 0, 0, 0};  // added; its alpha is not used
  float grey = 0;           // 1 takes all colour out
  float dissolve = 0;       // 1 has eaten the whole picture away
  float dissolveShift = 0;  // moves the pattern of its holes, which comes round at 1
  float glow = 0;           // 1 adds to what lies behind instead of covering it

  // Moves every colour towards `color` by its alpha: a flash, a haze.
  Paint MixedWith(const Color& color) const;
  // This paint first, then `outer`.
  Paint Then(const Paint& outer) const;
};

// A paint as the vertices carry it. Making one costs about as much as a quad, so keep it for a run of glyphs.
struct Ink {
  Ink() = default;
  Ink(const Paint& paint);
  Ink(const Color& tint) : Ink(Paint{.tint = tint}) {}

  static constexpr int kOne = 4096;
  int16_t tint[4] = {kOne, kOne, kOne, kOne};
  uint8_t light[3] = {};
  uint8_t glow = 0;
  uint8_t layer = 0;  // of the texture array; the batch fills it in
  uint8_t grey = 0;
  uint8_t dissolve = 0;
  uint8_t dissolveShift = 0;
};

}  // namespace engine
