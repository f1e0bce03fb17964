// Whom the clinic sends out before its bosses, as far as they are more than a row.

#include "Presentation/Skins/KervoSkinManager_Fight.h"
#include "Scenes/fight/actors/Characters.h"
#include "Scenes/fight/skills/kit/Kit.h"

// It bursts out of the ground, towards the middle of the floor.
class fight_actor_animate_character_monster_s3_spawnZombie : public fight_actor_animate_character_monster {
 public:
  static constexpr float SpawnJumpTime = 2.0f / 3;

  FIELDS(fight_actor_animate_character_monster);

  void Initialize(const Value& value) override {
    fight_actor_animate_character_monster::Initialize(value);
    const float direction = Position().x < PlayArea().Center().x ? 1 : -1;
    SetDirection(direction);
    if (auto* legs = dynamic_cast<fight_actorComp_physics_newton*>(physics.Get())) {
      legs->MoveParabolas(Position(), Ground(Position().x + direction * 2), SpawnJumpTime, false);
    }
  }
};
REGISTER_CLASS(fight_actor_animate_character_monster_s3_spawnZombie);

class fight_actor_animate_character_monster_s3_tomb : public fight_actor_animate_character_monster {
 public:
  FIELDS(fight_actor_animate_character_monster);

  void Initialize(const Value& value) override {
    fight_actor_animate_character_monster::Initialize(value);
    SetDirection(Position().x < PlayArea().Center().x ? 1 : -1);
  }

  // A stone has no feet to be held by: it turns even when it is fixed or frozen.
  void SetDirection(float next_direction) override {
    if (colliderholder && direction_x() * next_direction < 0) colliderholder->OnDirectionChanged(next_direction);
    skinManager()->SetDirection(next_direction);
  }
};
REGISTER_CLASS(fight_actor_animate_character_monster_s3_tomb);
