/*
 * Moves, animates and questions any actor it is handed, without keeping anything between calls.
 * Walking and drifting are done one frame at a time, so a caller repeats them for as long as they
 * should last, and their answer tells when to stop. Both the run to the edge and the drift pass
 * their goal through ReachableX, so they do not aim at a place where the mover would not let the
 * body stand. Most helpers for optional parts do nothing without them, while the questions about
 * skills and status expect those components to be there.
 */
#include "Scenes/fight/control/Conduct.h"

#include <algorithm>
#include <cmath>

#include "Presentation/Animation/KervoAnimationHelper.h"
#include "Scenes/fight/actors/Characters.h"
#include "Scenes/fight/control/fight_actorcomp_control.h"
#include "Scenes/fight/core/Cacher.h"
#include "Scenes/fight/core/Mover.h"
#include "Scenes/fight/core/Shapes.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/core/healthbar/fight_healthbar.h"
#include "Scenes/fight/skills/fight_actorcomp_skill.h"
#include "Scenes/fight/skills/fight_skill.h"
#include "Scenes/fight/skills/warnings/RedGround.h"

namespace conduct {
namespace {

// Distances along x in one call of SpreadOut: the most it moves, and the least that counts as
// moving.
constexpr float kMostDriftInAFrame = 0.02f, kLeastDriftInAFrame = 1e-4f;

fight_healthbar* HealthbarOf(fight_actor& actor) {
  const auto* animate = dynamic_cast<fight_actor_animate*>(&actor);
  return animate ? animate->healthbar.Get() : nullptr;
}

}  // namespace

float DistanceBetween(const fight_actor& actor, const fight_actor& other) {
  return std::abs(other.Position().x - actor.Position().x);
}

float DirectionTo(const fight_actor& actor, float x) { return x - actor.Position().x >= 0 ? 1 : -1; }

float ReachableX(const fight_actor& actor, float x) { return actor.physics ? actor.physics->SnappedX(x) : x; }

float GetRunAnimSpeed(const fight_actor& actor) {
  const auto* runner = dynamic_cast<const fight_actor_animate*>(&actor);
  if (!runner || runner->baseRunAnimMeter() == 0) return 1;
  // With a stride of 2 and a speed of 3 the animation runs at 1.5. An entangled actor is reckoned
  // by its base speed instead of its current one. A result of 0 would freeze the run, so 1 takes
  // its place below.
  const float speed =
      (runner->isEntangled ? runner->moveSpeedBase() : runner->moveSpeed()) / runner->baseRunAnimMeter();
  if (speed != 0) return speed;
  LogWarning("RunAnim Speed Cannot be zero!!!");
  return 1;
}

void Walk(fight_actor& actor, float direction) {
  actor.SetDirection(direction);
  // `direction` is a factor of the speed as well, so it has to be 1 or -1.
  if (actor.physics) actor.physics->SetVelocityX(direction * actor.moveSpeed(), false);
}

bool WalkToEdge(fight_actor& actor, float direction) {
  constexpr float kThere = 0.01f;
  const Rect area = fight_manager::ins->play_area_rect();
  // Its mover stops it where its body touches the edge.
  const float edge = ReachableX(actor, direction > 0 ? area.XMax() : area.x);
  // Rounding may keep it from ever standing exactly on the edge, so 4.995 counts as arrived at 5.
  // Neither animation nor speed is set then; what follows is up to the caller.
  if (std::abs(edge - actor.Position().x) <= kThere) return false;
  actor.animation_helper()->SetAnimation("Run_Fight", {.loop = true, .speed = GetRunAnimSpeed(actor)});
  Walk(actor, direction);
  return true;
}

void SetAnimationSpeed(fight_actor& actor, float speed) {
  if (KervoAnimationHelper* animation = actor.animation_helper()) animation->setTimeScale(speed);
}

float StopAnimation(fight_actor& actor) {
  // Read before it is set to 0, so that the caller can give it back to SetAnimationSpeed later.
  const float speed = actor.animation_helper() ? actor.animation_helper()->getTimeScale() : 1;
  SetAnimationSpeed(actor, 0);
  return speed;
}

float OverlapTolerance(const fight_actor& actor) {
  const CollisionInfo* body = actor.colliderholder ? actor.colliderholder->moveCollision() : nullptr;
  // A body 1 wide may stand 0.7 deep, one 0.6 wide still 0.5 instead of 0.42; without a body it is
  // 0.5, too.
  return std::max(body ? 0.7f * body->Width() : 0, 0.5f);
}

bool SpreadOut(fight_actor& actor, float overlap_tolerance) {
  if (actor.FixedType) return false;
  if (actor.physics && (actor.physics->FixX || actor.physics->moveSelfBlocked())) return false;
  const auto* overlaps = fight_manager::ins->cacher->GetOverlapCollisionCache(actor.GetTeam());
  // The sign of `overlap` is the way out. A team without a cache counts as not overlapping.
  const auto [overlap, opposed] = overlaps ? overlaps->Of(&actor) : fight_manager_util_cacher::Overlap();
  if (std::abs(overlap) < overlap_tolerance) return false;

  // Between two it goes towards the balance, and only half the way, since its neighbours give way, too. Past it, it
  // would be pushed back, and tremble for good.
  const float toBalance = (std::abs(overlap) - std::abs(opposed)) / 2;
  // Overlap 0.9 against 0.5 leaves 0.2 to the balance, so the cap of 0.02 holds; in a frame of
  // 1/60 s the drift is 0.015. Against 0.88 it leaves 0.01, and at most 0.005 is gone.
  const float most = std::min(kMostDriftInAFrame, toBalance / 2);
  const Vec3 at = actor.Position();
  const float drift = std::clamp(overlap * fight_manager::ins->fight_deltaTime(), -most, most);
  const float x = ReachableX(actor, at.x + drift);
  // Measured after snapping, as the mover may allow less than was asked for.
  if (std::abs(x - at.x) < kLeastDriftInAFrame) return false;
  // Only heroes are held back by red ground; others drift on into it.
  const bool minds = actor.GetTeam() == fight_actor::Team::Hero;
  if (minds && RedGround::IsAhead(actor, x - at.x)) return false;
  // Sets the place directly instead of a velocity, so the actor neither turns nor keeps moving
  // afterwards.
  actor.GetNode().SetWorldPosition({x, at.y, at.z});
  return true;
}

void ShowHealthbar(fight_actor& actor) {
  if (auto* healthbar = HealthbarOf(actor)) healthbar->ShowHealthbar();
}

void HideHealthbar(fight_actor& actor) {
  if (auto* healthbar = HealthbarOf(actor)) healthbar->HideHealthbar();
}

void CancelSkill(fight_actor& actor, bool fromExternal) {
  if (actor.skill && actor.skill->isSkillAnimationPlaying()) actor.skill->CancelSkill(fromExternal);
}

fight_actor_animate* CurrentTarget(const fight_actor& actor) {
  const fight_skill* current = actor.skill->currentTimelineSkill();
  // The targets are those of the cast's snapshot. No current skill, no snapshot or no target all
  // give null.
  const fight_skill::snapshot* taken = current ? current->GetLastTakenSnapshot() : nullptr;
  const Actors targets = taken ? taken->runtime.targetInfo.targets() : Actors();
  return targets.empty() ? nullptr : targets.front();
}

bool IsAtLeisure(const fight_actor& actor) {
  if (actor.control->Is(status::Idle_Fight)) return true;
  const fight_skill* current = actor.skill->currentTimelineSkill();
  // A default attack counts only while the status is CastSkill as well.
  return actor.control->Is(status::CastSkill) && current && current->isDefaultAttack();
}

bool IsBoss(const fight_actor& actor) {
  const auto* monster = dynamic_cast<const fight_actor_animate_character_monster*>(&actor);
  return monster && monster->monsterType() == MonsterType::Boss;
}

bool RemainOrVanish(fight_actor& actor, bool mayRemain) {
  KervoAnimationHelper* animation = actor.animation_helper();
  if (mayRemain && animation && animation->IsAnimationExists(status::Dead.name)) {
    animation->SetAnimation(status::Dead.name, {.loop = true});
    return true;
  }
  // First, since the pool may hand the copy out again as soon as it is back.
  if (animation) animation->ClearAllTracks();
  actor.GetNode().SetActive(false);
  // An actor that should have remained but lacks the animation is put away all the same, and false
  // tells the caller so.
  return !mayRemain;
}

}  // namespace conduct
