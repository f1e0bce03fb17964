#pragma once

#include "User/Part.h"

// The daily boss: every win raises its level (the task counter "dailyBossS1.lv") and the player's income. The first
// fight of a day, won or lost, also pays the reward for trying.
class UserData::DailyBossS1 : public Child {
 public:
  static void Describe(engine::Class<DailyBossS1>& c);

  int Get_CurrentStageLv() const;
  bool Get_IsUnlocked() const;
  // The highest level is won: nobody comes hungry any more. The day's basket is still there, without a fight.
  bool Get_IsOver() const;
  bool Get_TryRewardEnabled(int currentDateIndex) const { return triedDateIndex < currentDateIndex; }
  float Get_StatAmount_Current() const;

  // Both add to the reward they are given.
  static RewardItem_Dynamic Get_TryRewardItem(int stageLv, RewardItem_Dynamic reward = {});
  static RewardItem_Dynamic Get_ClearRewardItem(int stageLv, RewardItem_Dynamic reward = {});

  std::optional<RewardResult> Set_Defeat(int targetLv, int currentDateIndex);
  std::optional<RewardResult> Set_Clear(int targetLv, int currentDateIndex);

  int triedDateIndex = 0;
  Refresher OnChanged;
};
