#include "User/Shop/Daily.h"

#include <algorithm>

#include "Data/Economy/Global.h"
#include "Data/Stages/Daily.h"
#include "Data/data.h"
#include "Engine/Describe/Describe.h"
#include "User/Economy/Currency.h"
#include "User/Economy/Stamina.h"
#include "User/SavedRanges.h"

namespace {

int BoughtOn(int dateIndex, int lastDateIndex, int lastAmount) { return lastDateIndex < dateIndex ? 0 : lastAmount; }

int Affordable(UserData& user, int gemsEach) { return gemsEach > 0 ? user.currency->gem()->number / gemsEach : 0; }

}  // namespace

void UserData::DailyPurchase::Describe(engine::Class<DailyPurchase>& c) {
  c.Field("staminaAdd_purchasedDateIndex", &DailyPurchase::staminaAdd_purchasedDateIndex).Range(0, saved::kCount);
  c.Field("staminaAdd_purchasedAmount", &DailyPurchase::staminaAdd_purchasedAmount).Range(0, saved::kCount);
  c.Field("timeSkip_purchasedDateIndex", &DailyPurchase::timeSkip_purchasedDateIndex).Range(0, saved::kCount);
  c.Field("timeSkip_purchasedAmount", &DailyPurchase::timeSkip_purchasedAmount).Range(0, saved::kCount);
}

int UserData::DailyPurchase::Get_StaminaAdd_PurchasableAmount_OnlyLimits(int dateIndex) const {
  return data::global().dailyPurchase_staminaAdd_limit -
         BoughtOn(dateIndex, staminaAdd_purchasedDateIndex, staminaAdd_purchasedAmount);
}

int UserData::DailyPurchase::Get_StaminaAdd_PurchasableAmount_Final(int dateIndex) const {
  return std::min({Get_StaminaAdd_PurchasableAmount_OnlyLimits(dateIndex),
                   Affordable(*root, data::global().dailyPurchase_staminaAdd_needGem),
                   data::global().stamina_add_maxValue - root->stamina->number_additional});
}

std::optional<RewardResult> UserData::DailyPurchase::Set_StaminaAdd_Purchase(int targetAmount, int dateIndex) {
  if (targetAmount < 0 || targetAmount > Get_StaminaAdd_PurchasableAmount_OnlyLimits(dateIndex)) return {};
  if (!root->stamina->Can_Add_Additional(targetAmount)) return {};
  if (!root->currency->Try_Use(data::global().Get_DailyPurchase_Stamina_NeedCurrency(targetAmount))) return {};

  staminaAdd_purchasedAmount =
      BoughtOn(dateIndex, staminaAdd_purchasedDateIndex, staminaAdd_purchasedAmount) + targetAmount;
  staminaAdd_purchasedDateIndex = dateIndex;
  RewardResult result;
  result.stamina = root->stamina->Add_additional(targetAmount);
  OnChanged.Invoke();
  return result;
}

int UserData::DailyPurchase::Get_TimeSkip_PurchasableAmount_OnlyLimits(int dateIndex) const {
  return data::global().dailyPurchase_timeSkip_limit -
         BoughtOn(dateIndex, timeSkip_purchasedDateIndex, timeSkip_purchasedAmount);
}

int UserData::DailyPurchase::Get_TimeSkip_PurchasableAmount_Final(int dateIndex) const {
  const auto* tickets = root->currency->timeSkip();
  return std::min({Get_TimeSkip_PurchasableAmount_OnlyLimits(dateIndex),
                   Affordable(*root, data::global().dailyPurchase_timeSkip_needGem),
                   tickets->myData->maxValue - tickets->number});
}

std::optional<RewardResult> UserData::DailyPurchase::Set_TimeSkip_Purchase(int targetAmount, int dateIndex) {
  auto* tickets = root->currency->timeSkip();
  if (targetAmount > Get_TimeSkip_PurchasableAmount_OnlyLimits(dateIndex) || !tickets->Can_Add(targetAmount)) return {};
  if (!root->currency->Try_Use(data::global().Get_DailyPurchase_TimeSkip_NeedCurrency(targetAmount))) return {};

  timeSkip_purchasedAmount = BoughtOn(dateIndex, timeSkip_purchasedDateIndex, timeSkip_purchasedAmount) + targetAmount;
  timeSkip_purchasedDateIndex = dateIndex;
  tickets->Add(targetAmount);
  RewardResult result;
  result.currency.Add(tickets->myData, targetAmount);
  OnChanged.Invoke();
  return result;
}

void UserData::DailyReward::Describe(engine::Class<DailyReward>& c) {
  c.Field("Dday", &DailyReward::Dday).Range(0, saved::kCount);
  c.Field("rewardedDateIndex", &DailyReward::rewardedDateIndex).Range(0, saved::kCount);
}

std::optional<RewardResult> UserData::DailyReward::Set_Reward(int currentDateIndex) {
  if (!Get_CanReward(currentDateIndex)) return {};
  const auto reward = data::dailyReward().GetRewardItem(Dday);
  ++Dday;
  rewardedDateIndex = currentDateIndex;
  return root->Set_Reward(reward);
}
