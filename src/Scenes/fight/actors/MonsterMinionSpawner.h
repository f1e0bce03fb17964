#pragma once

#include <functional>
#include <string>
#include <vector>

#include "Scenes/fight/actors/fight_actorcomp_optional.h"
#include "Scenes/fight/core/FightTypes.h"
#include "Utilities/Math/KervoPivot.h"

class data_character_element_monster;

// Sends in a minion at each term, for as long as the fight plays and there is room. It needs no skill.
class fight_actorcomp_optional_monsterMinionSpawner : public fight_actorcomp_optional {
 public:
  enum class SpawnMode { Single, Random };
  enum class SpawnAt { Self_Center, FixedPosition, Pivot, RandomPivot };

  static void Describe(Class<fight_actorcomp_optional_monsterMinionSpawner>& c);
  // None for an id that is no monster's.
  static const data_character_element_monster* MonsterRow(std::string_view id);

  void Initialize(fight_actor* actor) override;
  void OnDisabled() override { onSpawnMinion = nullptr; }
  void Update_Playing() override;

  int GetSpawnedMinionCount() const { return static_cast<int>(spawnedMinions.size()); }
  // Until this use ends.
  void SetOnSpawnMinion(std::function<void()> action) { onSpawnMinion = std::move(action); }
  virtual void SpawnMinion();
  const data_character_element_monster* GetMinionDataToSpawn() const;
  Vec3 GetSpawnAt() const;
  void ClearDeadMinions();

  int maxSpawnCount = -1;  // alive at once; below 1 there is no limit
  std::vector<Use<fight_actor_animate>> spawnedMinions;

 private:
  SpawnMode spawnMode = SpawnMode::Single;
  std::string minionCharacterID;
  std::vector<std::string> minionCharacterIDs;
  SpawnAt spawnAt = SpawnAt::Self_Center;
  Vec3 spawnPos{};
  KervoPivot spawnAtPivot = KervoPivot::Center;
  std::vector<KervoPivot> spawnAtPivots;
  MonsterLayer targetLayer = MonsterLayer::Minion_Small;
  bool blockSpawnIfLayerOverflows = false;
  float spawnTerm = 0;
  int preSpawnCount = 0;

  float spawnTermCount = 0;
  std::function<void()> onSpawnMinion;
  std::vector<const data_character_element_monster*> minionDatasToSpawn;
};
