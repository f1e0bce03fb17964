/*
 * Gives several stage monsters control over their skeletons: one boss scales its skin, and the
 * others read or move the targets of bone constraints. Initialize looks the constraints up by
 * name, and a name that is not found leaves a null or a shorter list that the later methods check
 * for. The per-frame work hangs on Update_Playing and Update_FightDone, so it goes on after the
 * fight is decided. Skill objects start and stop the following of a target or place the hands; the
 * updates then only carry that out.
 */
#include "Scenes/fight/actors/001_009/Bosses.h"

#include <algorithm>
#include <glm/geometric.hpp>

#include "Engine/Animation/SkeletonPose.h"
#include "Presentation/Animation/KervoAnimationHelper.h"
#include "Presentation/Skins/KervoSkinManager_Fight.h"
#include "Scenes/fight/skills/kit/Kit.h"

using LemonCrab = fight_actor_animate_character_monster_002_bossCrab;
using DuellistBoss = fight_actor_animate_character_monster_006_boss;
using SpittingPlant = fight_actor_animate_character_monster_006_plant;
using OvenBoss = fight_actor_animate_character_monster_009_boss;

// The buffet, which swells while it is angry.
class fight_actor_animate_character_monster_002_boss : public fight_actor_animate_character_monster_boss {
 public:
  FIELDS(fight_actor_animate_character_monster_boss, scaleCurve, scaleTime, scaleAmount);

  void Initialize(const Value& value) override {
    // Its last use may have ended in a rage.
    if (swollenSkin) swollenSkin->SetLocalScale(initialScale);
    // The scale has to be put back before this call and before the measuring below. Otherwise a
    // swollen skin would be taken for the initial size, and a boss reused after a rage would grow
    // by scaleAmount each time.
    fight_actor_animate_character_monster_boss::Initialize(value);
    swollenSkin = skinObj();
    initialScale = skinObj()->LocalScale();
    // From 1 to 1 leaves nothing to scale; the call sets the calm mood and clears the goals of the
    // last use.
    BeginScaling(1, 1, "Blend_Normal");
  }

  void OnRaged() override {
    BeginScaling(1, scaleAmount, "Blend_Angry");
    effectManager()->PlayEffect("fx_boss_rage_smoke");
  }

  void OnRageFinished() override {
    BeginScaling(scaleAmount, 1, "Blend_Normal");
    effectManager()->StopEffect("fx_boss_rage_smoke");
  }

 private:
  void Update_Playing() override {
    fight_actor_animate_character_monster_boss::Update_Playing();
    UpdateScale();
  }

  void Update_FightDone() override {
    fight_actor_animate_character_monster_boss::Update_FightDone();
    UpdateScale();
  }

  // Both factors refer to the initial scale and not to the present one, so repeated rages do not
  // add up.
  void BeginScaling(float from, float to, std::string_view mood) {
    scaleFrom = initialScale * from;
    scaleTo = initialScale * to;
    scaleTimeCount = 0;
    animation_helper()->SetAnimation(mood, true, 1, 1.0f);
  }

  void UpdateScale() {
    const Vec3 left = scaleTo - skinObj()->LocalScale();
    // Compares squared lengths, so the scale counts as reached within about 0.00001. From then on
    // the skin is left alone until BeginScaling sets another goal.
    if (glm::dot(left, left) < 1e-10f) return;
    const float done = scaleTime > 0 ? scaleTimeCount / scaleTime : 1;
    // With scaleTime 0.5 and 0.25 counted, the curve is read at 0.5; if it gives 0.5 there, a
    // swelling to 1.2 stands at 1.1. The end is set exactly, whatever the curve ends on, so that
    // the check above can stop the work. A scaleTime of zero jumps there at once.
    skinObj()->SetLocalScale(done >= 1 ? scaleTo : scaleFrom + (scaleTo - scaleFrom) * scaleCurve.Evaluate(done));
    scaleTimeCount += Step();
  }

  Curve scaleCurve;
  float scaleTime = 0.5f, scaleAmount = 1.2f;

  Ref<Node> swollenSkin;
  float scaleTimeCount = 0;
  Vec3 initialScale{1}, scaleFrom{1}, scaleTo{1};
};
REGISTER_CLASS(fight_actor_animate_character_monster_002_boss);

DESCRIBE(fight_actor_animate_character_monster_002_bossCrab, fight_actor_animate_character_monster, BombIKTargetName);

void LemonCrab::Initialize(const Value& value) {
  fight_actor_animate_character_monster::Initialize(value);
  bombIKTarget = animation_helper()->GetTransformConstraintObject(BombIKTargetName);
}

// Without the constraint the crab's own position stands in.
Vec3 LemonCrab::bombWorldPos() const { return bombIKTarget ? BonePosToWorldPos(*bombIKTarget->target) : Position(); }

DESCRIBE(fight_actor_animate_character_monster_006_boss, fight_actor_animate_character_monster_boss, IKLookTargetName);

void DuellistBoss::Initialize(const Value& value) {
  fight_actor_animate_character_monster_boss::Initialize(value);
  ikTarget = animation_helper()->GetIKConstraintObject(IKLookTargetName);
  // The target's place at this moment is what every later reset returns to.
  lookingAt = initialIKTargetPos = ikTarget ? ikTarget->target->Position() : Vec2(0);
  ikFollowTarget = {};
}

void DuellistBoss::OnActorDying(fight_actor* death_instigator) {
  StopFollowIKTarget(false);
  fight_actor_animate_character_monster_boss::OnActorDying(death_instigator);
}

// Lets go of the hero and brings the look target back: at once if asked to or if the boss is not
// in use, else over several frames by a routine.
void DuellistBoss::StopFollowIKTarget(bool resetImmediate) {
  // A way back that is still running has to end first, or two routines would move the same target.
  ikResetCoroutine.Stop();
  ikFollowTarget = {};
  if (!ikTarget) return;
  if (resetImmediate || !IsInUse()) return ikTarget->target->SetPosition(lookingAt = initialIKTargetPos);
  ikResetCoroutine = StartRoutine(IKResetCoroutine());
}

Routine DuellistBoss::IKResetCoroutine() {
  constexpr float kSeconds = 0.2f, kSharePerSecond = 3;
  for (float time = 0; time < kSeconds; time += Step()) {
    // Each frame covers a share of what is left, 0.06 of it for a step of 0.02, so the motion
    // slows down as it nears the goal. The clamp keeps a step of more than a third of a second
    // from overshooting.
    lookingAt += (initialIKTargetPos - lookingAt) * engine::Clamp01(kSharePerSecond * Step());
    ikTarget->target->SetPosition(lookingAt);
    co_await NextFrame();
  }
  // The loop closes only a little under half of the distance in its 0.2 seconds; this line covers
  // the rest in one move.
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
  // A target that is gone is simply no longer followed; nothing is reset here.
  if (ikTarget && !IsGone(ikFollowTarget)) FollowIKTarget();
}

void DuellistBoss::FollowIKTarget() {
  // The hero gives x and y, while the depth is the boss's own.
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
  // Initialize can run again for the same object, and the constraints of the last time must not
  // stay in the list.
  ikTargets.clear();
  for (const std::string& name : IKLookTargetNames) {
    if (auto* constraint = animation_helper()->GetIKConstraintObject(name)) ikTargets.push_back(constraint);
  }
}

void SpittingPlant::OnEnabled(bool initialized) {
  fight_actor_animate_character_monster::OnEnabled(initialized);
  // Added and removed in pairs with enabling and disabling, and only for an initialized actor.
  if (initialized) animation_helper()->AddAnimationCompleteEvent(this, &SpittingPlant::OnAnimationComplete);
}

void SpittingPlant::OnDisabled(bool initialized) {
  fight_actor_animate_character_monster::OnDisabled(initialized);
  // The helper may be missing by now, in which case there is nothing to unsubscribe from.
  if (auto* animation = initialized ? animation_helper() : nullptr)
    animation->RemoveAnimationCompleteEvent(this, &SpittingPlant::OnAnimationComplete);
}

void SpittingPlant::OnAnimationComplete(const std::string& animName) {
  // The aim lasts for one attack: when this animation completes, the target is dropped, and a
  // skill has to name one again.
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
  // to exceed its upper one, even when the body sticks out.
  const float front = std::clamp(facesRight ? body.Right() : body.Left(), area.x, area.XMax());
  // In a field from 0 to 10, a plant that faces right with its right side at 4 aims between 4 and
  // 10: a target at 2 is aimed at as 4, one at 12 as 10. Facing left with its left side at 3, it
  // aims between 0 and 3. The height is that of the target's head.
  const Vec3 aim(std::clamp(X(ikFollowTarget), facesRight ? front : area.x, facesRight ? area.XMax() : front),
                 SlotPosition(ikFollowTarget, SlotType::Slot_Head).y, Position().z);
  for (engine::Constraint* constraint : ikTargets) SetBoneWorldPos(*constraint->target, aim);
}

Vec3 SpittingPlant::projectileShotDirection() const {
  // Lacking a constraint or the head bone, it shoots straight ahead.
  if (ikTargets.empty() || !headBone) return {direction_x(), 0, 0};
  // Points from the head to the first target and is not normalized: its length is the distance
  // between them.
  return BonePosToWorldPos(*ikTargets.front()->target) - BonePosToWorldPos(*headBone);
}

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

// Does nothing if the skeleton has no such constraint, whereas reading the hand then gives the
// boss's position.
void OvenBoss::PlaceLeftHand(Vec3 worldPos) {
  if (leftHandIKTarget) SetBoneWorldPos(*leftHandIKTarget->target, worldPos);
}

void OvenBoss::PlaceRightHand(Vec3 worldPos) {
  if (rightHandIKTarget) SetBoneWorldPos(*rightHandIKTarget->target, worldPos);
}

DESCRIBE(fight_actor_animate_character_monster_boss006MinionSmall, fight_actor_animate_character_monster,
         explodeDetectRangeField);
