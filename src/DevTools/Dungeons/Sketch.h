#pragma once

#include <cstdint>
#include <vector>

#include "Data/Maze/Maze.h"
#include "Engine/Core/InlineList.h"

class DRandom;

namespace KervoRandomDungeon {

// Throws for a stream that has gone below zero, as one from a negative seed may.
int DrawBelow(DRandom& seed, size_t count);
// Takes one out of a list that is not empty; the others keep their order.
KervoPoint TakeAny(std::vector<KervoPoint>& places, DRandom& seed);

// A maze board as the search needs it: a byte a room, and no names. The weekly search makes thousands of them.
class Sketch {
 public:
  explicit Sketch(const data_maze_dungeon_element& board);
  data_maze_dungeon_element ToBoard(const std::string& name) const;

  // Adds a board for each way over empty cells that takes from `fewest` to `most` new rooms, `count` of them made
  // already. A way that is long enough ends at its first room beside the goal.
  void FindRoutes(std::vector<Sketch>& results, KervoPoint from, KervoPoint goal, int count, int fewest, int most);
  // Every way to a new room at that empty cell, from the first branch point drawn that has any.
  std::vector<Sketch> BranchesTo(KervoPoint cell, MazeRoomType kind, int fewest, int most, DRandom& seed) const;
  // The same for the first empty cell drawn that has any.
  std::vector<Sketch> Branches(MazeRoomType kind, int fewest, int most, DRandom& seed) const;

  bool HasRoomAtDepth(MazeRoomType kind, int depth) const;

 private:
  struct Cell {
    uint8_t kind : 4 = 0, doors : 4 = 0;
  };
  struct Visit {
    KervoPoint place;
    int depth;
  };
  static constexpr size_t kUsualCells = 36;
  using Visits = engine::InlineList<Visit, kUsualCells>;

  bool Contains(KervoPoint place) const { return place.x >= 0 && place.x < width && place.y >= 0 && place.y < height; }
  size_t IndexOf(KervoPoint place) const { return place.y * width + place.x; }
  Cell& At(KervoPoint place) { return cells[IndexOf(place)]; }
  const Cell& At(KervoPoint place) const { return cells[IndexOf(place)]; }
  bool Is(KervoPoint place, MazeRoomType kind) const;
  // The rooms in the order of the board's own route tree.
  Visits Preorder() const;

  int width, height;
  KervoPoint start, end;
  engine::InlineList<Cell, kUsualCells> cells;
};

}  // namespace KervoRandomDungeon
