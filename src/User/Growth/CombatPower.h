#pragma once

#include <span>

#include "Engine/Core/Math.h"
#include "User/Growth/GlobalStat.h"

// One number for the strength of heroes and of monsters, so that a floor can show beforehand what it asks.
class UserData::CombatPower : public Child {
 public:
  static float Get_HeroCombatPower_Raw(int rank, int goldLv_damage, int goldLv_hp, float skinStat,
                                       const GlobalStat::StatDictionary& statDic, float collectionCombatPowerMult);
  float Get_HeroCombatPower(const data_character_element_hero* hero) const;
  // Of all heroes who have joined.
  float Get_HeroAverageCombatPower() const;
  // Nulls in a party are passed over; 0 for nobody.
  float Get_HeroAverageCombatPower(std::span<const data_character_element_hero* const> heroes) const;

  static float Get_MonsterCombatPower_Raw(int lv);
  // A template, so that the player data need not know the fight.
  template <class FightData>
  static float Get_MonsterCombatPower_FromFightData(const FightData& fightData) {
    return Get_MonsterCombatPower_Raw(fightData.monsterLv);
  }
  // The level whose monsters come nearest to that power.
  static int Get_MonsterLv_FromCombatPower(float combatPower);
  // An `lvMax` of -1: no upper bound is known yet.
  static int Get_MonsterLv_FromCombatPower_BinarySearch(int levelCap, float targetCP, int lvMin, int lvMax);

  static engine::Color Get_MonsterCombatPower_RelativeColor(float heroCombatPower, float monsterCombatPower);
  static engine::Color Get_RelativeColor(float combatPower_relativeRate);
  // The player sees ten times the value.
  static std::string Get_CombatPower_ToString(float combatPower);
};
