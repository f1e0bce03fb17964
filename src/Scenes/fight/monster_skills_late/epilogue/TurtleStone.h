#pragma once

#include "Scenes/fight/skills/shared/Projectile.h"

// Flies in an arc to the spot of the ground that its thrower has told it.
class TurtleStone : public fight_actorcomp_control_skill_shared_projectile {
 public:
  static void Describe(Class<TurtleStone>& c);

  void Initialize(fight_actor* actor) override;

 protected:
  virtual void Land(float x) {}

  void ProjectileUpdate(float deltaTime) override { MoveProjectile(Fly(false)); }
  void OnCollidePoint(Vec3 collidedPoint) final;

  SkillStatField fallTimeField;
};

void ThrowStone(fight_actorcomp_control_skill& thrower, const Template* prefab, Vec3 from, float x);
