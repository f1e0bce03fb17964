#include "Scenes/fight/actors/maze/Monsters.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/skills/kit/Kit.h"
#include "Scenes/fight/skills/shared/Projectile.h"
#include "Scenes/fight/skills/warnings/Fight_WarnSpawnerHelper.h"

// Only the leap and its warning: the landing is the skill's next action.
class fight_actorcomp_control_skill_monster_maze_jumpcrab_default_000 : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, warnArea, moveDistance, moveTime);

 private:
  Routine Play() override {
    const auto jumpcrab = Caster<fight_actor_animate_character_monster_maze_jumpcrab>();
    if (!jumpcrab) co_return;
    const float direction = jumpcrab->ObtainJumpToDirection(), area = Stat(warnArea);
    jumpcrab->SetDirection(direction);
    const Vec3 landing = Ground(fight_manager::ins->ClampWorldXToPlayArea(X(caster()) + direction * moveDistance));
    auto* legs = dynamic_cast<fight_actorComp_physics_newton*>(jumpcrab->physics.Get());
    if (legs && !jumpcrab->isEntangled) legs->MoveParabolas(jumpcrab->Position(), landing, moveTime, false);
    Fight_WarnSpawnerHelper::ObtainWarnAreaMaze(caster(), {landing.x - area / 2, landing.y, area, 1}, 2, true, true);
  }

  SkillStatField warnArea;
  float moveDistance = 4, moveTime = 1.75f;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_maze_jumpcrab_default_000);

// Flies level, with its point a little lowered.
class fight_actorcomp_control_skill_monster_maze_scorpion_projectile
    : public fight_actorcomp_control_skill_shared_projectile {
 public:
  FIELDS(fight_actorcomp_control_skill_shared_projectile);

  void Initialize(fight_actor* actor) override {
    fight_actorcomp_control_skill_shared_projectile::Initialize(actor);
    GetNode().SetLocalAngle(-5 * actor->direction_x());
  }

  void OnDisabled() override {
    fight_actorcomp_control_skill_shared_projectile::OnDisabled();
    GetNode().SetLocalAngle(0);
  }

 private:
  void ProjectileUpdate(float deltaTime) override {
    MoveProjectile({projectileSpeed * deltaTime * actor->direction_x(), 0});
  }
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_maze_scorpion_projectile);
