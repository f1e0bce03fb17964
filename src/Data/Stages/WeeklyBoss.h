#pragma once

#include "Data/Maze/RoomTypes.h"
#include "Data/RewardItem.h"

// What the rooms of the weekly cellar hold, and what they pay. Its layouts are data::weeklyBossS2Layout.
class data_weeklyBossS2 {
 public:
  static void Describe(engine::Class<data_weeklyBossS2>& c);

  struct RoomTypeInfo {
    static void Describe(engine::Class<RoomTypeInfo>& c);

    struct FloorStyleInfo {
      static void Describe(engine::Class<FloorStyleInfo>& c);

      std::string floorStyleCode, bossCode;
    };

    std::vector<FloorStyleInfo> floorStyleInfos;
    int worldEffectCount_coutable = 0, worldEffectCount_maze = 0;
  };

  struct WorldEffectInfo {
    static void Describe(engine::Class<WorldEffectInfo>& c);

    Codes countable, maze;
  };

  static float Get_MaxMonster_CombatPower(float cp);
  static RewardItem_FromJson Get_RewardJson(float combatPowerStart);  // of a whole week, for show
  static int Get_BossReward_BoxAmount_Old(int index);
  static int Get_CrossReward_BoxAmount_Old();
  static int Get_Reward_CollectionAmount_Old(float monsterLv);
  static const engine::Sprite* Get_MonsterSprite(std::string_view bossCode);

  engine::OrderedMap<WeeklyRoomType, RoomTypeInfo> roomTypeInfoDic;
  WorldEffectInfo worldEffectInfos;
};

// One boss of season 3 a week, in turn.
class data_weeklyBossS3V2 {
 public:
  static void Describe(engine::Class<data_weeklyBossS3V2>& c);

  struct StageInfo {
    static void Describe(engine::Class<StageInfo>& c);

    const engine::Sprite* Get_Icon() const;

    std::string floorStyleCode, iconCode;
  };

  struct RewardInfo {
    static void Describe(engine::Class<RewardInfo>& c);

    int monsterLv = 0;  // from this level on
    int rewardAmount = 0;
  };

  const StageInfo* Get_StageInfo(int currentWeeklyIndex) const;
  int Get_RewardBoxAmount(int monsterLv) const;
  RewardItem_Dynamic Get_ClearRewardItem(int monsterLv) const;

  std::vector<StageInfo> stageInfoList;
  std::vector<RewardInfo> rewardInfoList;  // by rising level
};

// The six weapon bosses, shuffled into the floors of a week.
class data_weeklyBossWeapon {
 public:
  static void Describe(engine::Class<data_weeklyBossWeapon>& c);
  static constexpr int kFloors = 6;

  struct StageInfoElement {
    static void Describe(engine::Class<StageInfoElement>& c);

    std::string floorStyle;
    Codes worldEffectCodes;  // one is drawn
  };

  static float Get_MaxMonster_CombatPower(float cp);
  // Powers rise evenly from the base on the first floor to the maximum on the last.
  static int Get_FloorMonsterLv(float baseMonsterCp, int floorIndex);
  static int Get_Reward_BoxAmount_V1(int floorIndex);
  static int Get_Reward_BoxAmount_V2();
  static int Get_Reward_CollectionAmount_V1(float monsterLv);
  static int Get_Reward_CollectionAmount_V2(float baseMonsterCp);
  static const engine::Sprite* Get_MonsterSprite(std::string_view bossName);

  engine::OrderedMap<std::string, StageInfoElement> stageDatas;  // by boss
};
