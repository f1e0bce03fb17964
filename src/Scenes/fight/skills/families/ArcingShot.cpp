#include "Scenes/fight/skills/families/ArcingShot.h"

#include "Scenes/fight/skills/kit/Kit.h"

DESCRIBE(ArcingShot, fight_actorcomp_control_skill_shared_projectile, trajectorySpeed, physics_mover);

void ArcingShot::Initialize(fight_actor* actor) {
  fight_actorcomp_control_skill_shared_projectile::Initialize(actor);
  physics_mover->Initialize();
  LobAtSpeed(AimPoint(), trajectorySpeed);
}

Vec2 ArcingShot::AimPoint() const {
  const fight_actor* target = target_actor_first();
  return target ? HurtCenter(target) : Vec2(Ground(PlayArea().Center().x));
}

void ArcingShot::ProjectileUpdate(float deltaTime) { MoveProjectile(physics_mover->ManualUpdate(deltaTime, false)); }
