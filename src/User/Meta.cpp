#include "User/Meta.h"

#include "Data/Progress/Quest.h"
#include "Data/data.h"
#include "Engine/Describe/Describe.h"
#include "User/Growth/CombatPower.h"

void UserData::Meta::Describe(engine::Class<Meta>& c) {
  MEMBERS(nickname, clientVersion, contentsLv, avgCpLv, openedDoors, prices, additionalStaminaBeforeV240,
          timeSkipBeforeV240, stage000ClearedBeforeV290, stage001ClearedBeforeV290, stage002ClearedBeforeV290,
          stage003ClearedBeforeV290, stage004ClearedBeforeV290, stage005ClearedBeforeV290, stage006ClearedBeforeV290,
          stage007ClearedBeforeV290, stage008ClearedBeforeV290, stage009ClearedBeforeV290, weaponClearedBeforeV290,
          miningLvHpBeforeV330, miningLvDamageBeforeV330, heroRankBeforeV330, etherTotalAddNumberBeforeV330,
          etherTotalUseNumberBeforeV330, miningTotalAddNumberBeforeV330, miningTotalUseNumberBeforeV330,
          lastWeekIndex_WeeklyWeaponCleared_BeforeV3_12_0, lastWeekIndex_WeeklyS2Cleared_BeforeV3_12_0);
}

void UserData::Meta::Update_ContentsLv_byTask(std::string_view taskCode) {
  for (const auto* quest : data::mainQuest().list()) {
    if (quest->contentsLv > contentsLv && quest->needTask == taskCode) contentsLv = quest->contentsLv;
  }
}

void UserData::Meta::Update_ArgCpLv() {
  const float power = root->combatPower->Get_HeroAverageCombatPower();
  avgCpLv = std::max(avgCpLv, CombatPower::Get_MonsterLv_FromCombatPower(power));
}
