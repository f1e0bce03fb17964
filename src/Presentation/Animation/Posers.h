#pragma once

#include <string>
#include <vector>

#include "Utilities/Vocabulary.h"

namespace engine {
class Skeleton;
}

// Holds the skeleton on its node still in one moment of an animation, which a clip may key.
class KervoSkelanimPoser : public Component {
 public:
  static void Describe(Class<KervoSkelanimPoser>& c);
  void Started() override;
  void Frame() override;

  std::string animationName;
  float animationRate = 0;  // seconds into the animation

 private:
  Ref<engine::Skeleton> skeleton;
  std::string posedName, missingName;
};

// Turns a chain of nodes about the vertical axis so that it looks at an eased point. The turn is added in every frame:
// something else has to pose the nodes afresh.
class ExIK : public Component {
 public:
  struct BoneInfo {
    static void Describe(Class<BoneInfo>& c);

    Ref<Node> bone;
    float weight = 0;  // its share of the turn that is left
  };

  static void Describe(Class<ExIK>& c);
  void SetIKTarget(Vec3 target);
  void LateFrame() override;

  Vec3 ikTargetFrom{}, ikTargetTo{};
  std::vector<BoneInfo> bones;
  bool shouldLerp = true;
};
