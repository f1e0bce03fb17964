/*
 * Checks the numeric helpers at their limits: interpolation, angles, whole numbers, a binary
 * search and the search for a free place in a row.
 */
#include <gtest/gtest.h>

#include <numbers>

#include "Utilities/Math/Easing.h"
#include "Utilities/Math/MathHelper.h"
#include "Utilities/Math/PosWidthPair.h"
#include "Utilities/Math/Vectors.h"

namespace {

using namespace MathHelper;

TEST(Math, InterpolatesWithinItsLimits) {
  // The amount is capped at 1 but not at 0, so -1 runs backwards past the start.
  EXPECT_EQ(Lerp(0, 10, 2), 10);
  EXPECT_EQ(Lerp(0, 10, -1), -10);
  EXPECT_EQ(Lerp(0, 100, 0.5, 1), 50);
  // The fourth argument is the smallest step: 1 percent of 10 would move 0.1, so it moves 1. The
  // next line shows that the step stops at the target.
  EXPECT_EQ(Lerp(10, 0, 0.01, 1), 9);
  EXPECT_EQ(Lerp(0, 0.5, 0.5, 1), 0.5);
  EXPECT_EQ(SmoothStep(0, 32, 0.25), 5);
  EXPECT_EQ(CatmullRom(0, 1, 4, 9, 0.5), 2.25);
  // With crossed limits the lower one wins.
  EXPECT_EQ(Clamp(5, 3, 1), 3);
  EXPECT_EQ(QuadraticEase.Get(-1), -3);
  EXPECT_EQ(QuadraticEase.Get(2), 1);
  EXPECT_EQ(QuarticEase.Get(0.5f), 0.9375f);
  EXPECT_EQ(EasingFactory::Create(static_cast<EaseType>(7)).Get(2), 2);
  EXPECT_TRUE(IsApproximatelyEqual(1, 1 + 1e-12));
  // The tolerance is relative, so next to 0 even a tiny difference counts.
  EXPECT_FALSE(IsApproximatelyEqual(0, 1e-12));
}

TEST(Math, AnglesGoTheRightWayRound) {
  EXPECT_NEAR(WrapAngle(1.5 * std::numbers::pi), -std::numbers::pi / 2, 1e-6);
  // The range leaves out -pi and includes pi.
  EXPECT_EQ(WrapAngle(-std::numbers::pi_v<float>), std::numbers::pi_v<float>);
  EXPECT_FLOAT_EQ(GetEulerAngle({0, 0, 1}, {1, 0, 0}), 90);
  EXPECT_FLOAT_EQ(GetEulerAngle({0, 0, 1}, {-1, 0, 0}), 270);
  EXPECT_FLOAT_EQ(Extension_KervoVector::Rotate({1, 0}, 90).y, 1);
  EXPECT_EQ(Swizzle<"wxyz">(engine::Vec4(1, 2, 3, 4)), engine::Vec4(4, 1, 2, 3));
}

TEST(Math, WholeNumbersDivideAndMultiply) {
  EXPECT_EQ(GCD(std::array{12, 18, 27}), 3);
  EXPECT_EQ(LCM(std::array{4, 6, 10}), 60);
  EXPECT_EQ(LCM(0, 0), 0);
}

TEST(BinarySearch, FindsTheLastPassingNumberAlsoWhereFloatsAreTooCoarse) {
  // 16,777,217 is the first whole number a float cannot hold, and INT32_MAX requires a midpoint
  // that does not overflow.
  for (const int last : {0, 7, 16'777'217, 2'000'000'001, INT32_MAX}) {
    EXPECT_EQ(BinarySearcher::CustomFuction(0, INT32_MAX, [last](int x) { return x <= last; }), last);
  }
  // When nothing passes, the lower bound comes back, just as if only 3 had passed.
  EXPECT_EQ(BinarySearcher::CustomFuction(3, 10, [](int) { return false; }), 3);
}

TEST(Intervals, SuggestTheNearestPlaceThatFits) {
  // A pair is a centre and a width, so the row runs from -10 to 10 and a piece of width 2 fits
  // from -9 to 9.
  constexpr PosWidthPair kRow{0, 20};
  const struct {
    const char* what;
    float position;
    std::vector<PosWidthPair> others;
    bool mustMove;
    std::optional<float> suggestion;
  } cases[] = {
      {"touching is no collision", 0, {{2, 2}}, false, {}},
      {"the nearer side", 0, {{1.5f, 2}}, true, -0.5f},
      {"the right side on a tie", 0, {{0, 2}}, true, 2},
      {"the far side when the near one is taken", 0.5f, {{0, 2}, {3, 2}}, true, -2},
      {"around all that are in the way", 0, {{-1, 1}, {1.5f, 2}}, true, -2.5f},
      {"no room", 0, {{0, 17}}, true, {}},
      {"back into the row", -30, {}, true, -9},
      {"flush with the end is not inside", 9, {}, true, 9},
      {"the end is taken", 30, {{9, 2}}, true, {}},
  };
  for (const auto& [what, position, others, mustMove, suggestion] : cases) {
    // Starts with a value no case expects, so the call has to overwrite it, also when there is no
    // suggestion.
    std::optional<float> snap = 99;
    EXPECT_EQ((PosWidthPair{position, 2}.isCollided_withSnapPosition(others, kRow, snap)), mustMove) << what;
    EXPECT_EQ(snap, suggestion) << what;
  }
}

}  // namespace
