/*
 * Describes the epilogue's stages: the main ones, which are plain season stages, and side ones,
 * which have a row for each difficulty with its own unlock condition, stories and rewards. The
 * side container adds lookups by stage and difficulty to the lookup by full name.
 */
#pragma once

#include "Data/RewardItem.h"
#include "Data/Stages/Seasons.h"

class data_epilogueMain_element : public SeasonStage {
 public:
  // Declared anew, though there are no new fields, so that the class has a description under its
  // own type.
  static void Describe(engine::Class<data_epilogueMain_element>& c);
};

class data_epilogueMain_container : public DataContainer_Json<data_epilogueMain_element> {};

// One difficulty of a side street of the epilogue, named <stageId>.<difficulty>.
class data_epilogueSub_element : public DataElement_Json, public UnlockCondition, public FightStories {
 public:
  static void Describe(engine::Class<data_epilogueSub_element>& c);

  using RewardType = SeasonDifficulty::RewardType;
  // The names are data, too: rows spell them in rewardStatTypeCode, so renaming one here breaks
  // the rows that use it.
  enum class RewardStatType { foodSellPriceMult, etherMult, miningMult };

  const data_floorstyle_element* floorStyle() const;
  RewardStatType rewardStatType() const;  // throws for a code that names none
  RewardItem_Dynamic GetRewardItem() const;

  std::string stageId;
  int difficulty = 0;
  std::string floorStyleCode;
  int monsterLv = 0;
  double rewardGold = 0, rewardEther = 0, rewardMining = 0;
  std::string rewardStatTypeCode;
  float rewardStatAmount = 0;
};

class data_epilogueSub_container : public DataContainer_Json<data_epilogueSub_element> {
 public:
  using DataContainer_Json::Get_element;
  // Would hide the inherited lookup by name without the using line above, and it needs that lookup
  // itself.
  const data_epilogueSub_element* Get_element(std::string_view stageId, int difficulty) const;
  List Get_ElementsOfStageId(std::string_view stageId) const;
  int GetMaxDifficultyOfStageId(std::string_view stageId) const;
  List Get_StagesUnlockedAfterClear(const data_epilogueSub_element* stage) const;
  Codes GetAllStageIds() const;  // ascending
};
