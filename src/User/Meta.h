#pragma once

#include "User/Part.h"

// Who played last and how far they have come, and the records of older versions, which travel along unchanged.
class UserData::Meta : public Child {
 public:
  static void Describe(engine::Class<Meta>& c);

  void Update_ContentsLv_byTask(std::string_view taskCode);
  void Update_ArgCpLv();

  std::optional<std::string> nickname;
  std::optional<std::string> clientVersion;
  int contentsLv = 0;  // never falls
  int avgCpLv = 0;     // the highest monster level that the heroes' average has matched
  std::optional<std::vector<std::string>> openedDoors;  // of UnlockInfo; none in a save from before they were noted
  int prices = 0;  // those that the player's holdings follow: OlderSaves.cpp counts them

  int additionalStaminaBeforeV240 = 0, timeSkipBeforeV240 = 0;
  int stage000ClearedBeforeV290 = 0, stage001ClearedBeforeV290 = 0, stage002ClearedBeforeV290 = 0;
  int stage003ClearedBeforeV290 = 0, stage004ClearedBeforeV290 = 0, stage005ClearedBeforeV290 = 0;
  int stage006ClearedBeforeV290 = 0, stage007ClearedBeforeV290 = 0, stage008ClearedBeforeV290 = 0;
  int stage009ClearedBeforeV290 = 0, weaponClearedBeforeV290 = 0;
  int miningLvHpBeforeV330 = 0, miningLvDamageBeforeV330 = 0;
  engine::OrderedMap<std::string, int> heroRankBeforeV330;
  int etherTotalAddNumberBeforeV330 = 0, etherTotalUseNumberBeforeV330 = 0;
  int miningTotalAddNumberBeforeV330 = 0, miningTotalUseNumberBeforeV330 = 0;
  int lastWeekIndex_WeeklyWeaponCleared_BeforeV3_12_0 = 0, lastWeekIndex_WeeklyS2Cleared_BeforeV3_12_0 = 0;
};
