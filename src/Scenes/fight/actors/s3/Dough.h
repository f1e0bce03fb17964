#pragma once

#include <string>

#include "Scenes/fight/actors/EdgeJumper.h"
#include "Scenes/fight/core/FightTypes.h"

// Whoever works with dough is one of these, too: what dies by its hand doesn't fall in two.
class DoughHandler {
 protected:
  virtual ~DoughHandler() = default;
};

// Leaps from wall to wall; the larger ones fall in two. Of the kitchen's belt and of the baker.
class fight_actor_animate_character_monster_s3_dough : public EdgeJumper<fight_actor_animate_character_monster> {
 public:
  struct DoughInitData : InitializeData {
    DoughInitData(fight_actor* spawner, int jumpDirection) : InitializeData(spawner), jumpDirection(jumpDirection) {}

    int jumpDirection;
  };

  static void Describe(Class<fight_actor_animate_character_monster_s3_dough>& c);

  void Initialize(const Value& value) override;
  void OnActorDying(fight_actor* death_instigator) override;

 private:
  void SpawnMinionOnDead();

  bool spawnMinionOnDead = false;
  std::string minionIdToSpawnOnDead;
  int minionSpawnCount = 2;
  MonsterLayer minionSpawnLayer = MonsterLayer::Stage;
};
