/*
 * Declares the oven boss, whose two hands are read and placed in world positions.
 */
#pragma once

#include <string>

#include "Scenes/fight/actors/Characters.h"

namespace engine {
struct Constraint;
}

// The oven, whose mitts reach anywhere on the floor.
class fight_actor_animate_character_monster_009_boss : public fight_actor_animate_character_monster_boss {
 public:
  static void Describe(Class<fight_actor_animate_character_monster_009_boss>& c);

  void Initialize(const Value& value) override;
  Vec3 leftHandWorldPos() const;
  Vec3 rightHandWorldPos() const;
  void PlaceLeftHand(Vec3 worldPos);
  void PlaceRightHand(Vec3 worldPos);

  // Null before Initialize, and afterwards too if the skeleton has no constraint of that name, so
  // check before use.
  engine::Constraint *leftHandIKTarget = nullptr, *rightHandIKTarget = nullptr;

 private:
  std::string RightHandIKTargetName = "hand_r_IK", LeftHandIKTargetName = "hand_l_IK";
};
