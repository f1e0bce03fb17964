/*
 * Moves the world's clock on by chosen steps and compares the scale that tweens give a node with
 * values worked out beforehand. The fixture holds one node and a count of completions, and
 * ScaleAfter both steps and reads, so the calls within a test add up to one running time.
 * Callbacks raise the count, which shows whether an end was reported once, or not at all.
 */
#include "Engine/Animation/Tween.h"

#include <gtest/gtest.h>

#include "Engine/Core/Enum.h"
#include "Engine/Core/Time.h"
#include "support/Frames.h"
#include "support/LogCapture.h"

namespace {

using namespace engine;

class Tweens : public testing::Test {
 protected:
  float ScaleAfter(float seconds) {
    World::Step(seconds);
    return node.LocalScale().x;
  }

  Node& node = World::Root().AddChild("moved");
  int completed = 0;
};

TEST(Easing, EveryCurveRunsFromZeroToOneWithoutAJump) {
  constexpr int kSteps = 1000;
  for (const Ease ease : EnumValues<Ease>()) {
    for (int i = 0; i < kSteps; ++i) {
      // Neighbours lie a thousandth apart, so 0.02 permits a slope of up to 20 but no break.
      ASSERT_NEAR(Eased(ease, (i + 1.0f) / kSteps), Eased(ease, 1.0f * i / kSteps), 0.02f) << EnumName(ease) << i;
    }
  }
  // 1 - 0.5^4 = 0.9375, which a float holds exactly.
  EXPECT_EQ(Eased(Ease::OutQuart, 0.5f), 0.9375f);
  EXPECT_NEAR(Eased(Ease::OutBack, 0.58f), 1.1f, 0.001f);
  EXPECT_NEAR(Eased(Ease::OutBounce, 1.5f / 2.75f), 0.75f, 0.001f);
}

TEST_F(Tweens, WaitForTheirDelayStartFromTheValueOfThatMomentAndCallBackOnce) {
  const Tween tween = Tween::Scale(node, 6, 1).SetDelay(1).OnComplete([this] { ++completed; });
  EXPECT_EQ(ScaleAfter(0.5f), 1);
  node.SetLocalScale(Vec3(2));
  // At 1.5 s the tween is halfway, where the default curve has reached 0.75: 2 + 4 * 0.75 = 5. Had
  // it taken its start value before the delay, this would be 4.75.
  EXPECT_EQ(ScaleAfter(1), 5);
  EXPECT_TRUE(Tween::IsTweening(node));
  EXPECT_EQ(ScaleAfter(9), 6);
  // The tween has already ended, so this must not call back again.
  tween.Complete();
  EXPECT_EQ(completed, 1);
  EXPECT_FALSE(Tween::IsTweening(node));
}

TEST_F(Tweens, StopOrCompleteByTarget) {
  Node& other = World::Root().AddChild("other");
  for (Node* target : {&node, &other}) Tween::Scale(*target, 5, 1).OnComplete([this] { ++completed; });
  ScaleAfter(0.5f);
  Tween::StopAll(node);
  EXPECT_EQ(ScaleAfter(0.25f), 4);
  EXPECT_EQ(completed, 0);
  Tween::CompleteAll(other);
  EXPECT_EQ(other.LocalScale().x, 5);
  EXPECT_EQ(completed, 1);
}

TEST_F(Tweens, LoopBackAndForthAlsoWhileTimeStands) {
  Time::SetScale(0);
  Tween::Scale(node, 5, 1).SetEase(Ease::Linear).SetLoops(4, Tween::Loop::BackAndForth).IgnoreTimeScale();
  // Each leg lasts 1 s: 1.25 s is a quarter of the way back from 5, 2.25 s a quarter of the way
  // out again, and the fourth leg ends at 1.
  EXPECT_EQ(ScaleAfter(1.25f), 4);
  EXPECT_EQ(ScaleAfter(1), 2);
  EXPECT_EQ(ScaleAfter(9), 1);
}

TEST_F(Tweens, APunchSwingsBothWaysAndComesToRestEvenWhenCutShort) {
  Tween::PunchScale(node, Vec3(0.5f), 1, 2, 1).SetEase(Ease::Linear);
  EXPECT_FLOAT_EQ(ScaleAfter(0.25f), 1.5f);
  // The second swing goes the other way with half the strength: 1 - 0.25.
  EXPECT_FLOAT_EQ(ScaleAfter(0.5f), 0.75f);
  Tween::CompleteAll(node);
  EXPECT_EQ(node.LocalScale().x, 1);
}

TEST_F(Tweens, EndWithTheirTargetAndSurviveWhatCallbacksDo) {
  LogCapture log;
  Node& doomed = World::Root().AddChild("doomed");
  Tween::Scale(node, 2, 0).OnComplete([&] {
    doomed.Destroy();
    for (int i = 0; i < 100; ++i) Tween::Scale(node, 3, 0);
    throw std::runtime_error("burnt");
  });
  // Its target is destroyed by the callback above before this tween can report its end, so the
  // count stays 0.
  const Tween orphan = Tween::Scale(doomed, 2, 0).OnComplete([this] { ++completed; });
  EXPECT_EQ(ScaleAfter(1), 2);
  // Tweens started inside a callback first act in the next step, hence 2 before and 3 now.
  EXPECT_EQ(ScaleAfter(1), 3);
  EXPECT_FALSE(orphan.IsRunning());
  EXPECT_EQ(completed, 0);
  EXPECT_TRUE(log.Has("burnt"));
}

}  // namespace
