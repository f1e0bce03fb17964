#include "User/Stages/MiningStage.h"

#include <algorithm>

#include "Data/Economy/Global.h"
#include "Data/Stages/MiningStage.h"
#include "Data/data.h"
#include "Engine/Describe/Describe.h"
#include "User/Economy/BigCurrency.h"
#include "User/Economy/Currency.h"
#include "User/Growth/GlobalStat.h"
#include "User/Progress/Task.h"
#include "User/RandomStreams.h"
#include "User/SavedRanges.h"
#include "User/Shop/Ads.h"
#include "User/Stages/Stage.h"

void UserData::MiningStage::Describe(engine::Class<MiningStage>& c) {
  c.Field("fuel", &MiningStage::fuel).Range(0, saved::kCount);
  c.Field("clearedFloor", &MiningStage::clearedFloor).Range(0, saved::kLevel);
  c.Field("fuelChargedRate", &MiningStage::fuelChargedRate).Range(0, 1);
  c.Field("refill_dateIndex", &MiningStage::refill_dateIndex).Range(0, saved::kCount);
  c.Field("refill_count", &MiningStage::refill_count).Range(0, saved::kCount);
}

int UserData::MiningStage::Get_latestFloor() const {
  return clearedFloor ? std::min(*clearedFloor + 1, data::global().miningStage_maxFloor) : 0;
}

bool UserData::MiningStage::Get_Refill_isLimited(int currentDateIndex) const {
  return Get_RefillCount(currentDateIndex) >= data::global().miningStage_fuel_refill_dailyLimit;
}

bool UserData::MiningStage::Try_UseFuelOrTimeSkip(bool useFuel, int currentDateIndex) {
  if (useFuel) {
    if (fuel.value_or(0) <= 0) return false;
    --*fuel;
    return true;
  }

  const CurrencyAmount price = data::global().Get_MiningStage_Refill_NeedCurrency();
  if (Get_Refill_isLimited(currentDateIndex) || !root->currency->Try_Use(price)) return false;
  root->task->Add_Progress(Task::Type::custom, "specialTicketUsed", price.second);
  refill_count = Get_RefillCount(currentDateIndex) + 1;
  refill_dateIndex = currentDateIndex;
  return true;
}

std::optional<RewardResult> UserData::MiningStage::Set_FightSuccess(int targetFloor, bool useFuel,
                                                                    int currentDateIndex) {
  if (targetFloor < 0 || targetFloor > data::global().miningStage_maxFloor) return {};
  if (!Try_UseFuelOrTimeSkip(useFuel, currentDateIndex)) return {};
  if (clearedFloor < targetFloor) clearedFloor = targetFloor;
  return Reward(targetFloor, false);
}

std::optional<RewardResult> UserData::MiningStage::Set_SearchSuccess(bool useFuel, int currentDateIndex) {
  if (!Get_SearchUnlocked() || !Try_UseFuelOrTimeSkip(useFuel, currentDateIndex)) return {};
  return Reward(*clearedFloor, true);
}

RewardResult UserData::MiningStage::Reward(int floor, bool isSearch) {
  // The look and the troubles of the next fight follow from these two.
  root->random->mining_floorStyle.SetNext();
  root->random->mining_worldEffect.SetNext();

  RewardResult result;
  const float mult = root->globalStat->Get_total(GlobalStat::StatType::miningMult_exceptMiningPackage);
  result.bigCurrency.Add(data_miningStage::Get_RewardCurrency(floor, clearedFloor, root->ads->stat_mining, mult));
  root->stage->DrawBonuses(1, result.currency);

  root->task->Add_Progress(Task::Type::miningStage, "success", 1);
  if (isSearch) root->task->Add_Progress(Task::Type::miningStage, "search", 1);
  root->currency->Add_dic(result.currency);
  root->bigCurrency->Add_dic(result.bigCurrency);
  OnChanged.Invoke();
  return result;
}
