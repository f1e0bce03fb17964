#include "Engine/Describe/Describe.h"
#include "Scenes/fight/actors/Characters.h"

// The first stage's boss, who waits with its face to the party.
class fight_actor_animate_character_monster_000_boss : public fight_actor_animate_character_monster_boss {
 public:
  FIELDS(fight_actor_animate_character_monster_boss);

  void Initialize(const Value& value) override {
    fight_actor_animate_character_monster_boss::Initialize(value);
    SetDirection(-1);
  }
};
REGISTER_CLASS(fight_actor_animate_character_monster_000_boss);
