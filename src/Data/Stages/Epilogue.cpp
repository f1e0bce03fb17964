/*
 * Answers questions about the epilogue's side stages: their rewards, their difficulties, and what
 * a clear opens. Each row is one difficulty of a stage, so questions about a whole stage go
 * through all rows and compare stageId. Rows are handed out as pointers into the container.
 */
#include "Data/Stages/Epilogue.h"

#include <set>
#include <stdexcept>

#include "Data/Loading/Keys.h"
#include "Data/Lookups.h"

using namespace data::lookups;

// The main stages add no key of their own to those of SeasonStage.
DERIVED_KEYS(data_epilogueMain_element, SeasonStage)
ROW_KEYS(data_epilogueSub_element, stageId, difficulty, floorStyleCode, unlockTask, unlockProgress, monsterLv,
         rewardGold, rewardEther, rewardMining, rewardStatTypeCode, rewardStatAmount, storyCodes_beforeFight,
         storyCodes_afterFight)

const data_floorstyle_element* data_epilogueSub_element::floorStyle() const { return FloorStyle(floorStyleCode); }

data_epilogueSub_element::RewardStatType data_epilogueSub_element::rewardStatType() const {
  // The text is parsed at each call and not while loading, so a misspelt code shows up only when
  // the reward is asked for.
  if (const auto type = engine::ParseEnum<RewardStatType>(rewardStatTypeCode)) return *type;
  throw std::invalid_argument("No reward stat is called " + rewardStatTypeCode);
}

RewardItem_Dynamic data_epilogueSub_element::GetRewardItem() const {
  return RewardItem_Dynamic()
      .AddBigCurrency("normal_gold", rewardGold)
      .AddBigCurrency("normal_ether", rewardEther)
      .AddBigCurrency("normal_mining", rewardMining);
}

const data_epilogueSub_element* data_epilogueSub_container::Get_element(std::string_view stageId,
                                                                        int difficulty) const {
  // Builds the row's name and hands it to the lookup by name: stage "a" at difficulty 3 is found
  // as "a.3".
  return Get_element(engine::Concat(stageId, ".", difficulty));
}

data_epilogueSub_container::List data_epilogueSub_container::Get_ElementsOfStageId(std::string_view stageId) const {
  return Where(list(), [&](const Row* row) { return row->stageId == stageId; });
}

int data_epilogueSub_container::GetMaxDifficultyOfStageId(std::string_view stageId) const {
  // Zero doubles as the sign for nothing found, so real difficulties must start at 1. An unknown
  // stage is logged and returns 0; it does not throw.
  int highest = 0;
  for (const Row* row : list()) {
    if (row->stageId == stageId) highest = std::max(highest, row->difficulty);
  }
  if (highest == 0) engine::LogError("Max Difficulty for epilogueSub with stageId ", stageId, " not found!");
  return highest;
}

data_epilogueSub_container::List data_epilogueSub_container::Get_StagesUnlockedAfterClear(
    const data_epilogueSub_element* stage) const {
  const std::string task = "epilogueSubStatus." + stage->stageId;
  // The progress must match exactly: clearing difficulty 2 returns the rows that ask for 2, not
  // those that ask for 1 or 3. The stage must not be null.
  return Where(list(),
               [&](const Row* row) { return row->unlockTask == task && row->unlockProgress == stage->difficulty; });
}

Codes data_epilogueSub_container::GetAllStageIds() const {
  // The set drops the repeats that come from several difficulties and sorts as text, so "a10"
  // comes before "a2".
  std::set<std::string> ids;
  for (const Row* row : list()) ids.insert(row->stageId);
  return {ids.begin(), ids.end()};
}
