#include "Scenes/fight/skills/families/GuidedShot.h"

#include "Scenes/fight/skills/kit/Kit.h"

DESCRIBE(GuidedShot, fight_actorcomp_control_skill_shared_projectile, projectileWaitTime, reachFullGuidedTime,
         reachFullGuidedCurve, awakeSFX, flySFX);

void GuidedShot::Initialize(fight_actor* actor) {
  fight_actorcomp_control_skill_shared_projectile::Initialize(actor);
  guidance = {.currentVel = Direction(BodyCenter(actor) - BodyCenter(caster())) * projectileSpeed,
              .currentTarget = target_actor_first()};
  Sfx(awakeSFX);
}

void GuidedShot::ProjectileUpdate(float deltaTime) {
  if (IsGone(guidance.currentTarget)) return End();
  MoveProjectile(guidance.state == State::Waiting ? UpdateWaiting(deltaTime) : UpdateShooting(deltaTime));
}

Vec2 GuidedShot::UpdateWaiting(float deltaTime) {
  constexpr float kDriftSpeed = 0.5f;
  guidance.timeCounter += deltaTime;
  if (guidance.timeCounter >= projectileWaitTime) {
    guidance.state = State::Shooting;
    guidance.timeCounter = 0;
    Sfx(flySFX);
  }
  return Direction(BodyCenter(actor) - PlayArea().Center()) * kDriftSpeed * deltaTime;
}

Vec2 GuidedShot::UpdateShooting(float deltaTime) {
  guidance.timeCounter += deltaTime;
  const float time = reachFullGuidedTime == 0 ? 1 : engine::Clamp01(guidance.timeCounter / reachFullGuidedTime);
  const Vec2 toTarget = Direction(BodyCenter(guidance.currentTarget) - BodyCenter(actor));
  guidance.currentVel = Steer(toTarget, ShareOfStep(reachFullGuidedCurve.Evaluate(time)));
  return guidance.currentVel * deltaTime;
}

Vec2 GuidedShot::Steer(Vec2 toTarget, float strength) const {
  return Direction((1 - strength) * Direction(guidance.currentVel) + strength * toTarget) * projectileSpeed;
}
