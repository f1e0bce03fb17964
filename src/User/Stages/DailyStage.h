#pragma once

#include "User/Part.h"

// The daily stage: the best level of a day pays ether, each improvement the difference. Once a day the record can be
// bought back to zero, so that the same level pays again.
class UserData::DailyStage : public Child {
 public:
  enum class ResetState { enabled, notRewardedYet, used };

  static void Describe(engine::Class<DailyStage>& c);

  // `targetDateIndex` is the day on which the fight began.
  std::optional<RewardResult> Set_Reward(float targetLvPercentage, int targetDateIndex);
  double Get_clearedReward(int currentDateIndex) const;
  float Get_ClearedLvPercentage(int currentDateIndex) const;
  // The level that the pot showed: the record counts those that were passed. 0: none was.
  static int Get_ShownLv(float lvPercentage);
  // How far the latest visit came, today or before. 0: nobody has been there, or the pot was filled again.
  int Get_LastShownLv() const;
  ResetState Get_ResetState(int currentDateIndex) const;
  void Reset_ClearedInfo(int currentDateIndex);

  int clearedDateIndex = 0;
  float clearedLvPecentage = 0;
  double clearedReward = 0;
  int resetedDateIndex = 0;
  Refresher OnChanged;
};
