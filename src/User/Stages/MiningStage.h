#pragma once

#include "User/Part.h"

// The mine: floors that pay shards. A win or a search costs one fuel or, a few times a day, time-skip tickets; a lost
// fight costs nothing.
class UserData::MiningStage : public Child {
 public:
  static void Describe(engine::Class<MiningStage>& c);

  int Get_latestFloor() const;
  int Get_RefillCount(int currentDateIndex) const { return refill_dateIndex < currentDateIndex ? 0 : refill_count; }
  bool Get_Refill_isLimited(int currentDateIndex) const;
  bool Get_SearchUnlocked() const { return clearedFloor >= 0; }
  std::optional<int> Get_Search_RewardFloor() const { return Get_SearchUnlocked() ? clearedFloor : std::nullopt; }

  bool Try_UseFuelOrTimeSkip(bool useFuel, int currentDateIndex);
  std::optional<RewardResult> Set_FightSuccess(int targetFloor, bool useFuel, int currentDateIndex);
  std::optional<RewardResult> Set_SearchSuccess(bool useFuel, int currentDateIndex);

  std::optional<int> fuel;
  std::optional<int> clearedFloor;
  std::optional<float> fuelChargedRate;
  int refill_dateIndex = 0, refill_count = 0;
  Refresher OnChanged;

 private:
  RewardResult Reward(int floor, bool isSearch);
};
