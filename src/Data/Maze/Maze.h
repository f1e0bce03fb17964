#pragma once

#include "Data/DataContainer.h"
#include "Data/Maze/Board.h"
#include "Data/Maze/RoomTypes.h"

class data_maze_room_fight_element;
class data_maze_room_reward_element;
class data_maze_room_rewardstat_element;
class data_maze_room_story_element;

class data_maze_room_element : public BoardRoom<MazeRoomType> {
 public:
  static void Describe(engine::Class<data_maze_room_element>& c);

  using BoardRoom::BoardRoom;

  const data_maze_dungeon_element* GetParentDungeon() const;
  const data_maze_room_fight_element* GetFight() const;
  const data_maze_room_story_element* GetStory() const;
  const data_maze_room_reward_element* GetReward() const;
  const data_maze_room_rewardstat_element* GetRewardStat() const;
};

// One floor of the maze of season 2, named by its number from "0".
class data_maze_dungeon_element : public Board<data_maze_room_element> {
 public:
  static void Describe(engine::Class<data_maze_dungeon_element>& c);

  using Board::Board;
};

class data_maze_dungeon_container : public DataContainer_Json<data_maze_dungeon_element> {
 public:
  static constexpr KervoPoint kLastRoom{2, 2};  // the last floor has only this one

  // Both log a uid that leads nowhere.
  const data_maze_room_element* GetRoom(std::string_view roomUID) const;
  const data_maze_dungeon_element* GetDungeonFromRoomUID(std::string_view roomUID) const;
  int GetMaxFloor() const { return static_cast<int>(list().size()) - 1; }
};
