#pragma once

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <span>

// A span of whole cells on the line along which furniture stands. Cell 0 is the middle of the town.
struct GridPosWidth {
  static constexpr float ACTUAL_RADIUS = 40;  // world units
  static constexpr float LENGTH_PER_GRID = 0.5f;
  static constexpr int TOTAL_GRID_RADIUS = static_cast<int>(ACTUAL_RADIUS / LENGTH_PER_GRID);
  static constexpr int TOTAL_GRID_WIDTH = 2 * TOTAL_GRID_RADIUS + 1;

  static GridPosWidth Get_totalGrid() { return {-TOTAL_GRID_RADIUS, TOTAL_GRID_WIDTH}; }
  static int Get_GridWidth_FromActualWidth(float actualWidth) {
    return static_cast<int>(std::ceil(actualWidth / LENGTH_PER_GRID));
  }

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

  int position = 0;  // the leftmost cell
  int width = 1;
};
