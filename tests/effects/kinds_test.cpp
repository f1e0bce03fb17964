/*
 * Covers the effects that stretch between two places: ropes, trap ropes, lines and lightning. Each
 * is given its ends and stepped by fixed times while its tip, length or points are read back. The
 * tests also pin when each one leaves, be it because an end is gone, because it has shrunk to its
 * root, or because it was stopped.
 */
#include "Effects.h"
#include "Engine/Draw/LineRenderer.h"
#include "Engine/Draw/SpriteRenderer.h"
#include "Engine/Input/Input.h"
#include "Engine/Particles/ParticleSystem.h"
#include "Presentation/Effects/FxElementLightening.h"
#include "Presentation/Effects/FxElementRope.h"
#include "Presentation/Effects/FxLineElement.h"
#include "support/LogCapture.h"

namespace {

TEST(Rope, FollowsBothEndsUntilOneIsGone) {
  auto& rope = *FromEffects("monster/s3/boss006/rope").Get<FxElementRope>();
  Node &from = NodeAt({1, 1, 0}), &to = NodeAt({2, 1, 0});
  rope.Play(from, to);
  from.SetLocalPosition({5, 5, 0});
  StepFrames();
  EXPECT_AT(rope.GetNode().WorldPosition(), 5, 5, 0);
  EXPECT_AT(rope.ropeTip->WorldPosition(), 2, 1, 0);
  // The tiling follows the length: from (5, 5) to (2, 1) is 3 by 4, hence 5.
  EXPECT_EQ(rope.ropeLineRenderer->tiling.y, 5);
  to.Destroy();
  EXPECT_EQ(StepsUntilInactive(rope.GetNode(), 0.1f), 1);
}

TEST(TrapRope, ShootsOutComesBackAndStops) {
  auto& rope = *FromEffects("hero/009/trap_rope").Get<FxElementTrapRope>();
  Node &from = NodeAt({0, 0, 0}), &to = NodeAt({4, 0, 0});
  Steps(1, 0.25f);
  rope.Play(from, to, 1, 0.5f);
  std::vector<float> lengths;
  // The bound of 20 readings ends the loop for a rope that does not stop, and the comparison then
  // fails.
  for (; rope.GetNode().IsActiveSelf() && lengths.size() < 20; Steps(1, 0.25f)) {
    lengths.push_back(rope.ropeTip->LocalPosition().x);
  }
  // Read each quarter second: one unit a step on the way out, so 4 units take 1 second, then a
  // stay at 4, then back at two units a step. The last 0 is read before the step that switches the
  // rope off.
  EXPECT_EQ(lengths, (std::vector<float>{0, 1, 2, 3, 4, 4, 4, 2, 0, 0}));

  rope.GetNode().SetActive(true);
  rope.Play(from, to, 0, 0);
  EXPECT_EQ(StepsUntilInactive(rope.GetNode(), 0.25f), 2) << "no time at all";

  rope.GetNode().SetActive(true);
  rope.Play(from, to, 9, 9);
  // Times of 9 would keep the rope out far longer, so leaving in step 1 is due to the target,
  // which need only be inactive, not destroyed.
  to.SetActive(false);
  EXPECT_EQ(StepsUntilInactive(rope.GetNode(), 0.25f), 1) << "the target left";
}

TEST(Line, ReachesItsTargetAndShrinksBackToItsRoot) {
  for (const char* path : {"public/aim_line", "public/boss_beam"}) {
    auto& line = *FromEffects(path).Get<FxLineElement>();
    line.GetNode().SetLocalPosition({1, 0, 0});
    line.UpdateLineEnd({-2, 4, 0});
    EXPECT_AT(line.lineEndPos(), -2, 4, 0) << path;
    // The root stays unturned exactly for the kind that turns its line instead.
    EXPECT_EQ(line.GetNode().LocalEuler() == Vec3(0), line.lookAtRoot == FxLineElement::LookAtRoot::Line);
    // From (1, 0) to (-2, 4) is 3 by 4, so the shapes become 5 long.
    for (const auto& system : line.shapesToScale) EXPECT_EQ(system->ShapeScale().z, 5);

    line.ShirinkAndStop(1);
    // A second request must not replace the first: with 9 seconds instead of 1, the tip would not
    // be halfway, at (-0.5, 2), after half a second.
    line.ShirinkAndStop(9);
    Steps(1, 0.5f);
    EXPECT_AT(line.lineEndPos(), -0.5f, 2, 0) << path;
    Steps(1, 0.5f);
    EXPECT_AT(line.lineEndPos(), 1, 0, 0) << path;
    EXPECT_FALSE(line.isPlaying());
  }
}

TEST(Line, ItsTestAidFollowsThePointerInTestModeAndLeavesOtherwise) {
  const char* text =
      R"({"extends": "prefabs/effect/public/aim_line", "FxLineTest": {"lineEndObj": "end"}, "/end": {}})";
  auto& fight = Spawn<FakeFight>();
  LogCapture log;
  Node& misplaced = FromText(text);
  StepFrames();
  EXPECT_TRUE(log.Has("test fx에 테스트 스크립트가"));

  fight.testMode = true;
  Node& tried = FromText(text);
  engine::Input::MovePointer({300, 100});
  StepFrames();
  // FakeFight divides the pointer's (300, 100) by 100. The first line stays where it was, although
  // test mode is on by now.
  EXPECT_AT(tried.Get<FxLineElement>()->lineEndPos(), 3, 1, 0);
  EXPECT_AT(misplaced.Get<FxLineElement>()->lineEndPos(), 0, 0, 1);
}

TEST(Lightning, ZigzagsWithAPointForEachStretchAndEndsWithItsLastStrand) {
  auto& bolt = *FromEffects("public/lightning").Get<FxElementLightening>();
  const auto& line = *bolt.lightenings[0]->GetNode().Get<engine::LineRenderer>();
  bolt.SetEndPoint({3, 0, 0});
  bolt.Play();
  ASSERT_EQ(line.points.size(), 8);
  EXPECT_AT(line.points.back(), 3, 0, 0);
  // Neighbours lie on opposite sides of the axis, so the product of their heights is negative. The
  // two end points are left out.
  for (int i = 1; i < 6; ++i) EXPECT_LT(line.points[i].y * line.points[i + 1].y, 0);
  EXPECT_GT(StepsUntilInactive(bolt.GetNode(), 0.1f), 3);

  bolt.GetNode().SetActive(true);
  bolt.SetEndPoint({1, 0, 0});
  bolt.Play();
  std::vector<float> widths;
  for (const auto& key : line.widthCurve.keys) widths.push_back(key.value);
  // The nearer end needs fewer keys, and none of the longer first bolt's may remain.
  EXPECT_EQ(widths, (std::vector<float>{0, 1, 0, 1, 0}));
  bolt.Stop();
  EXPECT_EQ(StepsUntilInactive(bolt.GetNode(), 0.1f), 1);
}

}  // namespace
