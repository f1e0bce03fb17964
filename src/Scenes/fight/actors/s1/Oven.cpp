/*
 * Lets others read and move the oven's hands in world positions, by way of the target bones of two
 * transform constraints that Initialize looks up by name. A skeleton that lacks one of them is
 * allowed for: reading that hand gives the boss's own position, and placing it does nothing.
 */
#include "Scenes/fight/actors/s1/Oven.h"

#include "Engine/Animation/SkeletonPose.h"
#include "Presentation/Animation/KervoAnimationHelper.h"
#include "Scenes/fight/skills/kit/Kit.h"

using OvenBoss = fight_actor_animate_character_monster_009_boss;

DESCRIBE(fight_actor_animate_character_monster_009_boss, fight_actor_animate_character_monster_boss,
         RightHandIKTargetName, LeftHandIKTargetName);

void OvenBoss::Initialize(const Value& value) {
  fight_actor_animate_character_monster_boss::Initialize(value);
  rightHandIKTarget = animation_helper()->GetTransformConstraintObject(RightHandIKTargetName);
  leftHandIKTarget = animation_helper()->GetTransformConstraintObject(LeftHandIKTargetName);
}

Vec3 OvenBoss::leftHandWorldPos() const {
  return leftHandIKTarget ? BonePosToWorldPos(*leftHandIKTarget->target) : Position();
}

Vec3 OvenBoss::rightHandWorldPos() const {
  return rightHandIKTarget ? BonePosToWorldPos(*rightHandIKTarget->target) : Position();
}

void OvenBoss::PlaceLeftHand(Vec3 worldPos) {
  if (leftHandIKTarget) SetBoneWorldPos(*leftHandIKTarget->target, worldPos);
}

void OvenBoss::PlaceRightHand(Vec3 worldPos) {
  if (rightHandIKTarget) SetBoneWorldPos(*rightHandIKTarget->target, worldPos);
}
