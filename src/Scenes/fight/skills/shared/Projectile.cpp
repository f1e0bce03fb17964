/*
 * Flies a skill's shot frame by frame, testing for the ground and for a body or an aimed point
 * before each move. Initialize fills flight, and its targetType picks between the body test and
 * the point test. ProjectileUpdate chooses the step, MoveProjectile cuts it up and checks the
 * range, and a touch runs through OnCollideActor or OnCollidePoint to End. The homing shot reuses
 * all of this and replaces the choice of step, with its velocity and timer kept in homing.
 */
#include "Scenes/fight/skills/shared/Projectile.h"

#include <glm/geometric.hpp>

#include "Engine/Physics/Physics.h"
#include "Presentation/Skins/KervoSkinManager_Fight.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/skills/kit/Kit.h"

using SharedProjectile = fight_actorcomp_control_skill_shared_projectile;
using HomingProjectile = fight_actorcomp_control_skill_shared_projectile_launchandwait;

DESCRIBE(fight_actorcomp_control_skill_shared_projectile, fight_actorcomp_control_skill, physicsForceField,
         projectileSpeed, max_move_distance, splitMove, maxMovePerIteration, target_teammates, hitTargetOnly,
         playHitPublicFX, preciseCheck, dieIfGrounded, OPTIONAL(EffectDeathPrefab), deathFxSnapGround,
         deathFxSnapPlayArea, playType, ExplodeSFX, ExplodeSFXs, fixTargetPosition, hitOnOverlapTargetCenter);

void SharedProjectile::Initialize(fight_actor* actor) {
  fight_actorcomp_control_skill::Initialize(actor);
  actor->SetDirection(Skill().caster->direction_x());
  // Replacing the whole struct also resets the target and distance_moved, so nothing of an earlier
  // flight counts towards the range.
  flight = {.targetType = Skill().skill_data->skill_cast_target_type};
  if (flight.targetType == TargetType::Point) {
    flight.target_point = target_point_first();
    return;
  }
  flight.target = target_actor_first();
  // The target's place is frozen and the type switched, so the shot bursts at that point and
  // passes bodies by. Without a target the type stays as it was.
  if (flight.target && fixTargetPosition) {
    flight.target_point = flight.target->Position();
    flight.targetType = TargetType::Point;
  }
}

void SharedProjectile::OnUpdate(float deltaTime) {
  fight_actorcomp_control_skill::OnUpdate(deltaTime);
  // One that touches somebody as the pause begins would burst without hurting.
  if (!fight_manager::ins->IsPaused()) ProjectileUpdate(deltaTime);
}

void SharedProjectile::ProjectileUpdate(float deltaTime) {
  MoveProjectile({projectileSpeed * deltaTime * actor->direction_x(), 0});
}

void SharedProjectile::MoveProjectile(Vec2 moveAmount) {
  splitMove ? SplitMoveAndCheckCollision(moveAmount) : CollisionCheckAndMove(moveAmount);
  // A touch during the move has already called End, so the range is tested only while the shot is
  // still active. The test follows the whole frame's move, so a flight can overshoot
  // max_move_distance by part of a step.
  if (IsActiveAndEnabled() && max_move_distance != kNoLimit && max_move_distance <= flight.distance_moved) End();
}

bool SharedProjectile::SplitMoveAndCheckCollision(Vec2 moveAmount) {
  const float length = glm::length(moveAmount);
  if (length <= maxMovePerIteration) return CollisionCheckAndMove(moveAmount);
  if (maxMovePerIteration <= 0) return false;

  // Rounding down and adding one keeps each piece within maxMovePerIteration, so that a fast shot
  // doesn't skip over a thin body: 0.5 with a limit of 0.2 gives 2 + 1 = 3 pieces of about 0.167.
  const int steps = static_cast<int>(length / maxMovePerIteration) + 1;
  for (int i = 0; i < steps; ++i) {
    if (CollisionCheckAndMove(moveAmount / static_cast<float>(steps))) return true;
  }
  return false;
}

bool SharedProjectile::CollisionCheckAndMove(Vec2 moveAmount) {
  // Tests where the shot stands now, so the place reached by a frame's last piece is tested when
  // the next move begins.
  if (CollisionCheck()) return true;
  Move(moveAmount);
  return false;
}

void SharedProjectile::Move(Vec2 amount) {
  MoveTo(Position() + Vec3(amount, 0));
  flight.distance_moved += glm::length(amount);
}

bool SharedProjectile::CollisionCheck() {
  return flight.targetType == TargetType::Point ? CollisionCheck_Point() : CollisionCheck_SceneNode();
}

bool SharedProjectile::CollisionCheck_SceneNode() {
  if (IsOnTheGround()) {
    OnCollideActor(nullptr);
    return true;
  }
  // While the chosen target is valid, others are flown through; once it is gone, the search below
  // lets the shot hit whoever it meets.
  if (hitTargetOnly && !IsGone(flight.target)) {
    if (!Touches(flight.target, hitOnOverlapTargetCenter)) return false;
    OnCollideActor(flight.target);
    return true;
  }
  for (auto* other : GetPotentialColliders()) {
    if (IsGone(other) || !Touches(other)) continue;
    OnCollideActor(other);
    return true;
  }
  return false;
}

bool SharedProjectile::CollisionCheck_Point() {
  if (IsOnTheGround()) {
    OnCollidePoint({HurtCenter(actor).x, PlayArea().y, Position().z});
    return true;
  }
  if (!HurtShape(actor).CheckCollision(Vec2(flight.target_point), preciseCheck)) return false;
  OnCollidePoint(flight.target_point);
  return true;
}

Actors SharedProjectile::GetPotentialColliders() const {
  const fight_manager_actor& actors = *fight_manager::ins->actors;
  // The comparison flips sides for target_teammates: a hero's shot gives true != false, so
  // monsters; with the flag set, true != true, so heroes.
  const bool atMonsters = (actor->team == fight_actor::Team::Hero) != target_teammates;
  return atMonsters ? actors.GetAllMonsters() : actors.GetAllHeroes();
}

bool SharedProjectile::IsOnTheGround() const { return dieIfGrounded && HurtShape(actor).Bottom() <= PlayArea().y; }

bool SharedProjectile::Touches(const fight_actor_animate* other, bool onlyItsCenter) const {
  const CollisionInfo& own = HurtShape(actor);
  if (onlyItsCenter || other->colliderholder->useCenterAsProjectileTarget) {
    return own.CheckCollision(HurtCenter(other), preciseCheck);
  }
  return HurtShape(other).CheckCollision(&own, preciseCheck);
}

void SharedProjectile::OnCollideActor(fight_actor_animate* collidedActor) {
  // One that is gone is treated like the ground: no hit, yet the shot still bursts and ends.
  if (IsGone(collidedActor)) collidedActor = nullptr;
  if (collidedActor) {
    const Vec2 force = BrimvaleEnginePhysics::CalculateForce(collidedActor, HurtCenter(actor), physicsForce());
    Hit(collidedActor, {.effect = playHitPublicFX, .force = force});
  }
  Burst(collidedActor);
  OnAfterCollideActor(collidedActor);
  End();
}

void SharedProjectile::OnCollidePoint(Vec3 collidedPoint) {
  Burst(nullptr);
  ApplyPhysicsOnCollidePoint(collidedPoint);
  OnAfterCollidePoint(collidedPoint);
  End();
}

void SharedProjectile::ApplyPhysicsOnCollidePoint(Vec3 collidedPoint) {
  const float force = physicsForce();
  if (force == 0) return;
  // The radius is the full width of the hurt shape, so the circle is twice as wide as the shot.
  // This loop has no team test. A null `other` stays null through dynamic_cast and is skipped.
  for (const auto* collider : engine::Physics::OverlapCircle(collidedPoint, HurtShape(actor).Width())) {
    auto* other = collider->GetNode().Get<fight_actor>();
    if (auto* tumbling = dynamic_cast<IEnginePhysicsActor*>(other)) {
      tumbling->AddForce(BrimvaleEnginePhysics::CalculateForce(other, collidedPoint, force));
    }
  }
}

void SharedProjectile::Burst(fight_actor_animate* struck) {
  FxElement* effect = PlayDeathFX();
  if (effect && effect->sortingLayerComponent() && struck && struck->effectManager()) {
    struck->effectManager()->FollowParentActorSortingLayer(*effect);
  }
  PlayDeathSFX();
}

FxElement* SharedProjectile::PlayDeathFX() {
  const Vec3 at = Position(), ground = Ground(at.x);
  return Fx(EffectDeathPrefab, {at.x, deathFxSnapGround ? ground.y : at.y, deathFxSnapPlayArea ? ground.z : at.z});
}

void SharedProjectile::PlayDeathSFX() {
  if (playType == SFXSpawnData::PlayType::Single) return Sfx(ExplodeSFX);
  if (ExplodeSFXs.empty()) return;
  const engine::Random::ForLooks looks;
  Sfx(ExplodeSFXs[engine::Random::Range(0, static_cast<int>(ExplodeSFXs.size()))]);
}

// For templates that need nothing special.
class fight_actorcomp_control_skill_default_projectile : public SharedProjectile {
 public:
  FIELDS(SharedProjectile);

  bool PlayStatus(Status, StatusArgument) override { return false; }
};
REGISTER_CLASS(fight_actorcomp_control_skill_default_projectile);

DESCRIBE(fight_actorcomp_control_skill_shared_projectile_launchandwait, SharedProjectile, launchVector, launchSpeed,
         launchWaitTime, reachFullGuidedTime, reachFullGuidedCurve);

void HomingProjectile::Initialize(fight_actor* actor) {
  SharedProjectile::Initialize(actor);
  homing = {.currentVel = Direction(launchVector) * launchSpeed};
}

void HomingProjectile::ProjectileUpdate(float deltaTime) {
  if (!fixTargetPosition && IsGone(flight.target)) return End();

  // The timer first measures the wait, then restarts to measure the guidance. In the frame of the
  // switch the shot still flies its launch velocity; steering starts with the next update.
  homing.timeCounter += deltaTime;
  if (homing.state == State::Shooting) {
    Steer();
  } else if (homing.timeCounter >= launchWaitTime) {
    homing.state = State::Shooting;
    homing.timeCounter = 0;
  }
  MoveProjectile(homing.currentVel * deltaTime);
}

void HomingProjectile::Steer() {
  // A time of 0 means full guidance at once, and the case also avoids dividing by zero.
  const float time = reachFullGuidedTime == 0 ? 1 : engine::Clamp01(homing.timeCounter / reachFullGuidedTime);
  const Vec2 aim = fixTargetPosition ? Vec2(flight.target_point) : BodyCenter(flight.target);
  const Vec2 toAim = Direction(aim - BodyCenter(actor));
  const float turn = ShareOfStep(reachFullGuidedCurve.Evaluate(time));
  // Only directions are blended, and the result is normalised again, so turning doesn't slow the
  // shot: halfway from (1, 0) to (0, 1) is (0.5, 0.5), which becomes about (0.71, 0.71) times
  // projectileSpeed. From the first steering on, that speed replaces launchSpeed.
  const Vec2 blend = engine::LerpUnclamped(Direction(homing.currentVel), toAim, turn);
  homing.currentVel = Direction(blend) * projectileSpeed;
}
