#include "User/Stages/DailyStage.h"

#include <algorithm>
#include <cmath>

#include "Data/Economy/Global.h"
#include "Data/Stages/Daily.h"
#include "Data/data.h"
#include "Engine/Describe/Describe.h"
#include "User/Economy/BigCurrency.h"
#include "User/Economy/Currency.h"
#include "User/Growth/GlobalStat.h"
#include "User/Progress/Task.h"
#include "User/SavedRanges.h"
#include "User/Shop/Ads.h"

void UserData::DailyStage::Describe(engine::Class<DailyStage>& c) {
  c.Field("clearedDateIndex", &DailyStage::clearedDateIndex).Range(0, saved::kCount);
  c.Field("clearedLvPecentage", &DailyStage::clearedLvPecentage).Range(0, saved::kLevel);
  c.Field("clearedReward", &DailyStage::clearedReward).Range(0, saved::kAmount);
  c.Field("resetedDateIndex", &DailyStage::resetedDateIndex).Range(0, saved::kCount);
}

std::optional<RewardResult> UserData::DailyStage::Set_Reward(float targetLvPercentage, int targetDateIndex) {
  if (targetDateIndex < clearedDateIndex || !(targetLvPercentage <= saved::kLevel)) return {};
  if (targetDateIndex > clearedDateIndex) {
    clearedDateIndex = targetDateIndex;
    clearedLvPecentage = 0;
    clearedReward = 0;
    root->task->Add_Progress(Task::Type::dailyStage, "totalRewardedDates", 1);
  }
  clearedLvPecentage = std::max(clearedLvPecentage, targetLvPercentage);

  const int level = static_cast<int>(std::max(targetLvPercentage, 0.0f));
  const float mult = root->globalStat->Get_total(GlobalStat::StatType::etherMult_exceptEtherPackage);
  const double amount = data::dailyStage().Get_RewardAmount(level, root->ads->stat_rank, mult);
  if (amount <= clearedReward) return {};

  RewardResult result;
  result.bigCurrency.Add(data::bigcurrency().Get_element("normal_ether"), amount - clearedReward);
  clearedReward = amount;
  root->bigCurrency->Add_dic(result.bigCurrency);
  root->task->Add_Progress(Task::Type::dailyStage, "done", 1);
  OnChanged.Invoke();
  return result;
}

double UserData::DailyStage::Get_clearedReward(int currentDateIndex) const {
  return currentDateIndex == clearedDateIndex ? clearedReward : 0;
}

float UserData::DailyStage::Get_ClearedLvPercentage(int currentDateIndex) const {
  return currentDateIndex == clearedDateIndex ? clearedLvPecentage : 0;
}

int UserData::DailyStage::Get_ShownLv(float lvPercentage) {
  return lvPercentage > 0 ? std::min(static_cast<int>(lvPercentage) + 1, data::global().dailyStage_maxLv) : 0;
}

int UserData::DailyStage::Get_LastShownLv() const {
  return std::max(Get_ShownLv(clearedLvPecentage), clearedReward > 0 ? 1 : 0);
}

UserData::DailyStage::ResetState UserData::DailyStage::Get_ResetState(int currentDateIndex) const {
  if (resetedDateIndex >= currentDateIndex) return ResetState::used;
  return Get_clearedReward(currentDateIndex) > 0 ? ResetState::enabled : ResetState::notRewardedYet;
}

void UserData::DailyStage::Reset_ClearedInfo(int currentDateIndex) {
  if (Get_ResetState(currentDateIndex) != ResetState::enabled) return;
  const CurrencyAmount price = data::global().Get_DailyStage_Reset_NeedCurrency();
  if (!root->currency->Try_Use(price)) return;

  root->task->Add_Progress(Task::Type::custom, "specialTicketUsed", price.second);
  resetedDateIndex = currentDateIndex;
  clearedLvPecentage = 0;
  clearedReward = 0;
  OnChanged.Invoke();
}
