#pragma once

#include <memory>
#include <string_view>

#include "Data/Characters/Character.h"
#include "Scenes/fight/actors/MonsterMinionSpawner.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/core/fight_manager.h"

// What a monster that bounces about leaves where it fell: smaller ones that set off to the left and the right in turn.
// Each gets a Record of that monster and its side. None for an id that is no monster's.
template <class Record>
void SpawnPieces(fight_actor_animate& fallen, std::string_view monsterId, int count, MonsterLayer layer) {
  constexpr float kApart = 0.2f;
  const auto* row = fight_actorcomp_optional_monsterMinionSpawner::MonsterRow(monsterId);
  for (int i = 0; row && i < count; ++i) {
    const int side = i % 2 == 0 ? -1 : 1;
    fight_manager::ins->actors->SpawnMonster(row->prefab_character_fight(), &fallen,
                                             fallen.Position() + Vec3(kApart * side, 0, 0), layer,
                                             std::make_shared<Record>(&fallen, side), false);
  }
}
