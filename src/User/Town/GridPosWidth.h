#pragma once

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdint>
#include <optional>
#include <span>
#include <vector>

// A span of whole cells on the line along which furniture stands. Cell 0 is the middle of the town.
struct GridPosWidth {
  static constexpr float ACTUAL_RADIUS = 40;  // world units
  static constexpr float LENGTH_PER_GRID = 0.5f;
  static constexpr int TOTAL_GRID_RADIUS = static_cast<int>(ACTUAL_RADIUS / LENGTH_PER_GRID);
  static constexpr int TOTAL_GRID_WIDTH = 2 * TOTAL_GRID_RADIUS + 1;
  static constexpr float ACTUAL_MAX_SNAP_DISTANCE = 5;
  static constexpr int MAX_SNAP_DISTANCE = static_cast<int>(ACTUAL_MAX_SNAP_DISTANCE / LENGTH_PER_GRID);

  static GridPosWidth Get_totalGrid() { return {-TOTAL_GRID_RADIUS, TOTAL_GRID_WIDTH}; }
  static int Get_GridWidth_FromActualWidth(float actualWidth) {
    return static_cast<int>(std::ceil(actualWidth / LENGTH_PER_GRID));
  }

  static float Get_ActualPosition(int gridPos) { return LENGTH_PER_GRID * static_cast<float>(gridPos); }
  static float Get_ActualWidth(int gridWidth) { return LENGTH_PER_GRID * static_cast<float>(gridWidth); }
  // The span of that width whose middle is nearest; halves go to the even cell.
  static GridPosWidth Get_Grid_FromActualPos(float actualPos, int gridWidth);

  float Get_ActualCenterPos() const { return Get_ActualPosition(position) + Get_ActualWidth(width - 1) * 0.5f; }
  float Get_ActualWidth() const { return Get_ActualWidth(width); }

  // Wide enough for any position that a pasted layout may hold.
  int64_t rightEndPosition() const { return int64_t{position} + width - 1; }
  bool isIncluded(GridPosWidth other) const {
    return position >= other.position && rightEndPosition() <= other.rightEndPosition();
  }
  bool isInsideTotalGrid() const { return isIncluded(Get_totalGrid()); }
  bool isCollided(GridPosWidth other) const {
    return rightEndPosition() >= other.position && other.rightEndPosition() >= position;
  }
  bool isCollided(std::span<const GridPosWidth> others) const {
    return std::ranges::any_of(others, [this](GridPosWidth other) { return isCollided(other); });
  }
  bool isCollidedOrOverflowed(std::span<const GridPosWidth> others) const {
    return !isInsideTotalGrid() || isCollided(others);
  }

  // Where it may stand instead: here, just inside the town, or just beside the whole block that it overlaps.
  std::optional<int> Get_validSnapPosition(std::span<const GridPosWidth> others) const;
  // The nearest free place of the whole line, the left one on a tie.
  std::optional<int> Get_nearestFreePosition(std::span<const GridPosWidth> others) const;
  int Get_innerSnapPosition(GridPosWidth other) const;
  // Left, then right.
  std::array<GridPosWidth, 2> Get_outerSnapPosition(GridPosWidth other) const;
  std::vector<GridPosWidth> Get_collidingGrids(std::span<const GridPosWidth> others) const;
  // Its own width at the nearest position of some, of equals the first.
  GridPosWidth Get_ClosestGrid(std::span<const GridPosWidth> others) const;

  bool operator==(const GridPosWidth&) const = default;

  int position = 0;  // the leftmost cell
  int width = 1;
};

namespace Extension_GridPosWidth {
// The span that covers all of some.
GridPosWidth Get_boundary(std::span<const GridPosWidth> others);
}  // namespace Extension_GridPosWidth
