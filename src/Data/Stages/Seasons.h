#pragma once

#include "Data/DataContainer.h"
#include "Engine/Core/OrderedMap.h"

// From season 3 on a stage is one fight at the difficulties 1 to n, each with a reward for its first clear.
struct SeasonDifficulty {
  static void Describe(engine::Class<SeasonDifficulty>& c);

  enum class RewardType { currency, collection };

  RewardType rewardType() const;  // throws for a code that names none
  const data_currency_element* rewardCurrency() const;
  const data_collection_element* rewardCollection() const;

  int difficulty = 0, monsterLv = 0;
  std::string rewardTypeCode, rewardCode;
  int rewardAmount = 0;
};

class data_s3_element : public DataElement_Json, public UnlockCondition, public FightStories {
 public:
  static void Describe(engine::Class<data_s3_element>& c);

  struct DifficultyInfo : SeasonDifficulty {
    static void Describe(engine::Class<DifficultyInfo>& c);

    WorldEffectList worldEffects() const;
    const data_floorstyle_element* floorStyle() const;

    std::string floorStyleCode;
    Codes worldEffectCodes;
  };

  int maxDifficulty() const { return static_cast<int>(difficultyInfos.size()); }

  engine::OrderedMap<int, DifficultyInfo> difficultyInfos;
};

// A stage whose difficulties share one floor style.
class SeasonStage : public DataElement_Json, public UnlockCondition, public FightStories {
 public:
  static void Describe(engine::Class<SeasonStage>& c);

  using DifficultyInfo = SeasonDifficulty;

  int maxDifficulty() const { return static_cast<int>(difficultyInfos.size()); }
  const data_floorstyle_element* floorStyle() const;

  std::string floorStyleCode;
  engine::OrderedMap<int, DifficultyInfo> difficultyInfos;
};

class data_s4_element : public SeasonStage {
 public:
  static void Describe(engine::Class<data_s4_element>& c);
};

// A stage of season 4 whose monsters grow with the party.
class data_s4Challenge_element : public DataElement_Json, public UnlockCondition {
 public:
  static void Describe(engine::Class<data_s4Challenge_element>& c);

  struct DifficultyInfo {
    static void Describe(engine::Class<DifficultyInfo>& c);

    const data_currency_element* rewardCurrency() const;

    int difficulty = 0;
    std::string rewardCode;
    int rewardAmount = 0;
    float monsterCombatPowerAddRate = 0;  // how far they stand above the party
  };

  int maxDifficulty() const { return static_cast<int>(difficultyInfos.size()); }
  const data_floorstyle_element* floorStyle() const;

  std::string floorStyleCode;
  engine::OrderedMap<int, DifficultyInfo> difficultyInfos;
};

class data_s3_container : public DataContainer_Json<data_s3_element> {};
class data_s4_container : public DataContainer_Json<data_s4_element> {};
class data_s4Challenge_container : public DataContainer_Json<data_s4Challenge_element> {};
