/*
 * Mixes one paint from the ambient light and both fogs; Lighting::None gets a default paint,
 * without fog.
 */
#include "Engine/Draw/Ambience.h"

namespace engine {

Ambience& Ambience::Current() {
  static Ambience current;
  return current;
}

Paint Ambience::PaintAt(const Vec3& position, Lighting lighting) const {
  if (lighting == Lighting::None) return {};
  const Paint lit = lighting == Lighting::Figure
                        ? Paint{.tint = figureLight.WithAlpha(1), .light = rimColor * rimIntensity}
                        : Paint{.tint = light.WithAlpha(1)};
  // Height fog is applied to what depth fog has already changed.
  return lit.MixedWith(depthFog.At(position.z)).MixedWith(heightFog.At(position.y));
}

}  // namespace engine
