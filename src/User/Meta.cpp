#include "User/Meta.h"

#include "Data/Progress/Quest.h"
#include "Data/data.h"
#include "Engine/Describe/Describe.h"
#include "User/Growth/CombatPower.h"

void UserData::Meta::Describe(engine::Class<Meta>& c) {
  c.Field("nickname", &Meta::nickname);
  c.Field("clientVersion", &Meta::clientVersion);
  c.Field("contentsLv", &Meta::contentsLv);
  c.Field("avgCpLv", &Meta::avgCpLv);
  c.Field("additionalStaminaBeforeV240", &Meta::additionalStaminaBeforeV240);
  c.Field("timeSkipBeforeV240", &Meta::timeSkipBeforeV240);
  c.Field("stage000ClearedBeforeV290", &Meta::stage000ClearedBeforeV290);
  c.Field("stage001ClearedBeforeV290", &Meta::stage001ClearedBeforeV290);
  c.Field("stage002ClearedBeforeV290", &Meta::stage002ClearedBeforeV290);
  c.Field("stage003ClearedBeforeV290", &Meta::stage003ClearedBeforeV290);
  c.Field("stage004ClearedBeforeV290", &Meta::stage004ClearedBeforeV290);
  c.Field("stage005ClearedBeforeV290", &Meta::stage005ClearedBeforeV290);
  c.Field("stage006ClearedBeforeV290", &Meta::stage006ClearedBeforeV290);
  c.Field("stage007ClearedBeforeV290", &Meta::stage007ClearedBeforeV290);
  c.Field("stage008ClearedBeforeV290", &Meta::stage008ClearedBeforeV290);
  c.Field("stage009ClearedBeforeV290", &Meta::stage009ClearedBeforeV290);
  c.Field("weaponClearedBeforeV290", &Meta::weaponClearedBeforeV290);
  c.Field("miningLvHpBeforeV330", &Meta::miningLvHpBeforeV330);
  c.Field("miningLvDamageBeforeV330", &Meta::miningLvDamageBeforeV330);
  c.Field("heroRankBeforeV330", &Meta::heroRankBeforeV330);
  c.Field("etherTotalAddNumberBeforeV330", &Meta::etherTotalAddNumberBeforeV330);
  c.Field("etherTotalUseNumberBeforeV330", &Meta::etherTotalUseNumberBeforeV330);
  c.Field("miningTotalAddNumberBeforeV330", &Meta::miningTotalAddNumberBeforeV330);
  c.Field("miningTotalUseNumberBeforeV330", &Meta::miningTotalUseNumberBeforeV330);
  c.Field("lastWeekIndex_WeeklyWeaponCleared_BeforeV3_12_0", &Meta::lastWeekIndex_WeeklyWeaponCleared_BeforeV3_12_0);
  c.Field("lastWeekIndex_WeeklyS2Cleared_BeforeV3_12_0", &Meta::lastWeekIndex_WeeklyS2Cleared_BeforeV3_12_0);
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
