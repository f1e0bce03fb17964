/*
 * Answers how far a season's stages are cleared and pays for newly cleared difficulties. One set
 * of templates serves four seasons; kSeason supplies the task counter that holds each stage's
 * progress under the stage's name. Set_Clear reads that counter, gathers the prizes above it,
 * raises it and only then pays and notifies.
 */
#include "User/Stages/Seasons.h"

#include <algorithm>

#include "Engine/Core/Log.h"
#include "Engine/Describe/Describe.h"

namespace {

template <class Difficulty>
void AddCurrency(RewardItem_Dynamic& reward, const Difficulty& difficulty) {
  if (const auto* currency = difficulty.rewardCurrency()) reward.currencyList.Add(currency, difficulty.rewardAmount);
}

void AddPrize(RewardItem_Dynamic& reward, const data_s4Challenge_element::DifficultyInfo& difficulty) {
  AddCurrency(reward, difficulty);
}

// Whatever is not a currency is looked up as a collection. A prize whose row is not found adds
// nothing.
void AddPrize(RewardItem_Dynamic& reward, const SeasonDifficulty& difficulty) {
  if (difficulty.rewardType() == SeasonDifficulty::RewardType::currency) return AddCurrency(reward, difficulty);
  if (const auto* collection = difficulty.rewardCollection())
    reward.collectionList.Add(collection, difficulty.rewardAmount);
}

}  // namespace

namespace user_element {

template <class Row>
bool SeasonStage<Row>::Get_isUnlocked() const {
  return this->root->task->Get_isCleared(this->myData->unlockTask, this->myData->unlockProgress);
}

template <class Row>
int SeasonStage<Row>::Get_ClearedDifficulty() const {
  return this->root->task->Get_element(kSeason<Row>.counter, this->myData->name)->progressInt();
}

template <class Row>
bool SeasonStage<Row>::Get_isAllCleared() const {
  return Get_isCleared(this->myData->maxDifficulty());
}

template <class Row>
std::optional<RewardResult> SeasonStage<Row>::Set_Clear(int difficulty) {
  const int cleared = Get_ClearedDifficulty();
  if (cleared >= difficulty) return {};

  const Row* stage = this->myData;
  RewardItem_Dynamic reward;
  // The increment sits in the condition, so the body sees the difficulty after it: with 2 cleared
  // and 4 won, it pays 3 and then 4.
  for (int won = cleared; won++ < difficulty;) {
    if (const auto* info = stage->difficultyInfos.Find(won)) {
      AddPrize(reward, *info);
    } else {
      engine::LogError("보상을 줄 난이도 데이터가 없습니다 (", stage->name, ",", difficulty, ")");
    }
  }

  // Adding the difference brings the counter to exactly the difficulty won: 2 cleared and 4 won
  // adds 2. A difficulty without prize data is logged but still counted.
  this->root->task->Add_Progress(kSeason<Row>.counter, stage->name, difficulty - cleared);
  // Has to follow the line above, because the check reads the counters of all stages.
  if constexpr (std::is_same_v<Row, data_s4_element>) this->root->s4->Try_Set_Task_AllStageDifficultyCleared();
  auto result = this->root->Set_Reward(reward);
  this->OnChanged.Invoke();
  return result;
}

template <class Row>
bool Season<Row>::Get_IsAllStageDifficultyCleared() {
  return std::ranges::all_of(this->All(), &SeasonStage<Row>::Get_isAllCleared);
}

// The template bodies are visible only in this file, so the rows used elsewhere must be
// instantiated here; a season left out would fail to link.
template class SeasonStage<data_s3_element>;
template class SeasonStage<data_s4_element>;
template class SeasonStage<data_s4Challenge_element>;
template class SeasonStage<data_epilogueMain_element>;
template class Season<data_s3_element>;
template class Season<data_s4_element>;
template class Season<data_s4Challenge_element>;
template class Season<data_epilogueMain_element>;

}  // namespace user_element

void UserData::S3::Describe(engine::Class<S3>& c) { MEMBERS(dic); }

void UserData::S4::Describe(engine::Class<S4>& c) { MEMBERS(dic); }

void UserData::S4Challenge::Describe(engine::Class<S4Challenge>& c) { MEMBERS(dic); }

void UserData::EpilogueMain::Describe(engine::Class<EpilogueMain>& c) { MEMBERS(dic); }

void UserData::S4::Try_Set_Task_AllStageDifficultyCleared() {
  if (Get_IsAllStageDifficultyCleared()) root->task->Set_Once(Task::Type::s4Status, "_allCleared");
}
