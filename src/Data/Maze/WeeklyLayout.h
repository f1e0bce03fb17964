#pragma once

#include "Data/DataContainer.h"
#include "Data/Maze/Board.h"
#include "Data/Maze/RoomTypes.h"
#include "Data/RewardItem.h"

class data_weeklyBossS2Layout_element_room : public BoardRoom<WeeklyRoomType> {
 public:
  static void Describe(engine::Class<data_weeklyBossS2Layout_element_room>& c);

  using BoardRoom::BoardRoom;
};

// The board of one week. The deeper a room lies, the stronger its monsters and the larger its reward.
class data_weeklyBossS2Layout_element : public Board<data_weeklyBossS2Layout_element_room> {
 public:
  static void Describe(engine::Class<data_weeklyBossS2Layout_element>& c);

  using Board::Board;
  // Both throw for a room that is not empty, ordinary or a weekly boss.
  explicit data_weeklyBossS2Layout_element(const data_maze_dungeon_element& dungeonToConvert);
  static WeeklyRoomType ConvertRoomType(MazeRoomType type);

  struct RoomPrize {
    RewardItem_FromJson GetRewardItem() const;

    const data_weeklyBossS2Layout_element_room* room = nullptr;
    int monsterLv = 0, collection = 0, boxes = 0;
  };

  // Of every room on a route, the shallowest first.
  std::vector<RoomPrize> GetRoomPrizes(float combatPower_start) const;
  // For clearing every room.
  RewardItem_FromJson GetRewardItemTotal(float combatPower_start) const;
};

// Layouts are known by their place in the list.
class data_weeklyBossS2Layout_container : public DataContainer_Json<data_weeklyBossS2Layout_element> {
 public:
  int Get_LayoutIndex_byWeekIndex(int weekIndex) const;  // 0 when there is none
  int GetMaxFloor() const { return static_cast<int>(list().size()) - 1; }
};
