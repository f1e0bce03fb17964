#pragma once

#include <stdexcept>
#include <vector>

#include "Data/Maze/Maze.h"
#include "Data/Maze/WeeklyLayout.h"
#include "Engine/Core/Log.h"
#include "Utilities/Collections/Extensions.h"

namespace KervoRandomDungeon {

struct Doorway {
  DungeonDirections door, facing;
  KervoPoint step;
};

// In the order in which the search tries them.
inline constexpr Doorway kDoorways[] = {
    {DungeonDirections::Left, DungeonDirections::Right, KervoPoint::Left},
    {DungeonDirections::Right, DungeonDirections::Left, KervoPoint::Right},
    {DungeonDirections::Up, DungeonDirections::Down, KervoPoint::Up},
    {DungeonDirections::Down, DungeonDirections::Up, KervoPoint::Down},
};

// Changes a board and has its routes made anew. A door that leads off the board throws, as such a room does.
template <class Room>
struct BoardEditing {
  static bool RemoveRoomAndCloseConnectedRooms(Board<Room>& board, KervoPoint point) {
    Room* room = board.GetRoom(point);
    if (board.IsStartRoom(room) || board.IsEndRoom(room)) {
      engine::LogError("Cannot remove start or end room!!");
      return false;
    }
    if (!RemoveRoom(board, point)) return false;
    for (const Doorway& way : kDoorways) {
      Room* neighbour = board.GetRoom(point + way.step);
      if (neighbour && HasAny(room->openedDirections(), way.door)) neighbour->CloseDirections(way.facing);
    }
    room->CloseDirections(DungeonDirections::All);
    return true;
  }

  // All doors stay as they are.
  static bool RemoveRoom(Board<Room>& board, KervoPoint point) {
    Room* room = board.GetRoom(point);
    if (!room) {
      engine::LogError("Invalid Index: ", point.ToString());
      return false;
    }
    board.SetIsDirty(true);
    room->SetType(Room::RoomType::Empty);
    return true;
  }

  // From both sides.
  static void OpenRoom(Board<Room>& board, KervoPoint point, DungeonDirections directions) {
    for (const Doorway& way : kDoorways) {
      if (HasAny(directions, way.door)) RoomToChange(board, point + way.step).OpenDirections(way.facing);
    }
    RoomToChange(board, point).OpenDirections(directions);
  }

  static void SetRoom(Board<Room>& board, const Room& room) { RoomToChange(board, room.pos()) = room; }

  // A new room behind each of these doors.
  static void AppendRoom(Board<Room>& board, KervoPoint point, typename Room::RoomType kind,
                         DungeonDirections directions) {
    for (const Doorway& way : kDoorways) {
      if (HasAny(directions, way.door)) SetRoom(board, Room(board, point + way.step, kind));
    }
    OpenRoom(board, point, directions);
  }

 private:
  static Room& RoomToChange(Board<Room>& board, KervoPoint point) {
    Room* room = board.GetRoom(point);
    if (!room) {
      throw std::out_of_range(engine::Concat("Pos ", point.ToString(), " is out of board index(", board.width(), ", ",
                                             board.height(), ")!"));
    }
    board.SetIsDirty(true);
    return *room;
  }
};

using DungeonDataHelper = BoardEditing<data_maze_room_element>;
using WeeklyDungeonDataHelper = BoardEditing<data_weeklyBossS2Layout_element_room>;

namespace ListExtensions = ::Extensions_IList;

namespace KervoTreeExtensions {
template <class T>
auto PreOrderWalk(const KervoTree<T>& tree) {
  return tree.PreOrderWalk();
}
}  // namespace KervoTreeExtensions

// As Extensions_Enum, but here no value holds the flag 0: a room with doors does not also have "None".
namespace EnumExtensions {

template <class E>
constexpr bool Kervo_HasFlag(E value, E flag) {
  return flag != E{} && Extensions_Enum::Kervo_HasFlag(value, flag);
}

template <class E>
std::vector<E> GetFlags(E value) {
  std::vector<E> flags = Extensions_Enum::GetFlags(value);
  std::erase(flags, E{});
  return flags;
}

}  // namespace EnumExtensions
}  // namespace KervoRandomDungeon
