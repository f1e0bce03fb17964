#pragma once

#include <optional>

#include "Data/DataElement.h"
#include "Data/Kinds.h"
#include "Utilities/Collections/KervoTree.h"
#include "Utilities/Math/KervoPoint.h"

// Whether it has the three parts of a uid; logs when not.
bool IsWellFormedRoomUID(std::string_view roomUID);

// A cell of a board. Its name is its uid, <board>_<x>_<y>, from which it also knows its place.
template <class Type>
class BoardRoom : public DataElement_Json {
 public:
  static void Describe(engine::Class<BoardRoom>& c);

  using RoomType = Type;
  static constexpr char UID_SEPERATOR = '_';

  BoardRoom() = default;
  BoardRoom(std::string roomUID, Type roomType, DungeonDirections openedDirections);
  BoardRoom(const DataElement_Json& parent, KervoPoint pos, Type roomType = Type::Empty,
            DungeonDirections openedDirections = DungeonDirections::None);
  static std::string BuildUID(const DataElement_Json& parent, KervoPoint pos);

  const std::string& uid() const { return name; }
  KervoPoint pos() const;  // throws for a uid that holds none

  Type roomType() const { return kind; }
  void SetType(Type roomType) { kind = roomType; }
  bool IsEmptyOrObstacle() const { return kind == Type::Empty; }
  template <class... Types>
  bool IsRoomType(Types... types) const {
    return ((kind == types) || ...);
  }

  DungeonDirections openedDirections() const { return doors; }
  void OpenDirections(DungeonDirections set) { doors = doors | set; }
  void CloseDirections(DungeonDirections set);
  bool IsOpenedRight() const { return HasAny(doors, DungeonDirections::Right); }
  bool IsOpenedLeft() const { return HasAny(doors, DungeonDirections::Left); }
  bool IsOpenedUp() const { return HasAny(doors, DungeonDirections::Up); }
  bool IsOpenedDown() const { return HasAny(doors, DungeonDirections::Down); }

  DungeonDirections GetNeighboringRoomDir(const BoardRoom* other) const;
  // Whether both open the door between them.
  bool IsConnected(const BoardRoom* other) const;

  bool operator==(const BoardRoom& other) const {
    return name == other.name && kind == other.kind && doors == other.doors;
  }
  int GetHashCode() const;
  std::string ToString() const;

 private:
  Type kind = Type::Empty;
  DungeonDirections doors = DungeonDirections::None;
  mutable std::optional<KervoPoint> parsedPos;
};

// A rectangle of rooms, and the tree of routes from its start: a room may be entered once its parent is cleared. Floors
// of the maze and weekly layouts are boards; the dungeon generator makes and edits them, too. A copy is a clone.
template <class Room>
class Board : public DataElement_Json {
 public:
  static void Describe(engine::Class<Board>& c);

  using DungeonDirections = ::DungeonDirections;
  using RoomType = typename Room::RoomType;
  using RouteTree = KervoTree<const Room*>;
  using RouteNode = typename RouteTree::Node;

  Board() = default;
  // All cells are empty but for two ordinary rooms, without doors, at the start and the end.
  Board(int uid, KervoPoint startPoint, KervoPoint endPoint, int width, int height);

  const std::string& dungeonUID() const { return name; }
  int dungeonFloor() const;  // throws for a name that is no number
  int width() const { return board.empty() ? 0 : static_cast<int>(board[0].size()); }
  int height() const { return static_cast<int>(board.size()); }

  // None off the board.
  const Room* GetRoom(int x, int y) const;
  const Room* GetRoom(KervoPoint point) const { return GetRoom(point.x, point.y); }
  Room* GetRoom(int x, int y) { return const_cast<Room*>(std::as_const(*this).GetRoom(x, y)); }
  Room* GetRoom(KervoPoint point) { return GetRoom(point.x, point.y); }
  const Room* GetRoom(KervoPoint point, DungeonDirections direction) const;  // throws unless it is one direction
  // By the place in the uid, whichever board it names. A malformed uid is logged.
  const Room* GetRoom(std::string_view roomUID) const;

  bool IsStartRoom(const Room* room) const { return room && room->pos() == startPoint; }
  bool IsEndRoom(const Room* room) const { return room && room->pos() == endPoint; }
  // Behind the open doors left, right, up and down; none for a door in the board's edge.
  std::vector<const Room*> GetConnectedRooms(KervoPoint point) const;
  std::vector<const Room*> GetRoomsOfType(RoomType type) const;  // from the top row down
  DungeonDirections GetDirectionsOfMatchingTypes(KervoPoint from, std::initializer_list<RoomType> types) const;

  // The routes are kept. Whoever changes the board calls SetIsDirty(true), which ends the life of their nodes.
  const RouteTree& GetRouteTree() const { return *Routes().tree; }
  const std::vector<const RouteNode*>& GetPreorderWalk() const { return Routes().preorder; }
  const Room* GetParentRoom(KervoPoint point) const;
  const Room* GetParentRoom(int x, int y) const { return GetParentRoom({x, y}); }
  int GetRoomDepth(const Room* room) const;  // -1, and a log line, for a room that no route reaches
  void SetIsDirty(bool flag) { cache.isDirty = flag; }

  std::string ToString() const;

  std::vector<std::vector<Room>> board;  // by y, then x
  KervoPoint startPoint, endPoint;

 private:
  // It points into its own board, so a copy starts empty.
  struct CacheHelper {
    CacheHelper() = default;
    CacheHelper(const CacheHelper&) {}
    CacheHelper& operator=(const CacheHelper&) {
      tree.reset();
      return *this;
    }

    bool isDirty = false;
    std::optional<RouteTree> tree;
    std::vector<const RouteNode*> preorder;
  };

  const CacheHelper& Routes() const;
  RouteTree GenerateRouteTree() const;
  const RouteNode* NodeAt(KervoPoint point) const;

  mutable CacheHelper cache;
};
