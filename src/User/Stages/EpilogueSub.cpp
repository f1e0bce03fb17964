#include "User/Stages/EpilogueSub.h"

#include <algorithm>

#include "Data/Language/Language.h"
#include "Data/data.h"
#include "Engine/Describe/Describe.h"
#include "User/Progress/Task.h"
#include "Utilities/Text/Format.h"

namespace user_element {

void EpilogueSub::Describe(engine::Class<EpilogueSub>& c) { MEMBERS(confirmed); }

void EpilogueSub::Set_Confirmed() {
  if (confirmed) return;
  confirmed = true;
  OnChanged.Invoke();
}

bool EpilogueSub::Get_isUnlocked() const {
  return root->task->Get_isCleared(myData->unlockTask, myData->unlockProgress);
}

bool EpilogueSub::Get_IsCleared() const {
  return root->epilogueSub->Get_ClearedDifficulty(myData->stageId) >= myData->difficulty;
}

std::optional<RewardResult> EpilogueSub::Set_Clear() {
  if (Get_IsCleared()) return {};
  const int rise = myData->difficulty - root->epilogueSub->Get_ClearedDifficulty(myData->stageId);
  root->task->Add_Progress(UserData::Task::Type::epilogueSubStatus, myData->stageId, rise);
  auto result = root->Set_Reward(myData->GetRewardItem());
  if (result) {
    using enum data_epilogueSub_element::RewardStatType;
    const auto type = myData->rewardStatType();
    const char* code = type == foodSellPriceMult ? "foodPrice" : type == etherMult ? "etherMult" : "miningMult";
    result->effects.push_back(Format(data::language().Get_element("globalStat", code), myData->rewardStatAmount));
  }
  OnChanged.Invoke();
  return result;
}

}  // namespace user_element

void UserData::EpilogueSub::Describe(engine::Class<EpilogueSub>& c) { MEMBERS(dic); }

int UserData::EpilogueSub::Get_ClearedDifficulty(std::string_view stageId) const {
  return root->task->Get_element(Task::Type::epilogueSubStatus, stageId)->progressInt();
}

bool UserData::EpilogueSub::Get_Is_AllDifficulty_Cleared(std::string_view stageId) const {
  const int highest = data::epilogueSub().GetMaxDifficultyOfStageId(stageId);
  return highest > 0 && Get_ClearedDifficulty(stageId) >= highest;
}

bool UserData::EpilogueSub::Get_Is_AllStageDifficulty_Cleared() {
  return std::ranges::all_of(All(), &Element::Get_IsCleared);
}

float UserData::EpilogueSub::Get_RewardStatAmountTotal(data_epilogueSub_element::RewardStatType statType) {
  float total = 0;
  for (const Element* side : All()) {
    if (side->Get_IsCleared() && side->myData->rewardStatType() == statType) total += side->myData->rewardStatAmount;
  }
  return total;
}
