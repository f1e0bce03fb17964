/*
 * Answers a stat from the fight's variables, looking it up by name and storing it there on the
 * first call.
 */
#include "Scenes/fight/core/GlobalStat.h"

#include "Scenes/fight/core/fight_manager.h"

float GlobalStat::Get() const {
  const FightVar<float>& key = *this;
  fight_manager_globalvar& kept = *fight_manager::ins->globalVar;
  // A stored 0 is found too, so an absent stat is not looked up again.
  if (const float* amount = kept.Find<float>(key)) return *amount;
  return kept.Edit(key) = fight_manager::ins->fightData->TryGetHeroGlobalStat(name);
}
