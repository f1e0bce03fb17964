#pragma once

#include <optional>
#include <unordered_map>

#include "Data/RewardItem.h"

// The daily fight against one monster whose level climbs with the damage dealt. It pays the ether that hero ranks
// cost, so their prices stand here, too.
class data_dailyStage {
 public:
  static void Describe(engine::Class<data_dailyStage>& c);

  struct RankUpgradeInfo {
    static void Describe(engine::Class<RankUpgradeInfo>& c);

    double price = 0;
  };

  struct LvInfo {
    int lv = 0;
    double reward = 0;
    float targetHP = 0;  // all the damage that it takes to reach the level
  };

  const LvInfo& Get_LvInfo(int lv) const;
  double Get_RewardAmount(int lv, bool hasEtherPackage, float mult) const;
  WorldEffectList Get_WorldEffects(int dateIndex) const;
  const std::string& Get_unlockTask() const;
  int Get_unlockProgress() const;

  std::vector<Codes> worldEffectTable;                       // a row a day, in turn
  engine::OrderedMap<int, RankUpgradeInfo> rankUpgradeInfo;  // by the rank that is reached

 private:
  mutable std::unordered_map<int, LvInfo> lvInfoCache;
};

// The calendar of gems, which repeats.
class data_dailyReward {
 public:
  static void Describe(engine::Class<data_dailyReward>& c);

  int GetRewardingDateIndex(int Dday) const;
  RewardItem_Dynamic GetRewardItem(int Dday) const;

  std::vector<int> gemReward;
};

// The bosses of season 1 come back, in an order and with troubles that follow from the day.
class data_dailyBossS1 {
 public:
  static void Describe(engine::Class<data_dailyBossS1>& c);

  struct StageInfoDataElement {
    static void Describe(engine::Class<StageInfoDataElement>& c);

    std::string floorStyle;
    Codes worldEffects;  // one is drawn
  };

  struct StageInfo {
    const engine::Sprite* Get_StageCard() const;

    std::string bossName, floorStyle, worldEffectCode;
  };

  static int Get_maxStageLevel();
  static int Get_tryReward_boxAmount();
  static int Get_tryReward_collectionAmount() { return 30; }
  static int Get_clearReward_boxAmount();
  static int Get_clearReward_gemAmount();
  static int Get_clearReward_heroAmount();
  static int Get_clearReward_townAmount();
  static int Get_clearReward_collectionAmount(int monsterLv);
  static float Get_stat_perStageLv() { return 0.05f; }
  static int Get_MonsterLv_byStageLv(int stageLv) { return stageLv * 10 + 190; }

  std::vector<StageInfo> Get_StageInfoList(int currentDateIndex) const;
  std::optional<StageInfo> Get_StageInfo(int stageLv, int currentDateIndex) const;

  engine::OrderedMap<std::string, StageInfoDataElement> stageInfoElementDic;  // by boss
};
