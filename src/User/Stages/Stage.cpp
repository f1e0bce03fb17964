/*
 * Tracks the best floor won in each main stage and turns wins, searches and automatic runs into
 * currency. floor_cleared is the shared state: it decides the next floor, what one run yields and
 * whether a floor may be searched. A won floor goes through Set_StageReward, the one method here
 * that raises it. Searches and automatic runs only read it, count as "explore" progress and draw
 * one bonus for each run.
 */
#include "User/Stages/Stage.h"

#include <algorithm>

#include "Data/data.h"
#include "Engine/Core/Log.h"
#include "Engine/Describe/Describe.h"
#include "User/Economy/Currency.h"
#include "User/Growth/GlobalStat.h"
#include "User/Progress/Quests.h"
#include "User/RandomStreams.h"
#include "User/SavedRanges.h"

namespace {

float FoodCurrencyMult(UserData& user) {
  return user.globalStat->Get_total(UserData::GlobalStat::StatType::foodCurrencyMult);
}

}  // namespace

namespace user_element {

void Stage::Describe(engine::Class<Stage>& c) {
  MEMBERS(confirmed);
  c.Field("floor_cleared", &Stage::floor_cleared).Range(0, saved::kLevel);
}

int Stage::Get_latestFloor() const {
  // Floors count from 0. In a stage of 10, none won gives 0, best floor 3 gives 4, and best floor
  // 9 gives 9 again instead of a floor that does not exist.
  return floor_cleared ? std::min(*floor_cleared + 1, myData->totalFloorsCount() - 1) : 0;
}

std::optional<CurrencyAmount> Stage::Get_rewardPerRun() const {
  if (!floor_cleared) return {};
  const int bestFloor = std::min(*floor_cleared, myData->totalFloorsCount() - 1);  // the stage may have been shortened
  return myData->Get_reward_main_currency(bestFloor, FoodCurrencyMult(*root));
}

// The first floor's condition stands for the whole stage; a stage without floors stays locked.
bool Stage::Get_isUnlocked() const {
  const FloorInfo* first = myData->Get_FloorInfo(0);
  return first && root->task->Get_isCleared(first->unlockTask, first->unlockProgress);
}

void Stage::Set_Confirmed() {
  if (confirmed) return;
  confirmed = true;
  OnChanged.Invoke();
}

bool Stage::Get_HasQuestTarget() const {
  return root->mainQuest->Get_IsAnyQuestWaitingFor(UserData::Task::Type::stage, [this](std::string_view floorCode) {
    return StageFloorPair(floorCode).stage == myData;
  });
}

}  // namespace user_element

void UserData::Stage::Describe(engine::Class<Stage>& c) { MEMBERS(dic, searchUseAddStamina); }

bool UserData::Stage::Get_stageFloor_isDone(StageFloorPair stageFloor) {
  // An empty optional compares less than any number, so a stage never won is not done at any
  // floor. An empty target counts as done.
  return stageFloor.isNullOrEmpty() || Get_element(stageFloor.stage)->floor_cleared >= stageFloor.floor;
}

bool UserData::Stage::Get_stageFloor_AllDone() {
  return std::ranges::all_of(
      All(), [](const Element* stage) { return stage->floor_cleared >= stage->myData->totalFloorsCount() - 1; });
}

bool UserData::Stage::HasNew() { return std::ranges::any_of(All(), &Element::isNew); }

bool UserData::Stage::HasAnyQuestTarget() const {
  return root->mainQuest->Get_IsAnyQuestWaitingFor(Task::Type::stage, [](std::string_view) { return true; });
}

// Takes one number from the player's bonus stream for each run, whether or not it yields a bonus.
void UserData::Stage::DrawBonuses(int runs, DataNumPairDic<data_currency_element>& reward) {
  for (int i = 0; i < runs; ++i) {
    if (const auto* bonus = data::stage().Get_RandomBonus(root->random->stage_reward_bonus.NextDouble()))
      reward.Add(bonus, 1);
  }
}

RewardResult UserData::Stage::Set_StageReward(StageFloorPair stageFloor) {
  RewardResult result;
  if (!stageFloor.Get_floorInfo()) {
    engine::LogError("No floor ", stageFloor.ToString_info(), " to reward");
    return result;
  }

  Element* stage = Get_element(stageFloor.stage);
  // A replay pays the yield of the best floor, not of the floor just played. The comparison holds
  // only when floor_cleared has a value, so Get_rewardPerRun is sure to return something.
  if (stage->floor_cleared >= stageFloor.floor) {
    result.currency.Add(*stage->Get_rewardPerRun());
  } else {
    stage->floor_cleared = stageFloor.floor;
    stage->OnChanged.Invoke();
    result.currency = stageFloor.stage->Get_RewardInfo(stageFloor.floor, FoodCurrencyMult(*root)).Get_TotalReward(true);
  }
  DrawBonuses(1, result.currency);
  // Counts every win, replays included.
  root->task->Add_Progress(Task::Type::stage, stageFloor.ToString_info(), 1);
  root->currency->Add_dic(result.currency);
  return result;
}

int UserData::Stage::Get_canSearchCount(StageFloorPair stageFloor) {
  if (stageFloor.isNullOrEmpty()) return 0;
  const auto yield = Get_element(stageFloor.stage)->Get_rewardPerRun();
  if (!yield || yield->second < 1) return 0;

  const auto [ingredient, perSearch] = *yield;
  const int room = ingredient->maxValue - root->currency->Get_element(ingredient)->number;
  // Rounds up, so that the last search may overshoot the cap: with room for 10 and 4 a search, 9 /
  // 4 + 1 gives 3. The check above keeps perSearch from being zero.
  return room > 0 ? (room - 1) / perSearch + 1 : 0;
}

// Only a preview: it changes nothing and leaves out the random bonuses, which
// Set_StageSearchReward draws on top. A floor that is done implies a best floor, so the yield
// below exists.
std::optional<RewardItem_Dynamic> UserData::Stage::Get_StageSearchReward(StageFloorPair stageFloor, int clearCount) {
  if (stageFloor.isNullOrEmpty() || clearCount < 0 || !Get_stageFloor_isDone(stageFloor)) return {};
  RewardItem_Dynamic reward;
  reward.currencyList.Add(*Get_element(stageFloor.stage)->Get_rewardPerRun());
  reward.currencyList = reward.currencyList * clearCount;
  return reward;
}

std::optional<RewardResult> UserData::Stage::Set_StageSearchReward(StageFloorPair stageFloor, int clearCount) {
  auto reward = Get_StageSearchReward(stageFloor, clearCount);
  if (!reward) return {};
  root->task->Add_Progress(Task::Type::custom, "explore", clearCount);
  DrawBonuses(clearCount, reward->currencyList);
  return root->Set_Reward(*reward);
}

RewardResult UserData::Stage::Set_StageReward_Dic(const DataNumPairDic<data_stage_element>& stageDic) {
  RewardResult result;
  int runs = 0;
  for (const auto& [row, count] : stageDic) {
    const auto yield = Get_element(row)->Get_rewardPerRun();
    // Stages never won and negative counts are passed over, and add neither progress nor bonus
    // runs.
    if (!yield || count < 0) continue;
    // Multiplied in 64 bits and then clamped, since a large count could overflow an int.
    result.currency.Add(yield->first, ClampedAmount(int64_t{yield->second} * count));
    root->task->Add_Progress(Task::Type::custom, "explore", count);
    runs += count;
  }
  DrawBonuses(runs, result.currency);
  root->currency->Add_dic(result.currency);
  return result;
}
