#pragma once

#include "User/Part.h"

// The first versions of the weekly bosses. Nobody can enter them any more; they hold what an old save gives them and
// write it back unchanged.

class UserData::WeeklyBossWeapon : public Child {
 public:
  struct FloorInfo {
    static void Describe(engine::Class<FloorInfo>& c);
    std::optional<std::string> bossName, floorStyle;
    int monsterLv = 0;
    std::optional<std::string> worldEffectCode;
  };
  struct StageInfo {
    static void Describe(engine::Class<StageInfo>& c);
    bool isTry = false;
    int weekIndex = 0, clearedFloor = 0;
    float baseCombetPower = 0;
    std::vector<FloorInfo> floorInfoList;
  };

  static void Describe(engine::Class<WeeklyBossWeapon>& c);

  std::unique_ptr<StageInfo> stageInfo;
};

class UserData::WeeklyBossS2 : public Child {
 public:
  struct RoomInfo {
    static void Describe(engine::Class<RoomInfo>& c);
    std::optional<std::string> bossCode, floorStyleCode;
    int monsterLv = 0;
    std::vector<std::string> worldEffectCodes;
    std::unique_ptr<RewardItem_FromJson> rewardItem;
    bool isCleared = false;
  };
  struct StageInfo {
    static void Describe(engine::Class<StageInfo>& c);
    bool isTry = false;
    int weekIndex = 0;
    engine::OrderedMap<std::string, RoomInfo> roomInfoDic;
    int layoutIndex = 0;
  };

  static void Describe(engine::Class<WeeklyBossS2>& c);

  std::unique_ptr<StageInfo> stageInfo;
};

class UserData::WeeklyBossS3 : public Child {
 public:
  static void Describe(engine::Class<WeeklyBossS3>& c);

  int currentClearLv = 0, currentWeekIndex = 0;
};
