#pragma once

#include "User/Part.h"

class data_weeklyBossS2Layout_element;

// The first versions of the weekly bosses. No screen leads to them and time does not refresh them, so they hold what an
// old save gives them and write it back unchanged.

// A ladder of all weapon bosses in the week's order, climbed floor by floor. Weeks begin on Wednesday.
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

  void Try_Set_Update_WeekIndex();
  // None for a floor that this week's ladder does not have.
  std::optional<RewardItem_Dynamic> Get_RewardItem(int floorIndex) const;
  // None unless this is the next floor.
  std::optional<RewardResult> Set_FloorCleared(int floorIndex);

  std::unique_ptr<StageInfo> stageInfo;  // none while locked
  Refresher OnChanged;
};

// A board of rooms, each opened by clearing the one before it on the route. Weeks begin on Saturday.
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

  void Try_Set_Update_WeekIndex();
  const data_weeklyBossS2Layout_element* Get_Layout() const;
  bool Get_RoomIsCleared(std::string_view roomUID) const;
  bool Get_RoomIsInteractible(std::string_view roomUID) const;
  // None for a room that is not open, or cleared already.
  std::optional<RewardResult> Set_RoomCleared(std::string_view roomUID);

  std::unique_ptr<StageInfo> stageInfo;  // none while locked
  Refresher OnChanged;
};

// Only a record: the table of its levels and rewards is gone.
class UserData::WeeklyBossS3 : public Child {
 public:
  static void Describe(engine::Class<WeeklyBossS3>& c);

  int currentClearLv = 0, currentWeekIndex = 0;
};
