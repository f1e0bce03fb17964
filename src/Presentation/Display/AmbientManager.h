#pragma once

#include "Utilities/Vocabulary.h"

namespace engine {
class Camera;
class SpriteRenderer;
}  // namespace engine

// The light, fog and sky of one scene, as fields that clips can key. Each frame it hands them to the engine's
// ambience, which every lit renderer reads; when the scene goes, the plain light is back.
class AmbientManager : public Component {
 public:
  enum class CamColorFollow { skyColor, fogColor };

  static void Describe(Class<AmbientManager>& c);

  // Also for whoever takes a picture before the next frame.
  void Apply();

  void Frame() override { Apply(); }
  void Disabled() override;

  Color RimColor = engine::kClear;
  float RimIntensity = 0;
  float zFogMax = 0, zFogMin = 0;
  Color zFogColor = engine::kClear;
  float yFogMax = 0, yFogMin = 0;
  Color yFogColor = engine::kClear;
  Color Light;   // on scenery
  Color cLight;  // on characters
  bool overrideLightToWhite = false;
  Color skyColor;
  CamColorFollow camColorFollow = CamColorFollow::skyColor;
  Ref<engine::Camera> cam;
  Ref<engine::SpriteRenderer> skyFog;
};

// A cloud that is a little brighter than the fog.
class townBackground_tropical_cloud : public Component {
 public:
  static void Describe(Class<townBackground_tropical_cloud>& c);

  void Created() override { Frame(); }
  void Frame() override;

  Ref<AmbientManager> ambientManager;
  Ref<engine::SpriteRenderer> _img;
};
