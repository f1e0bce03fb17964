/*
 * Packs a paint into the small integers that vertices carry, and folds several paints into one
 * beforehand. Mixing with a colour is itself expressed as a following paint, so the combining goes
 * through `Then`.
 */
#include "Engine/Draw/Paint.h"

namespace engine {

namespace {

uint8_t ToByte(float share) { return static_cast<uint8_t>(Clamp01(share) * 255 + 0.5f); }

// A tint may be above 1 to brighten, and below 0 where a picture's white is to be darker than its black.
int16_t ToFixed(float value) {
  // 8 x 4096 is 32768, one more than an int16_t holds, while 7.9 x 4096 is 32358.
  constexpr float kMost = 7.9f;
  return static_cast<int16_t>((value > -kMost ? (value < kMost ? value : kMost) : -kMost) * Ink::kOne);
}

}  // namespace

Paint Paint::MixedWith(const Color& color) const {
  const float kept = 1 - color.a;
  return Then({.tint = {kept, kept, kept, 1}, .light = color * color.a});
}

Paint Paint::Then(const Paint& outer) const {
  // (c x t + l) x T + L equals c x tT + (lT + L), so one tint and one light stand for both steps.
  return {.tint = tint * outer.tint,
          .light = light * outer.tint + outer.light,
          .grey = std::max(grey, outer.grey),
          .dissolve = std::max(dissolve, outer.dissolve),
          .dissolveShift = dissolveShift + outer.dissolveShift,
          .glow = std::max(glow, outer.glow)};
}

Ink::Ink(const Paint& paint)
    : tint{ToFixed(paint.tint.r), ToFixed(paint.tint.g), ToFixed(paint.tint.b), ToFixed(Clamp01(paint.tint.a))},
      light{ToByte(paint.light.r), ToByte(paint.light.g), ToByte(paint.light.b)},
      glow(ToByte(paint.glow)),
      grey(ToByte(paint.grey)),
      dissolve(ToByte(paint.dissolve)),
      dissolveShift(dissolve ? ToByte(paint.dissolveShift - std::floor(paint.dissolveShift)) : 0) {}

}  // namespace engine
