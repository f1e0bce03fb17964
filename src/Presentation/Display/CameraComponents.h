#pragma once

#include <string>

#include "Utilities/Vocabulary.h"

namespace engine {
class Camera;
}

class CameraLookAt : public Component {
 public:
  static void Describe(Class<CameraLookAt>& c);
  void Frame() override;

  Ref<engine::Camera> cam;
  Ref<Node> lookAt;
  bool pause = false;
};

// Draws the image of the camera beside it through a shader that makes it wobble, for as long as it is enabled.
class DistortImageEffect : public Component {
 public:
  static void Describe(Class<DistortImageEffect>& c);

  void Enabled() override;
  void LateFrame() override;
  void Disabled() override;

  std::string imageEffectMaterial = "shaders/distort.frag";
  float distortStrength = 0.01f;

 private:
  Ref<engine::Camera> cam;
};
