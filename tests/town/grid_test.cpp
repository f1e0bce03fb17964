/*
 * Pins down how the town's line is cut into cells half a unit apart, numbered -80 to 80, with
 * spans held as a first cell and a width. World positions are rounded to spans, and a span that
 * overlaps others is moved aside or sent to the nearest free place.
 */
#include <gtest/gtest.h>

#include "User/Town/GridPosWidth.h"

TEST(TownGrid, FindsTheNearestSpanWithHalvesGoingToTheEvenCell) {
  const struct {
    float x;
    int width, position;
  } cases[] = {{0, 11, -5}, {0.25f, 1, 0}, {0.75f, 1, 2}, {-0.75f, 1, -2}, {3.3f, 2, 6}};
  // A span of 2 at 3.3 has its middle at 6.6 cells, so its first cell is at 6.1, rounded to 6.
  for (const auto [x, width, position] : cases)
    EXPECT_EQ(GridPosWidth::Get_Grid_FromActualPos(x, width).position, position) << x;
  EXPECT_EQ((GridPosWidth{6, 2}.Get_ActualCenterPos()), 3.25f);
}

// In the fifth case the block to clear is 0 to 4. Moving left to -4 costs five cells and right to
// 5 only four, so 5 wins.
TEST(TownGrid, SnapsOnlyBesideTheWholeBlockThatItOverlaps) {
  const struct {
    const char* why;
    GridPosWidth span;
    std::vector<GridPosWidth> others;
    std::optional<int> position;
  } cases[] = {
      {"touching is free", {1, 4}, {{5, 2}}, 1},
      {"the nearer side", {3, 4}, {{5, 2}}, 1},
      {"the other side when that is taken", {3, 4}, {{5, 2}, {0, 2}}, 7},
      {"left on a tie", {1, 2}, {{0, 4}}, -2},
      {"past all that it overlaps", {1, 4}, {{0, 2}, {4, 1}}, 5},
      {"ten cells at most", {9, 1}, {{0, 19}}, -1},
      {"not eleven", {10, 1}, {{0, 21}}, std::nullopt},
      {"both sides taken", {3, 2}, {{3, 2}, {1, 1}, {6, 1}}, std::nullopt},
      {"never out of the town", {80, 1}, {{77, 4}}, 76},
      {"pulled in at the right", {79, 4}, {}, 77},
      {"pulled in at the left", {-81, 1}, {}, -80},
      {"but not onto another", {79, 4}, {{77, 1}}, std::nullopt},
  };
  for (const auto& [why, span, others, position] : cases)
    EXPECT_EQ(span.Get_validSnapPosition(others), position) << why;
}

// From -2 the free place at -15 is 13 cells away, further than snapping would go, and the one at
// 41 is 43 away.
TEST(TownGrid, TheNearestFreePlaceMayBeAnywhereOnTheLine) {
  const std::vector<GridPosWidth> kitchenAndBenches = {{-5, 11}, {-10, 5}, {6, 5}, {11, 30}};
  EXPECT_EQ((GridPosWidth{-2, 5}.Get_nearestFreePosition(kitchenAndBenches)), -15);
  EXPECT_EQ((GridPosWidth{-2, 2}.Get_nearestFreePosition(std::vector<GridPosWidth>{{-5, 11}})), -7);
  EXPECT_EQ((GridPosWidth{30, 5}.Get_nearestFreePosition(kitchenAndBenches)), 41);
  EXPECT_EQ((GridPosWidth{0, 5}.Get_nearestFreePosition(std::vector{GridPosWidth::Get_totalGrid()})), std::nullopt);
}
