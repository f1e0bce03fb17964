#pragma once

#include <functional>
#include <string>

struct UnlockCondition;

// The little that the tables need of the layers above them, which fill it in as the program starts.
struct DataSeams {
  static DataSeams& Get();

  // UserData::CombatPower::Get_MonsterLv_FromCombatPower, for the rewards of the weekly bosses.
  std::function<int(float combatPower)> monsterLvFromCombatPower;

  // UserData::Task::WhatOpens, for the check that every lock has its words.
  std::function<std::string(const UnlockCondition& lock)> whatOpens = [](const UnlockCondition&) { return ""; };

  // A developer's build has no store to ask for prices, and shows those of the table.
  std::function<bool()> showsTablePrices = [] { return false; };

  // Scheme and host of the game's web pages, and of its news.
  std::function<std::string()> site = [] { return ""; }, noticeSite = [] { return ""; };
};
