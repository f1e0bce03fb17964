/*
 * Turns a progress into an eased one: Eased picks a family's curve, and Out and InOut derive the
 * mirrored forms from it.
 */
#include "Engine/Animation/Ease.h"

#include "Engine/Core/Math.h"

namespace engine {
namespace {

// Each family is given by its "In" curve; the other two are mirror images.
float Sine(float t) { return 1 - std::cos(t * kPi / 2); }
float Quad(float t) { return t * t; }
float Cubic(float t) { return t * t * t; }
float Quart(float t) { return t * t * t * t; }

float Back(float t) {
  constexpr float kPull = 1.70158f;  // Swings out by a tenth.
  // Below 0 until t reaches 1.70158 / 2.70158, about 0.63, and 1 at t = 1.
  return t * t * ((kPull + 1) * t - kPull);
}

float Elastic(float t) {
  constexpr float kPeriod = 0.3f;
  return std::exp2(10 * (t - 1)) * std::cos((t - 1) * 2 * kPi / kPeriod);
}

// Arcs of one parabola, each half as long as the next; the last one ends at its top.
float Bounce(float t) {
  const float x = (1 - t) * 2.75f;
  // An arc is negative outside its own width, so the greatest is the one that x lies in: t = 0.5
  // gives x = 1.375 and a height of 0.234 from the second arc.
  const auto arc = [x](float middle, float halfWidth) { return halfWidth * halfWidth - Quad(x - middle); };
  return std::max({arc(0, 1), arc(1.5f, 0.5f), arc(2.25f, 0.25f), arc(2.625f, 0.125f)});
}

float Out(float (*in)(float), float t) { return 1 - in(1 - t); }
float InOut(float (*in)(float), float t) { return t < 0.5f ? in(2 * t) / 2 : 1 - in(2 - 2 * t) / 2; }

}  // namespace

float Eased(Ease ease, float t) {
  // The ends are settled here because a curve may miss them: Elastic(0) is about -0.0005.
  if (!(t > 0 && t < 1)) return Clamp01(t);
  switch (ease) {
    case Ease::Linear: break;
    case Ease::InSine: return Sine(t);
    case Ease::OutSine: return Out(Sine, t);
    case Ease::InOutSine: return InOut(Sine, t);
    case Ease::InQuad: return Quad(t);
    case Ease::OutQuad: return Out(Quad, t);
    case Ease::InOutQuad: return InOut(Quad, t);
    case Ease::InCubic: return Cubic(t);
    case Ease::OutCubic: return Out(Cubic, t);
    case Ease::InOutCubic: return InOut(Cubic, t);
    case Ease::InQuart: return Quart(t);
    case Ease::OutQuart: return Out(Quart, t);
    case Ease::InOutQuart: return InOut(Quart, t);
    case Ease::InBack: return Back(t);
    case Ease::OutBack: return Out(Back, t);
    case Ease::InOutBack: return InOut(Back, t);
    case Ease::InElastic: return Elastic(t);
    case Ease::OutElastic: return Out(Elastic, t);
    case Ease::InOutElastic: return InOut(Elastic, t);
    case Ease::InBounce: return Bounce(t);
    case Ease::OutBounce: return Out(Bounce, t);
    case Ease::InOutBounce: return InOut(Bounce, t);
    // The second pass flattens the ends further: 0.25 becomes 0.146, then 0.052.
    case Ease::InOutFlash: return InOut(Sine, InOut(Sine, t));
  }
  return t;
}

}  // namespace engine
