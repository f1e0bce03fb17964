#include "Scenes/fight/skills/families/PiercingShot.h"

#include "Scenes/fight/skills/kit/Kit.h"

void PiercingShot::Describe(Class<PiercingShot>& c) { c.Base<fight_actorcomp_control_skill_shared_projectile>(); }

void PiercingShot::Initialize(fight_actor* actor) {
  fight_actorcomp_control_skill_shared_projectile::Initialize(actor);
  pierced = {};
}

bool PiercingShot::CollisionCheck() {
  if (IsOnTheGround()) {
    OnCollideActor(nullptr);
    End();
  } else if (auto* touched = FirstTouched()) {
    OnCollideActor(touched);
  }
  return !IsActiveAndEnabled();
}

fight_actor_animate* PiercingShot::FirstTouched() const {
  if (!shouldPenetrate() && !IsGone(flight.target)) return Touches(flight.target) ? flight.target.Get() : nullptr;
  for (auto* other : GetPotentialColliders()) {
    if (!IsGone(other) && !pierced.collidedActors.Contains(other) && Touches(other)) return other;
  }
  return nullptr;
}

void PiercingShot::OnCollideActor(fight_actor_animate* collidedActor) {
  if (IsGone(collidedActor)) collidedActor = nullptr;
  if (collidedActor) {
    pierced.collidedActors(collidedActor);
    if (collidedActor == flight.target) {
      pierced.reachedTarget = true;
      const Vec2 force = BrimvaleEnginePhysics::CalculateForce(collidedActor, caster()->Position(), physicsForce());
      Hit(collidedActor, {.effect = playHitPublicFX, .force = force});
    }
    if (shouldPenetrate() && !penetrateMaxCountReached()) {
      Hit(collidedActor, {.damage = RawDamage() * penetrateDamageRate(), .effect = playHitPublicFX, .leech = false});
      ++pierced.penetrateCount;
    }
  }
  OnAfterCollideActor(collidedActor);
  if (!IsSpent()) return;
  Burst(collidedActor);
  End();
}

bool PiercingShot::IsSpent() const {
  return pierced.reachedTarget && (!shouldPenetrate() || penetrateMaxCountReached());
}
