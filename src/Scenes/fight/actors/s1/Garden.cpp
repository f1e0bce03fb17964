/*
 * Turns the heads of two monsters towards an actor by moving the targets of their IK constraints.
 * Initialize finds the constraints by name, and BeginFollowIKTarget then names the actor to
 * follow. From there on both update methods, during play and after the fight, run the base first
 * and then write the targets through UpdateIK, as long as the followed actor is not gone.
 * StopFollowIKTarget ends it: the boss goes back to its first pose, while the plant just stops
 * writing. The plant's shot direction is read from the same targets, so it depends on the aim
 * written last.
 */
#include "Scenes/fight/actors/s1/Garden.h"

#include <algorithm>

#include "Engine/Animation/SkeletonPose.h"
#include "Presentation/Animation/KervoAnimationHelper.h"
#include "Scenes/fight/skills/kit/Kit.h"

using DuellistBoss = fight_actor_animate_character_monster_006_boss;
using SpittingPlant = fight_actor_animate_character_monster_006_plant;

DESCRIBE(fight_actor_animate_character_monster_006_boss, fight_actor_animate_character_monster_boss, IKLookTargetName);

void DuellistBoss::Initialize(const Value& value) {
  fight_actor_animate_character_monster_boss::Initialize(value);
  ikTarget = animation_helper()->GetIKConstraintObject(IKLookTargetName);
  // The position found here is the rest pose to which each stop returns. Without the constraint it
  // is zero, and the methods that would use it check ikTarget first.
  lookingAt = initialIKTargetPos = ikTarget ? ikTarget->target->Position() : Vec2(0);
  ikFollowTarget = {};
}

void DuellistBoss::OnActorDying(fight_actor* death_instigator) {
  StopFollowIKTarget(false);
  fight_actor_animate_character_monster_boss::OnActorDying(death_instigator);
}

void DuellistBoss::StopFollowIKTarget(bool resetImmediate) {
  // An earlier way back is stopped first, so that two routines never write the target at once.
  ikResetCoroutine.Stop();
  ikFollowTarget = {};
  if (!ikTarget) return;
  // An actor out of use takes the short way too and is set back at once, without a routine.
  if (resetImmediate || !IsInUse()) return ikTarget->target->SetPosition(lookingAt = initialIKTargetPos);
  ikResetCoroutine = StartRoutine(IKResetCoroutine());
}

Routine DuellistBoss::IKResetCoroutine() {
  constexpr float kSeconds = 0.2f, kSharePerSecond = 3;
  for (float time = 0; time < kSeconds; time += Step()) {
    // Each frame covers a share of what is left, so a step of 0.05 seconds closes 15 percent of
    // the gap. The clamp keeps a step longer than a third of a second from overshooting.
    lookingAt += (initialIKTargetPos - lookingAt) * engine::Clamp01(kSharePerSecond * Step());
    ikTarget->target->SetPosition(lookingAt);
    co_await NextFrame();
  }
  // A share of the remainder never quite arrives, so the last bit is set outright.
  ikTarget->target->SetPosition(lookingAt = initialIKTargetPos);
}

void DuellistBoss::Update_Playing() {
  fight_actor_animate_character_monster_boss::Update_Playing();
  UpdateIK();
}

void DuellistBoss::Update_FightDone() {
  fight_actor_animate_character_monster_boss::Update_FightDone();
  UpdateIK();
}

void DuellistBoss::UpdateIK() {
  if (ikTarget && !IsGone(ikFollowTarget)) FollowIKTarget();
}

void DuellistBoss::FollowIKTarget() {
  // Takes x and y from the hero's body but the depth from the boss himself.
  lookingAt = worldPosToIKTargetPos({Vec2(SlotPosition(ikFollowTarget, SlotType::Slot_Body)), Position().z});
  ikTarget->target->SetPosition(lookingAt);
}

DESCRIBE(fight_actor_animate_character_monster_006_plant, fight_actor_animate_character_monster, IKLookTargetNames,
         headBoneName);

void SpittingPlant::Initialize(const Value& value) {
  fight_actor_animate_character_monster::Initialize(value);
  initIKConstraints();
  StopFollowIKTarget();
  headBone = animation_helper()->FindBone(headBoneName);
}

void SpittingPlant::initIKConstraints() {
  // Emptied first, so that a second Initialize does not list the constraints twice. Names that the
  // skeleton lacks are skipped, and the list may end up empty.
  ikTargets.clear();
  for (const std::string& name : IKLookTargetNames) {
    if (auto* constraint = animation_helper()->GetIKConstraintObject(name)) ikTargets.push_back(constraint);
  }
}

void SpittingPlant::OnEnabled(bool initialized) {
  fight_actor_animate_character_monster::OnEnabled(initialized);
  if (initialized) animation_helper()->AddAnimationCompleteEvent(this, &SpittingPlant::OnAnimationComplete);
}

void SpittingPlant::OnDisabled(bool initialized) {
  fight_actor_animate_character_monster::OnDisabled(initialized);
  if (auto* animation = initialized ? animation_helper() : nullptr)
    animation->RemoveAnimationCompleteEvent(this, &SpittingPlant::OnAnimationComplete);
}

void SpittingPlant::OnAnimationComplete(const std::string& animName) {
  // The aim lasts as long as the attack animation; its end lets go of the target.
  if (animName == "Attack01") StopFollowIKTarget();
}

void SpittingPlant::OnActorDying(fight_actor* death_instigator) {
  fight_actor_animate_character_monster::OnActorDying(death_instigator);
  StopFollowIKTarget();
}

void SpittingPlant::Update_Playing() {
  fight_actor_animate_character_monster::Update_Playing();
  UpdateIK();
}

void SpittingPlant::Update_FightDone() {
  fight_actor_animate_character_monster::Update_FightDone();
  UpdateIK();
}

void SpittingPlant::UpdateIK() {
  if (!IsGone(ikFollowTarget)) FollowIKTarget();
}

// It never aims behind its own front, nor out of the field.
void SpittingPlant::FollowIKTarget() {
  const Rect area = PlayArea();
  const CollisionInfo& body = *colliderholder->moveCollision();
  const bool facesRight = direction_x() > 0;
  // The front is brought into the field first, because std::clamp below needs its lower bound not
  // to exceed its upper one. In a field from -6 to 6, a plant facing right whose body ends at 4
  // aims between 4 and 6, so a target at 1 is aimed at as if it stood at 4.
  const float front = std::clamp(facesRight ? body.Right() : body.Left(), area.x, area.XMax());
  const Vec3 aim(std::clamp(X(ikFollowTarget), facesRight ? front : area.x, facesRight ? area.XMax() : front),
                 SlotPosition(ikFollowTarget, SlotType::Slot_Head).y, Position().z);
  for (engine::Constraint* constraint : ikTargets) SetBoneWorldPos(*constraint->target, aim);
}

// Runs from the head to the first target and is not normalised, so its length is the distance
// between them. Without a target or a head bone it is straight ahead.
Vec3 SpittingPlant::projectileShotDirection() const {
  if (ikTargets.empty() || !headBone) return {direction_x(), 0, 0};
  return BonePosToWorldPos(*ikTargets.front()->target) - BonePosToWorldPos(*headBone);
}
