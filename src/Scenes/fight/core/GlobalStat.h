#pragma once

#include "Scenes/fight/core/FightTypes.h"

// One of the player's bonuses from heirlooms and mining levels, which is looked up once in each fight:
//   const GlobalStat kMiningShield{"miningLv.shield"};
class GlobalStat : private FightVar<float> {
 public:
  explicit GlobalStat(std::string_view key) : FightVar<float>(key) {}

  // 0 for a player who does not have it.
  float Get() const;
};
