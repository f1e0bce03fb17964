#pragma once

#include <string_view>

#include "Scenes/fight/core/FightTypes.h"

namespace engine {
class Bone;
}

// The bone at which part of a boss looks: a muzzle, a turret, an eye. It eases after its goal, and back home when there
// is none. Its owner makes it anew in OnEnabled and moves it once in each frame.
class AimedBone {
 public:
  AimedBone() = default;
  // Without a bone of that name it does nothing.
  AimedBone(const fight_actor& actor, std::string_view boneName);

  void Follow(Vec3 worldPosition);
  // In the actor's own plane. Home, when that one is gone.
  void Follow(const fight_actor_animate* target);
  // Home at once.
  void Reset();

 private:
  void GoHome();
  void Ease(Vec2 goal);

  const fight_actor* actor = nullptr;
  engine::Bone* bone = nullptr;
  Vec2 home{}, now{};  // kept here, since the skeleton lets go of the bone when a cast ends
};
