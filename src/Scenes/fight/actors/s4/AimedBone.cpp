/*
 * Eases a named bone towards a goal, step by step, working from its own copy of the position and
 * writing that copy to the bone.
 */
#include "Scenes/fight/actors/s4/AimedBone.h"

#include "Data/Skills/SkillRecords.h"
#include "Engine/Animation/SkeletonPose.h"
#include "Presentation/Animation/KervoAnimationHelper.h"
#include "Scenes/fight/actors/fight_actor_animate.h"
#include "Scenes/fight/skills/kit/Field.h"

AimedBone::AimedBone(const fight_actor& actor, std::string_view boneName)
    : actor(&actor), bone(actor.animation_helper()->FindBone(boneName)) {
  if (bone) home = now = bone->Position();
}

void AimedBone::Follow(Vec3 worldPosition) {
  if (bone) Ease(actor->WorldPosToBonePos(worldPosition));
}

void AimedBone::Follow(const fight_actor_animate* target) {
  if (IsGone(target)) return GoHome();
  if (bone) Follow({Vec2(SlotPosition(target, SlotType::Slot_Body)), actor->Position().z});
}

void AimedBone::GoHome() {
  if (bone && now != home) Ease(home);
}

void AimedBone::Reset() {
  if (bone) bone->SetPosition(now = home);
}

void AimedBone::Ease(Vec2 goal) {
  constexpr float kSharePerSecond = 5;
  // At 5 per second a step of 0.02 s covers a tenth of what is left; from 0.2 s on the clamp lands
  // it on the goal, not beyond.
  now += (goal - now) * engine::Clamp01(kSharePerSecond * Step());
  bone->SetPosition(now);
}
