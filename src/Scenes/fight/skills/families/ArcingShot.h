#pragma once

#include "Scenes/fight/core/Mover.h"
#include "Scenes/fight/skills/shared/Projectile.h"

// A shot that is thrown: it passes through where its target stood, and falls on to the ground if nobody is there.
// Its template extends bases/arcing_shot.
class ArcingShot : public fight_actorcomp_control_skill_shared_projectile {
 public:
  static void Describe(Class<ArcingShot>& c);

  void Initialize(fight_actor* actor) override;
  // Else it counts as touching whoever is below it.
  bool FliesOverHeads() const { return preciseCheck; }

 protected:
  // The middle of its first target; without one, the ground in the middle of the field.
  virtual Vec2 AimPoint() const;
  void ProjectileUpdate(float deltaTime) override;

  float trajectorySpeed = 16;  // along x
  Ref<fight_actorComp_physics_newton> physics_mover;
};
