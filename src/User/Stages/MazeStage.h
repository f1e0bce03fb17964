#pragma once

#include "User/Part.h"

// The maze of the second season. A room opens when its parent on the route is cleared, a floor when the end room of
// the one before is; every defence room raises three incomes for good.
class UserData::MazeStage : public Child {
 public:
  static void Describe(engine::Class<MazeStage>& c);

  int Get_LatestFloor() const;
  bool Get_RoomIsCleared(std::string_view roomID) const;
  bool Get_RoomIsInteractible(std::string_view roomUID) const;
  float Get_Cleared_Percentage(std::string_view dungeonUID) const;  // 0 to 1
  int Get_ClearedRoomTotalCount() const;
  bool Get_BoostPackageRewardReceived(std::string_view roomID) const;
  std::optional<RewardResult> Set_FightRoomCleared(std::string_view roomID);

  int Get_Cleared_DefenceRoom_Total() const;
  void Recalculate_Stats();
  // Despite its name, this one raises the price of dishes.
  float Get_Stat_FoodSellSpeed() { return Stats().foodSellSpeed; }
  float Get_Stat_EtherMult() { return Stats().etherMult; }
  float Get_Stat_MiningMult() { return Stats().miningMult; }

  bool Get_MissionIsCleared(const data_maze_mission_element* mission) const;
  bool Get_CanMissionClear(const data_maze_mission_element* mission) const;
  bool Get_HasMissionClear() const;
  bool Set_MissionClear(const data_maze_mission_element* mission, std::optional<RewardResult>& rewardResult);

  engine::OrderedMap<std::string, bool> roomClearDic;
  std::optional<int> lastClearedFloor;
  std::optional<std::string> unlockedSpirit;  // waits here until its popup has been shown
  Refresher OnChanged;

 private:
  struct Bonuses {
    float foodSellSpeed, etherMult, miningMult;
  };

  const Bonuses& Stats();
  void FinishFloor(int floor, std::string_view endRoomID);
  void RaiseBonuses(RewardResult& result);

  std::optional<Bonuses> stats;
};
