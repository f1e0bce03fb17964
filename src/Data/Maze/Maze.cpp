/*
 * Finds the floor of a maze room and the side rows that belong to it, with the room's uid as the
 * one key. The floor's name is the first part of the uid, the board itself reads the place from
 * the rest, and fight, story and reward rows are looked up under the whole uid.
 */
#include "Data/Maze/Maze.h"

#include "Data/Loading/Keys.h"
#include "Data/Lookups.h"
#include "Data/Maze/MazeRooms.h"
#include "Data/data.h"

DERIVED_KEYS(data_maze_room_element, BoardRoom<MazeRoomType>)
DERIVED_KEYS(data_maze_dungeon_element, Board<data_maze_room_element>)

const data_maze_dungeon_element* data_maze_room_element::GetParentDungeon() const {
  return data::mazeDungeon().GetDungeonFromRoomUID(name);
}

const data_maze_room_fight_element* data_maze_room_element::GetFight() const {
  return data::mazeRoomFight().Get_element(name);
}

const data_maze_room_story_element* data_maze_room_element::GetStory() const {
  return data::mazeRoomStory().Get_element(name);
}

const data_maze_room_reward_element* data_maze_room_element::GetReward() const {
  return data::mazeRoomReward().Get_element(name);
}

const data_maze_room_rewardstat_element* data_maze_room_element::GetRewardStat() const {
  return data::mazeRoomRewardStat().Get_element(name);
}

const data_maze_room_element* data_maze_dungeon_container::GetRoom(std::string_view roomUID) const {
  // The shape is checked first, so a malformed uid ends as null before a floor is looked up. For
  // 3_1_2 the floor is "3", whose board then gives the room at x 1, y 2.
  const data_maze_dungeon_element* dungeon = IsWellFormedRoomUID(roomUID) ? GetDungeonFromRoomUID(roomUID) : nullptr;
  return dungeon ? dungeon->GetRoom(roomUID) : nullptr;
}

const data_maze_dungeon_element* data_maze_dungeon_container::GetDungeonFromRoomUID(std::string_view roomUID) const {
  if (roomUID.empty()) {
    engine::LogError("Room uid is null!");
    return nullptr;
  }
  const std::string floor = data::lookups::NamePart(roomUID, 0);
  const data_maze_dungeon_element* dungeon = Get_element(floor);
  if (!dungeon) engine::LogError("Could not find parent dungeon(", floor, ") of room: ", roomUID, " ");
  return dungeon;
}
