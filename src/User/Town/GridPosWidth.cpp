/*
 * Does the arithmetic of placing spans on a line of 161 cells, -80 to 80, with both ends of a span
 * included. Two searches build on the small helpers: one tries the wished place and its near
 * surroundings, the other walks the line outward. Neither moves the span itself; they answer a
 * position, or none.
 */
#include "User/Town/GridPosWidth.h"

GridPosWidth GridPosWidth::Get_Grid_FromActualPos(float actualPos, int gridWidth) {
  // A cell's position is its middle, so the span's middle lies width - 1 half cells right of the
  // first. At 3.0 with width 4: (3.0 - 0.75) / 0.5 = 4.5, stored as cell 4.
  const float leftmost = (actualPos - Get_ActualWidth(gridWidth - 1) * 0.5f) / LENGTH_PER_GRID;
  return {static_cast<int>(std::nearbyint(leftmost)), gridWidth};
}

int GridPosWidth::Get_innerSnapPosition(GridPosWidth other) const {
  // Aligning a span wider than the other to the right end would start it left of the other, so it
  // goes to the left end.
  if (position < other.position || width > other.width) return other.position;
  return other.rightEndPosition() < rightEndPosition() ? other.position + other.width - width : position;
}

std::array<GridPosWidth, 2> GridPosWidth::Get_outerSnapPosition(GridPosWidth other) const {
  return {{{other.position - width, width}, {other.position + other.width, width}}};
}

std::vector<GridPosWidth> GridPosWidth::Get_collidingGrids(std::span<const GridPosWidth> others) const {
  std::vector<GridPosWidth> colliding;
  std::ranges::copy_if(others, std::back_inserter(colliding), [this](GridPosWidth other) { return isCollided(other); });
  return colliding;
}

GridPosWidth GridPosWidth::Get_ClosestGrid(std::span<const GridPosWidth> others) const {
  const auto distance = [this](GridPosWidth other) { return std::abs(other.position - position); };
  return {std::ranges::min(others, {}, distance).position, width};
}

std::optional<int> GridPosWidth::Get_validSnapPosition(std::span<const GridPosWidth> others) const {
  if (!isInsideTotalGrid()) {
    // Width 4 at 79 would end at 82, so it moves to -80 + 161 - 4 = 77. If that is taken, no
    // further place is tried.
    const GridPosWidth inside{Get_innerSnapPosition(Get_totalGrid()), width};
    return inside.isCollided(others) ? std::nullopt : std::optional(inside.position);
  }
  if (!isCollided(others)) return position;

  std::vector<GridPosWidth> free;
  // Something collides here, so the boundary never gets an empty list. Each side is tested against
  // all pieces again, as a neighbour outside the block may stand there.
  for (const GridPosWidth side :
       Get_outerSnapPosition(Extension_GridPosWidth::Get_boundary(Get_collidingGrids(others)))) {
    if (std::abs(side.position - position) <= MAX_SNAP_DISTANCE && !side.isCollidedOrOverflowed(others))
      free.push_back(side);
  }
  return free.empty() ? std::nullopt : std::optional(Get_ClosestGrid(free).position);
}

std::optional<int> GridPosWidth::Get_nearestFreePosition(std::span<const GridPosWidth> others) const {
  for (int distance = 0; distance < TOTAL_GRID_WIDTH; ++distance) {
    for (const int free : {position - distance, position + distance}) {
      if (!GridPosWidth{free, width}.isCollidedOrOverflowed(others)) return free;
    }
  }
  return std::nullopt;
}

// Gaps count as covered: 2..4 and 7..8 give position 2, width 7. The list must not be empty.
GridPosWidth Extension_GridPosWidth::Get_boundary(std::span<const GridPosWidth> others) {
  const int left = std::ranges::min(others, {}, &GridPosWidth::position).position;
  const int64_t right = std::ranges::max(others, {}, &GridPosWidth::rightEndPosition).rightEndPosition();
  return {left, static_cast<int>(right - left + 1)};
}
