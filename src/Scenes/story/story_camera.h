#pragma once

#include "Utilities/Vocabulary.h"

namespace engine {
class Camera;
}

// Frames a story on any screen: the whole 16:9 picture is always seen, and never more than a place has drawn below
// it. A director keys `target` and `zoom`.
class story_camera : public Component {
 public:
  static void Describe(Class<story_camera>& c);
  void Created() override;
  void LateFrame() override;

  Vec2 target{};
  float zoom = 1;

 private:
  Ref<engine::Camera> camera;
};
