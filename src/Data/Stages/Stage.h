#pragma once

#include <optional>

#include "Data/DataContainer.h"
#include "Data/DataNumPairDic.h"

// One floor of a main stage. The condition of the first floor also opens the stage.
struct FloorInfo : UnlockCondition, FightStories {
  static void Describe(engine::Class<FloorInfo>& c);

  const WorldEffectList& worldEffectList() const;
  HeroList needHeroes() const;  // empty when the player chooses the party
  const data_floorstyle_element* floorStyle() const;

  std::string floorStyleCode;
  bool isBoss = false;
  int monsterLv = 0, monsterRank = 0;
  Codes needHero, countableWorldEffects;

 private:
  mutable std::optional<WorldEffectList> worldEffects;
};

// A stage of the first season. Its name counts from "000"; the player reads its code, which counts from "1".
class data_stage_element : public DataElement_Json {
 public:
  static void Describe(engine::Class<data_stage_element>& c);

  struct RewardInfo {
    DataNumPairDic<data_currency_element> Get_TotalReward(bool isFirst) const;

    CurrencyAmount main, firstTime;
  };

  int totalFloorsCount() const { return static_cast<int>(keyFloorInfos.size()); }
  const FloorInfo* Get_FloorInfo(int floor) const;
  const engine::Sprite* illust() const;
  std::string ToString_name() const;
  std::string ToString_Code() const;

  // These throw for a floor that does not exist.
  const data_currency_element* rewardCurrency() const;
  CurrencyAmount Get_reward_main_currency(int floor, float foodCurrencyMult) const;
  CurrencyAmount Get_reward_firstTime_currency(int floor) const;
  RewardInfo Get_RewardInfo(int floor, float foodCurrencyMult) const;

  std::string rewardCurrencyCode;
  int rewardPerLv = 0;
  std::vector<FloorInfo> keyFloorInfos;
};

// Names one floor; floors count from 0.
struct StageFloorPair {
  StageFloorPair() = default;
  StageFloorPair(const data_stage_element* stage, int floor) : stage(stage), floor(floor) {}
  StageFloorPair(std::string_view stageName, int floor);
  StageFloorPair(std::string_view stageName, std::string_view floor);
  explicit StageFloorPair(std::string_view floorCode);  // what ToString_info writes

  std::string ToString_info() const;  // "3-1" for the first floor of the stage 002
  bool isNullOrEmpty() const { return !stage; }
  const FloorInfo* Get_floorInfo() const { return stage ? stage->Get_FloorInfo(floor) : nullptr; }
  bool operator==(const StageFloorPair&) const = default;

  const data_stage_element* stage = nullptr;
  int floor = 0;
};

class data_stage_container : public DataContainer_Json<data_stage_element> {
 public:
  static void Describe(engine::Class<data_stage_container>& c);

  const data_currency_element* Get_RandomBonus(double random) const;
  const data_stage_element* Get_StageFromStageCode(std::string_view stageCode) const;
  static bool Get_IsFirstBossFloor(const StageFloorPair& stageFloorPair);

  engine::OrderedMap<std::string, float> bonusTable;  // rising upper bounds of a draw from 0 to 1
};
