#pragma once

#include <string_view>

#include "Scenes/fight/actors/fight_actor.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/core/Variables.h"
#include "Scenes/fight/core/fight_manager.h"

// The fight's only stage object of a kind, spawned from that row when it is first asked for. Its Initialize stores it
// under the key; none if it doesn't.
template <class Object>
Object* OncePerFight(const FightVar<Use<Object>>& key, std::string_view row) {
  fight_manager& fight = *fight_manager::ins;
  if (!fight.globalVar->ContainsKey(key)) {
    fight.actors->SpawnObject(row, fight_actor::InitializeData(), fight.GetPlayAreaPosOfPivot(KervoPivot::Bottom));
  }
  return fight.globalVar->Get(key).Get();
}
