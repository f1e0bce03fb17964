#include "Data/data.h"
#include "Engine/Describe/Describe.h"
#include "Scenes/fight/actors/Characters.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/core/fight_manager.h"

// Miss Topper, the sugar figure. Wherever she stands, her fans come, too.
class fight_actor_animate_character_monster_epilogue_figure : public fight_actor_animate_character_monster_boss {
 public:
  FIELDS(fight_actor_animate_character_monster_boss, otakuSpawnerObjectId);

  void Initialize(const Value& value) override {
    fight_actor_animate_character_monster_boss::Initialize(value);
    if (const data_character_element* spawner = data::character().Find(otakuSpawnerObjectId)) {
      fight_manager::ins->actors->SpawnObject(spawner->prefab_character_fight(), InitializeData(this), Vec3(0));
    }
  }

 private:
  std::string otakuSpawnerObjectId = "object_epilogue_figureOtakuSpawner";
};
REGISTER_CLASS(fight_actor_animate_character_monster_epilogue_figure);

// One of her fans. The small ones stay where they fell, until she gives them new heart.
class fight_actor_animate_character_monster_epilogue_otaku : public fight_actor_animate_character_monster {
 public:
  FIELDS(fight_actor_animate_character_monster);
};
REGISTER_CLASS(fight_actor_animate_character_monster_epilogue_otaku);
