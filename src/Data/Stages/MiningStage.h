/*
 * Declares floors that are worked out from a number instead of being read from rows. Floor, reward
 * and style calls are static and need no object. Get_RandomWorldEffects is a member, so it can
 * read the instance's randomWorldEffectTable; it and Get_RandomFloorStyleIndex take the caller's
 * seed as their input.
 */
#pragma once

#include <cstdint>
#include <optional>

#include "Data/DataElement.h"

// The salt mine, whose floors follow from a formula.
class data_miningStage {
 public:
  static void Describe(engine::Class<data_miningStage>& c);

  struct FloorInfo : FightStories {
    double Get_RewardAmount(bool hasMiningPackage, float mult) const;
    std::string Get_RewardAmountText(bool hasMiningPackage, float mult) const;
    WorldEffectList Get_worldEffectList() const;

    double rewardAmount = 0;
    int monsterLv = 0;
    std::optional<int> floorStyle;  // none: drawn for each fight
    Codes worldEffectsCode;         // likewise
    int meter = 0;
  };

  static FloorInfo Get_FloorInfo(int floor);
  static BigCurrencyAmount Get_RewardCurrency(int targetFloor, std::optional<int> clearedFloor, bool hasMiningPackage,
                                              float mult);
  WorldEffectList Get_RandomWorldEffects(int64_t seed) const;
  static int Get_RandomFloorStyleIndex(int64_t seed);

  std::vector<Codes> randomWorldEffectTable;
};
