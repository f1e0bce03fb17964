/*
 * Finds the ways in which a maze board can be given a branch, on a copy packed into small cells.
 * The constructor packs the board and ToBoard unpacks a result. In between, Branches draws an
 * empty cell, BranchesTo puts the new room there and draws a room to fork from, and FindRoutes
 * tries the ways between the two, depth first. Preorder supplies the rooms that can be reached
 * from the start. Choices come from the caller's stream and pick by position in a list, so
 * changing the order of a list changes what a seed gives.
 */
#include "DevTools/Dungeons/Sketch.h"

#include <algorithm>
#include <stdexcept>
#include <utility>

#include "DevTools/Dungeons/BoardEditing.h"
#include "Utilities/Math/DRandom.h"

namespace KervoRandomDungeon {
namespace {

// Kinds and door sets must lie between 0 and 15, since a Cell keeps four bits for each.
constexpr uint8_t Bits(auto value) { return static_cast<uint8_t>(value); }

}  // namespace

int DrawBelow(DRandom& seed, size_t count) {
  const int drawn = seed.Next(0, static_cast<int>(count));
  // TakeAny adds the number to the beginning of its list, so a negative one would point before it.
  if (drawn < 0) throw std::out_of_range("A dungeon cannot be made from this negative seed");
  return drawn;
}

KervoPoint TakeAny(std::vector<KervoPoint>& places, DRandom& seed) {
  const auto drawn = places.begin() + DrawBelow(seed, places.size());
  const KervoPoint place = *drawn;
  // Moving the last place into the gap would be quicker but would change which places later draws
  // pick.
  places.erase(drawn);
  return place;
}

Sketch::Sketch(const data_maze_dungeon_element& board)
    : width(board.width()), height(board.height()), start(board.startPoint), end(board.endPoint) {
  // Tested once here, because At does not check and Preorder looks up the start directly.
  if (!Contains(start) || !Contains(end))
    throw std::out_of_range("The dungeon " + board.name + " begins or ends off its board");
  for (int y = 0; y < height; ++y) {
    for (int x = 0; x < width; ++x) {
      const data_maze_room_element& room = board.board[y].at(x);
      // Row by row from y = 0, as IndexOf expects: on a board 5 wide, (2, 1) is cell 7.
      cells.push_back({Bits(room.roomType()), Bits(room.openedDirections())});
    }
  }
}

// Gives back the name, the two ends, the kinds and the doors. Whatever else the rooms of the first
// board held is not kept in a sketch.
data_maze_dungeon_element Sketch::ToBoard(const std::string& name) const {
  data_maze_dungeon_element board;
  board.name = name;
  board.startPoint = start;
  board.endPoint = end;
  for (int y = 0; y < height; ++y) {
    auto& row = board.board.emplace_back();
    for (int x = 0; x < width; ++x) {
      const Cell cell = At({x, y});
      row.emplace_back(board, KervoPoint{x, y}, static_cast<MazeRoomType>(cell.kind),
                       static_cast<DungeonDirections>(cell.doors));
    }
  }
  return board;
}

// False off the board, so callers may ask about a neighbour without testing the edge; the bounds
// must be tested before At.
bool Sketch::Is(KervoPoint place, MazeRoomType kind) const { return Contains(place) && At(place).kind == Bits(kind); }

// Each step is taken back after it was tried, so only a finished way is copied.
void Sketch::FindRoutes(std::vector<Sketch>& results, KervoPoint from, KervoPoint goal, int count, int fewest,
                        int most) {
  if (count > most) return;
  for (const Doorway& way : kDoorways) {
    // With fewest 1 and most 2, a way from (1, 1) to its neighbour (2, 1) may not join at once
    // with 0 rooms. It goes round by (1, 2) and (2, 2) and joins from there with 2.
    if (count < fewest || from + way.step != goal) continue;
    Sketch& joined = results.emplace_back(*this);
    joined.At(from).doors |= Bits(way.door);
    joined.At(goal).doors |= Bits(way.facing);
    return;
  }
  const Cell here = At(from);
  for (const Doorway& way : kDoorways) {
    const KervoPoint next = from + way.step;
    // Rooms of the way so far are already Stage and the goal has its own kind, so a way neither
    // crosses itself nor runs through the goal.
    if (!Is(next, MazeRoomType::Empty)) continue;
    const Cell empty = std::exchange(At(next), {Bits(MazeRoomType::Stage), Bits(way.facing)});
    At(from).doors |= Bits(way.door);
    FindRoutes(results, next, goal, count + 1, fewest, most);
    At(from) = here;
    At(next) = empty;
  }
}

std::vector<Sketch> Sketch::BranchesTo(KervoPoint cell, MazeRoomType kind, int fewest, int most, DRandom& seed) const {
  if (!Contains(cell)) throw std::out_of_range("A branch cannot end off the board, at " + cell.ToString());
  Sketch withRoom = *this;
  // Has no doors yet, so Preorder does not reach it and it cannot become a fork.
  withRoom.At(cell) = {Bits(kind)};
  std::vector<KervoPoint> forks;
  for (const Visit& visit : withRoom.Preorder()) {
    if (withRoom.Is(visit.place, MazeRoomType::Stage) && visit.place != start && visit.place != end)
      forks.push_back(visit.place);
  }
  std::vector<Sketch> results;
  while (results.empty() && !forks.empty()) withRoom.FindRoutes(results, TakeAny(forks, seed), cell, 0, fewest, most);
  return results;
}

std::vector<Sketch> Sketch::Branches(MazeRoomType kind, int fewest, int most, DRandom& seed) const {
  std::vector<KervoPoint> empties;
  // The top row comes first, each from left to right: 3 by 2 cells are listed from (0, 1) to (2,
  // 1), then from (0, 0) to (2, 0).
  for (int y = height - 1; y >= 0; --y) {
    for (int x = 0; x < width; ++x) {
      if (Is({x, y}, MazeRoomType::Empty)) empties.push_back({x, y});
    }
  }
  std::vector<Sketch> results;
  while (results.empty() && !empties.empty()) results = BranchesTo(TakeAny(empties, seed), kind, fewest, most, seed);
  return results;
}

// The start has depth 0, and each door passed adds 1.
bool Sketch::HasRoomAtDepth(MazeRoomType kind, int depth) const {
  return std::ranges::any_of(Preorder(), [&](const Visit& at) { return at.depth == depth && Is(at.place, kind); });
}

// The search never closes a ring, so each room has one way to it. The route tree takes right before left.
Sketch::Visits Sketch::Preorder() const {
  // The list of waiting rooms is a stack, so the child pushed last is visited first.
  constexpr Doorway kLastChildFirst[] = {kDoorways[3], kDoorways[2], kDoorways[0], kDoorways[1]};
  Visits visits, waiting{{start, 0}};
  engine::InlineList<size_t, kUsualCells> found{IndexOf(start)};
  while (!waiting.empty()) {
    const Visit visit = waiting.back();
    waiting.truncate(waiting.size() - 1);
    visits.push_back(visit);
    for (const Doorway& way : kLastChildFirst) {
      const KervoPoint next = visit.place + way.step;
      // Contains must come before At(next), as a door may open towards the edge. A passage counts
      // only when both rooms have their door open.
      if (!(At(visit.place).doors & Bits(way.door)) || !Contains(next) || Is(next, MazeRoomType::Empty)) continue;
      if (!(At(next).doors & Bits(way.facing)) || found.contains(IndexOf(next))) continue;
      // Marked when pushed and not when visited, so no room can wait twice.
      found.push_back(IndexOf(next));
      waiting.push_back({next, visit.depth + 1});
    }
  }
  return visits;
}

}  // namespace KervoRandomDungeon
