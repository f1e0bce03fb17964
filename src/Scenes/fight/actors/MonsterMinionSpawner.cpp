/*
 * Spawns monsters for its actor on a timer. Initialize looks up the rows to choose from and sends
 * in the first minions; after that each playing update drops the dead, checks for room and
 * advances the timer. SpawnMinion does the work for both.
 */
#include "Scenes/fight/actors/MonsterMinionSpawner.h"

#include "Data/data.h"
#include "Engine/Describe/Describe.h"
#include "Scenes/fight/actors/fight_actor_animate.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/core/Shapes.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Utilities/Collections/Extensions.h"

using TermSpawner = fight_actorcomp_optional_monsterMinionSpawner;

DESCRIBE(fight_actorcomp_optional_monsterMinionSpawner, fight_actorcomp_optional, spawnMode, minionCharacterID,
         minionCharacterIDs, spawnAt, spawnPos, spawnAtPivot, spawnAtPivots, targetLayer, blockSpawnIfLayerOverflows,
         spawnTerm, maxSpawnCount, preSpawnCount);

const data_character_element_monster* TermSpawner::MonsterRow(std::string_view id) {
  return dynamic_cast<const data_character_element_monster*>(data::character().Find(id));
}

void TermSpawner::Initialize(fight_actor* actor) {
  fight_actorcomp_optional::Initialize(actor);
  spawnedMinions.clear();
  spawnTermCount = 0;
  minionDatasToSpawn.clear();
  if (spawnMode == SpawnMode::Single) {
    minionDatasToSpawn.push_back(MonsterRow(minionCharacterID));
  } else {
    // An id that is no monster's leaves a null entry. Drawing it spawns nothing, yet the term
    // starts over.
    for (const std::string& id : minionCharacterIDs) minionDatasToSpawn.push_back(MonsterRow(id));
  }
  // These ignore both the layer check and maxSpawnCount, but count towards the maximum afterwards.
  for (int i = 0; i < preSpawnCount; ++i) SpawnMinion();
}

// The timer stands still while there is no room: with a term of 5, blocked after 3, it has 2 left
// once a place is free. The dead must be cleared first, or they would keep their places.
void TermSpawner::Update_Playing() {
  if (minionDatasToSpawn.empty()) return;
  ClearDeadMinions();
  if (blockSpawnIfLayerOverflows && fight_manager::ins->actors->MonsterLayerOverflows(targetLayer)) return;
  if (maxSpawnCount >= 1 && GetSpawnedMinionCount() >= maxSpawnCount) return;
  spawnTermCount += fight_manager::ins->fight_deltaTime();
  if (spawnTermCount < spawnTerm) return;
  SpawnMinion();
  spawnTermCount = 0;
}

void TermSpawner::SpawnMinion() {
  const data_character_element_monster* row = GetMinionDataToSpawn();
  if (!row) return;
  spawnedMinions.emplace_back(
      fight_manager::ins->actors->SpawnMonster(row->prefab_character_fight(), actor, GetSpawnAt(), targetLayer));
  if (onSpawnMinion) onSpawnMinion();
}

const data_character_element_monster* TermSpawner::GetMinionDataToSpawn() const {
  if (minionDatasToSpawn.empty()) return nullptr;
  return minionDatasToSpawn.size() == 1 ? minionDatasToSpawn[0] : Extensions_IList::SelectRandom(minionDatasToSpawn);
}

// Self_Center is what remains after the other cases: the centre of the actor's move collision,
// with z set to 0.
Vec3 TermSpawner::GetSpawnAt() const {
  const fight_manager& fight = *fight_manager::ins;
  if (spawnAt == SpawnAt::FixedPosition) return spawnPos;
  if (spawnAt == SpawnAt::Pivot) return fight.GetPlayAreaPosOfPivot(spawnAtPivot);
  if (spawnAt == SpawnAt::RandomPivot)
    return fight.GetPlayAreaPosOfPivot(Extensions_IList::SelectRandom(spawnAtPivots));
  return {Vec2(actor->colliderholder->moveCollision()->Center()), 0};
}

void TermSpawner::ClearDeadMinions() {
  std::erase_if(spawnedMinions, [](const auto& minion) { return !fight_actor::IsAlive(minion.Get()); });
}
