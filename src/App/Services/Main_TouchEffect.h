#pragma once

#include <vector>

#include "Utilities/Vocabulary.h"

namespace engine {
class Camera;
class ParticleSystem;
}  // namespace engine

// Marks every tap with a small burst. The camera on its node draws them over all scenes.
class Main_TouchEffect : public Component {
 public:
  static void Describe(Class<Main_TouchEffect>& c);
  void Frame() override;

  engine::Camera* myCam() const;
  void Play(Vec3 position);

  const Template* prefab = nullptr;

 private:
  std::vector<Ref<engine::ParticleSystem>> particles;  // As many as ever played at once.
};
