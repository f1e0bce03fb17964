#include "Data/Maze/Board.h"

#include <algorithm>
#include <stdexcept>

#include "Data/Loading/Keys.h"
#include "Data/Lookups.h"
#include "Data/Maze/Maze.h"
#include "Data/Maze/WeeklyLayout.h"
#include "Utilities/Text/Strings.h"

using namespace data::lookups;

namespace {

struct Side {
  DungeonDirections door, opposite;
  KervoPoint step;
};

// In the order in which routes are tried.
constexpr Side kSides[] = {
    {DungeonDirections::Right, DungeonDirections::Left, KervoPoint::Right},
    {DungeonDirections::Left, DungeonDirections::Right, KervoPoint::Left},
    {DungeonDirections::Up, DungeonDirections::Down, KervoPoint::Up},
    {DungeonDirections::Down, DungeonDirections::Up, KervoPoint::Down},
};

const Side* SideOf(DungeonDirections door) {
  const Side* side = std::find_if(std::begin(kSides), std::end(kSides), [&](const Side& s) { return s.door == door; });
  return side == std::end(kSides) ? nullptr : side;
}

std::optional<KervoPoint> PlaceIn(std::string_view uid) {
  const auto x = ParseInt(NamePart(uid, 1)), y = ParseInt(NamePart(uid, 2));
  if (!x || !y) return {};
  return KervoPoint{*x, *y};
}

}  // namespace

bool IsWellFormedRoomUID(std::string_view roomUID) {
  if (std::count(roomUID.begin(), roomUID.end(), '_') >= 2) return true;
  engine::LogError(roomUID.empty() ? "Room uid is null!" : "Wrong room UID format: ", roomUID);
  return false;
}

template <class Type>
void BoardRoom<Type>::Describe(engine::Class<BoardRoom>& c) {
  c.template Base<DataElement_Json>();
  c.Field("type", &BoardRoom::kind);
  c.Field("od", &BoardRoom::doors);
}

template <class Type>
BoardRoom<Type>::BoardRoom(std::string roomUID, Type roomType, DungeonDirections openedDirections)
    : kind(roomType), doors(openedDirections) {
  name = std::move(roomUID);
}

template <class Type>
BoardRoom<Type>::BoardRoom(const DataElement_Json& parent, KervoPoint pos, Type roomType,
                           DungeonDirections openedDirections)
    : BoardRoom(BuildUID(parent, pos), roomType, openedDirections) {}

template <class Type>
std::string BoardRoom<Type>::BuildUID(const DataElement_Json& parent, KervoPoint pos) {
  return engine::Concat(parent.name, UID_SEPERATOR, pos.x, UID_SEPERATOR, pos.y);
}

template <class Type>
KervoPoint BoardRoom<Type>::pos() const {
  if (!parsedPos) parsedPos = PlaceIn(name);
  if (!parsedPos) throw std::runtime_error("Parsing room uid failed!");
  return *parsedPos;
}

template <class Type>
void BoardRoom<Type>::CloseDirections(DungeonDirections set) {
  doors = doors & static_cast<DungeonDirections>(~static_cast<uint32_t>(set & DungeonDirections::All));
}

template <class Type>
DungeonDirections BoardRoom<Type>::GetNeighboringRoomDir(const BoardRoom* other) const {
  if (!other) return DungeonDirections::None;
  for (const Side& side : kSides) {
    if (pos() + side.step == other->pos()) return side.door;
  }
  engine::LogWarning("Room ", other->ToString(), " is not a neighboring room to ", ToString(), "!!");
  return DungeonDirections::None;
}

template <class Type>
bool BoardRoom<Type>::IsConnected(const BoardRoom* other) const {
  const Side* side = SideOf(GetNeighboringRoomDir(other));
  return side && HasAny(doors, side->door) && HasAny(other->doors, side->opposite);
}

template <class Type>
int BoardRoom<Type>::GetHashCode() const {
  return pos().GetHashCode() ^ static_cast<int>(kind) ^ static_cast<int>(doors);
}

template <class Type>
std::string BoardRoom<Type>::ToString() const {
  return engine::Concat(pos().ToString(), "[", engine::EnumName(kind), "]");
}

template <class Room>
void Board<Room>::Describe(engine::Class<Board>& c) {
  c.template Base<DataElement_Json>();
  KEYS(Board, board, startPoint, endPoint)
}

template <class Room>
Board<Room>::Board(int uid, KervoPoint startPoint, KervoPoint endPoint, int width, int height)
    : board(height), startPoint(startPoint), endPoint(endPoint) {
  constexpr auto kOrdinary = static_cast<RoomType>(1);
  name = std::to_string(uid);
  for (int y = 0; y < height; ++y) {
    for (int x = 0; x < width; ++x) {
      const KervoPoint point{x, y};
      board[y].emplace_back(*this, point, point == startPoint || point == endPoint ? kOrdinary : RoomType::Empty);
    }
  }
}

template <class Room>
int Board<Room>::dungeonFloor() const {
  if (const auto floor = ParseInt(name)) return *floor;
  throw std::invalid_argument("The dungeon " + name + " is not named by a number");
}

template <class Room>
const Room* Board<Room>::GetRoom(int x, int y) const {
  const std::vector<Room>* row = ItemAt(board, y);
  return row ? ItemAt(*row, x) : nullptr;
}

template <class Room>
const Room* Board<Room>::GetRoom(KervoPoint point, DungeonDirections direction) const {
  if (const Side* side = SideOf(direction)) return GetRoom(point + side->step);
  throw std::invalid_argument("Wrong Direction(No Flags allowed!!): " + NameOrNumber(direction));
}

template <class Room>
const Room* Board<Room>::GetRoom(std::string_view roomUID) const {
  if (!IsWellFormedRoomUID(roomUID)) return nullptr;
  const auto place = PlaceIn(roomUID);
  if (place && place->x != -1 && place->y != -1) return GetRoom(*place);
  engine::LogError("Parsing room position failed for uid: ", roomUID);
  return nullptr;
}

template <class Room>
std::vector<const Room*> Board<Room>::GetConnectedRooms(KervoPoint point) const {
  using enum ::DungeonDirections;
  std::vector<const Room*> rooms;
  const Room* room = GetRoom(point);
  for (const DungeonDirections door : {Left, Right, Up, Down}) {
    if (room && HasAny(room->openedDirections(), door)) rooms.push_back(GetRoom(point, door));
  }
  return rooms;
}

template <class Room>
std::vector<const Room*> Board<Room>::GetRoomsOfType(RoomType type) const {
  std::vector<const Room*> rooms;
  for (auto row = board.rbegin(); row != board.rend(); ++row) {
    for (const Room& room : *row) {
      if (room.roomType() == type) rooms.push_back(&room);
    }
  }
  return rooms;
}

template <class Room>
DungeonDirections Board<Room>::GetDirectionsOfMatchingTypes(KervoPoint from,
                                                            std::initializer_list<RoomType> types) const {
  DungeonDirections matching = DungeonDirections::None;
  for (const Side& side : kSides) {
    const Room* neighbour = GetRoom(from + side.step);
    if (neighbour && std::count(types.begin(), types.end(), neighbour->roomType()) > 0) matching = matching | side.door;
  }
  return matching;
}

template <class Room>
const Room* Board<Room>::GetParentRoom(KervoPoint point) const {
  const RouteNode* node = NodeAt(point);
  return node && node->parent && !node->data->IsEmptyOrObstacle() ? node->parent->data : nullptr;
}

template <class Room>
int Board<Room>::GetRoomDepth(const Room* room) const {
  const auto place = room ? PlaceIn(room->uid()) : std::nullopt;
  if (const RouteNode* node = place && GetRoom(startPoint) ? NodeAt(*place) : nullptr) return node->depth();
  engine::LogError("Error finding depth...");
  return -1;
}

template <class Room>
std::string Board<Room>::ToString() const {
  std::string text;
  for (auto row = board.rbegin(); row != board.rend(); ++row) {
    for (const Room& room : *row) text += engine::Concat("[", engine::EnumName(room.roomType()).substr(0, 1), "]");
    text += '\n';
  }
  return text;
}

template <class Room>
auto Board<Room>::Routes() const -> const CacheHelper& {
  if (cache.tree && !cache.isDirty) return cache;
  cache.tree = GenerateRouteTree();
  cache.preorder.clear();
  for (const RouteNode* node : cache.tree->PreOrderWalk()) cache.preorder.push_back(node);
  cache.isDirty = false;
  return cache;
}

// A room is taken by the first that finds it, and the room found last is explored first. Which room opens which
// depends on exactly this order.
template <class Room>
auto Board<Room>::GenerateRouteTree() const -> RouteTree {
  const Room* start = GetRoom(startPoint);
  if (!start) throw std::runtime_error("The dungeon " + name + " has no start room");

  RouteTree tree(start);
  std::vector<const Room*> found{start};
  std::vector<RouteNode*> unexplored{tree.root.get()};
  while (!unexplored.empty()) {
    RouteNode* node = unexplored.back();
    unexplored.pop_back();
    for (const Side& side : kSides) {
      const Room* next = GetRoom(node->data->pos() + side.step);
      if (!next || next->IsEmptyOrObstacle() || !next->IsConnected(node->data)) continue;
      if (std::count(found.begin(), found.end(), next) > 0) continue;
      found.push_back(next);
      unexplored.push_back(node->AddChild(next));
    }
  }
  return tree;
}

template <class Room>
auto Board<Room>::NodeAt(KervoPoint point) const -> const RouteNode* {
  return FirstRow(GetPreorderWalk(), [&](const RouteNode* node) { return node->data->pos() == point; });
}

template class BoardRoom<MazeRoomType>;
template class BoardRoom<WeeklyRoomType>;
template class Board<data_maze_room_element>;
template class Board<data_weeklyBossS2Layout_element_room>;
