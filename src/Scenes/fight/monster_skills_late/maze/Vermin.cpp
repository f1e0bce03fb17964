#include "Scenes/fight/actors/EdgeJumper.h"
#include "Scenes/fight/skills/families/Hop.h"
#include "Scenes/fight/skills/kit/Kit.h"
#include "Scenes/fight/skills/shared/Projectile.h"
#include "Scenes/fight/skills/warnings/Fight_WarnSpawnerHelper.h"

class fight_actor_animate_character_monster_maze_jumpcrab : public EdgeJumper<fight_actor_animate_character_monster> {
 public:
  FIELDS(fight_actor_animate_character_monster);

  void Initialize(const Value& value) override {
    EdgeJumper::Initialize(value);
    JumpToDirection = Position().x > PlayArea().Center().x ? -1 : 1;
  }
};
REGISTER_CLASS(fight_actor_animate_character_monster_maze_jumpcrab);

class fight_actorcomp_control_skill_monster_maze_jumpcrab_default_000 : public Hop {
 public:
  FIELDS(Hop);

 private:
  Routine Play() override {
    const auto jumpcrab = Caster<fight_actor_animate_character_monster_maze_jumpcrab>();
    if (jumpcrab) co_await Leap(*jumpcrab, jumpcrab->ObtainJumpToDirection(), 2);
  }
  Node* WarnOf(Rect ground, float seconds) override {
    return Fight_WarnSpawnerHelper::ObtainWarnAreaMaze(actor, ground, seconds, true, true);
  }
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
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_maze_scorpion_projectile);
