#pragma once

#include "Engine/Core/Math.h"
#include "Engine/Draw/Paint.h"

namespace engine {

// Which of the ambient lights falls on a renderer.
enum class Lighting { None, Scenery, Figure };

// The light and the air of the scene that is shown. They reach a renderer as tint and light, reckoned once at its
// node's position, so they cost the shader nothing. As it starts out, it changes no colour.
struct Ambience {
  // Clear up to `min`; from `max` on, things move towards the colour by its alpha. `max` may lie below `min`.
  struct Fog {
    Color At(float place) const { return color.WithAlpha(color.a * InverseLerp(min, max, place)); }

    float min = 0, max = 0;
    Color color = kClear;
  };

  static Ambience& Current();
  Paint PaintAt(const Vec3& position, Lighting lighting) const;

  Color light;        // multiplies scenery
  Color figureLight;  // multiplies figures
  Color rimColor;     // added to figures
  float rimIntensity = 0;
  Fog depthFog, heightFog;
  Color skyColor;
};

}  // namespace engine
