#pragma once

#include "Scenes/fight/skills/shared/Projectile.h"

// A shot that hangs in the air for a moment, then sets off away from its caster and turns towards its target, harder
// and harder. Without a target it vanishes.
class GuidedShot : public fight_actorcomp_control_skill_shared_projectile {
 public:
  static void Describe(Class<GuidedShot>& c);

  void Initialize(fight_actor* actor) override;

 protected:
  enum class State { Waiting, Shooting };
  struct Guidance {
    State state = State::Waiting;
    float timeCounter = 0;
    Vec2 currentVel{};
    Use<fight_actor_animate> currentTarget;
  };

  void ProjectileUpdate(float deltaTime) override;
  // Both answer the frame's move.
  virtual Vec2 UpdateWaiting(float deltaTime);
  Vec2 UpdateShooting(float deltaTime);
  // The next velocity. `toTarget` has length 1, and `strength` is read from the curve.
  virtual Vec2 Steer(Vec2 toTarget, float strength) const;

  float projectileWaitTime = 0.5f;
  float reachFullGuidedTime = 1;
  engine::Curve reachFullGuidedCurve;
  const engine::SoundClip *awakeSFX = nullptr, *flySFX = nullptr;

  Guidance guidance;
};
