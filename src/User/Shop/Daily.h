#pragma once

#include "User/Part.h"

// The stamina and time-skip tickets that gems buy cheaply, so many a day. A count starts again with the first purchase
// of a later day; nothing runs at midnight.
class UserData::DailyPurchase : public Child {
 public:
  static void Describe(engine::Class<DailyPurchase>& c);

  // "Final" also minds the gems held and the room that is left.
  int Get_StaminaAdd_PurchasableAmount_OnlyLimits(int dateIndex) const;
  int Get_StaminaAdd_PurchasableAmount_Final(int dateIndex) const;
  std::optional<RewardResult> Set_StaminaAdd_Purchase(int targetAmount, int dateIndex);

  int Get_TimeSkip_PurchasableAmount_OnlyLimits(int dateIndex) const;
  int Get_TimeSkip_PurchasableAmount_Final(int dateIndex) const;
  std::optional<RewardResult> Set_TimeSkip_Purchase(int targetAmount, int dateIndex);

  int staminaAdd_purchasedDateIndex = 0, staminaAdd_purchasedAmount = 0;
  int timeSkip_purchasedDateIndex = 0, timeSkip_purchasedAmount = 0;
  Refresher OnChanged;
};

// The login calendar: one claim a day. A missed day is not made up, and does not move the calendar.
class UserData::DailyReward : public Child {
 public:
  static void Describe(engine::Class<DailyReward>& c);

  bool Get_CanReward(int currentDateIndex) const { return rewardedDateIndex < currentDateIndex; }
  std::optional<RewardResult> Set_Reward(int currentDateIndex);

  int Dday = 0;  // claims so far
  int rewardedDateIndex = 0;
};
