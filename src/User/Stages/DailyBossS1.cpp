#include "User/Stages/DailyBossS1.h"

#include "Data/Stages/Daily.h"
#include "Engine/Describe/Describe.h"
#include "User/Progress/Task.h"
#include "User/Progress/UnlockInfo.h"
#include "User/SavedRanges.h"

namespace {

using Table = data_dailyBossS1;

void AddBoxes(RewardItem_Dynamic& reward, int amount) {
  if (amount > 0) reward.collectionBoxList.Add("s1", amount);
}

void AddCurrency(RewardItem_Dynamic& reward, std::string_view code, int amount) {
  if (amount > 0) reward.AddCurrency(code, amount);
}

}  // namespace

void UserData::DailyBossS1::Describe(engine::Class<DailyBossS1>& c) {
  c.Field("triedDateIndex", &DailyBossS1::triedDateIndex).Range(0, saved::kCount);
}

int UserData::DailyBossS1::Get_CurrentStageLv() const {
  return root->task->Get_element(Task::Type::dailyBossS1, "lv")->progressInt();
}

bool UserData::DailyBossS1::Get_IsUnlocked() const { return root->unlockInfo->Get_IsUnlocked("dailyBossS1"); }

bool UserData::DailyBossS1::Get_IsOver() const { return Get_CurrentStageLv() > Table::Get_maxStageLevel(); }

float UserData::DailyBossS1::Get_StatAmount_Current() const {
  return Table::Get_stat_perStageLv() * static_cast<float>(Get_CurrentStageLv());
}

RewardItem_Dynamic UserData::DailyBossS1::Get_TryRewardItem(int stageLv, RewardItem_Dynamic reward) {
  AddBoxes(reward, Table::Get_tryReward_boxAmount());
  AddCurrency(reward, "normal_collection", Table::Get_tryReward_collectionAmount());
  return reward;
}

RewardItem_Dynamic UserData::DailyBossS1::Get_ClearRewardItem(int stageLv, RewardItem_Dynamic reward) {
  AddBoxes(reward, Table::Get_clearReward_boxAmount());
  AddCurrency(reward, "normal_collection",
              Table::Get_clearReward_collectionAmount(Table::Get_MonsterLv_byStageLv(stageLv)));
  AddCurrency(reward, "normal_gem", Table::Get_clearReward_gemAmount());
  AddCurrency(reward, "skin_hero", Table::Get_clearReward_heroAmount());
  AddCurrency(reward, "skin_town", Table::Get_clearReward_townAmount());
  return reward;
}

std::optional<RewardResult> UserData::DailyBossS1::Set_Defeat(int targetLv, int currentDateIndex) {
  if (!Get_TryRewardEnabled(currentDateIndex)) return {};
  triedDateIndex = currentDateIndex;
  auto result = root->Set_Reward(Get_TryRewardItem(targetLv));
  OnChanged.Invoke();
  return result;
}

std::optional<RewardResult> UserData::DailyBossS1::Set_Clear(int targetLv, int currentDateIndex) {
  if (targetLv != Get_CurrentStageLv() || Get_IsOver()) return {};

  RewardItem_Dynamic reward = Get_ClearRewardItem(targetLv);
  if (Get_TryRewardEnabled(currentDateIndex)) {
    reward = Get_TryRewardItem(targetLv, std::move(reward));
    triedDateIndex = currentDateIndex;
  }
  root->task->Add_Progress(Task::Type::dailyBossS1, "lv", 1);
  root->task->Add_Progress(Task::Type::dailyBossS1, std::to_string(targetLv + 1), 1);
  auto result = root->Set_Reward(reward);
  OnChanged.Invoke();
  return result;
}
