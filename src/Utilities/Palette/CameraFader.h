#pragma once

#include "Engine/Core/Math.h"
#include "Engine/Tree/Component.h"

// Puts its node, a child of a camera, squarely in front of that camera.
class CameraFader : public engine::Component {
 public:
  static void Describe(engine::Class<CameraFader>& c);
  void Created() override;

  engine::Vec3 pos{0, 0, 1.6f};
};
