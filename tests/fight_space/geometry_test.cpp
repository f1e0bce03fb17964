/*
 * Checks the geometry of the fight without an arena: contact between shapes, how shapes follow
 * their node, the bookkeeping of ground ranges, and a node's flight along a curve. The flight
 * alone needs time to be stepped; the rest answers at once.
 */
#include <gmock/gmock.h>

#include <variant>

#include "Scenes/fight/core/Shapes.h"
#include "Scenes/fight/core/space/MoveAlongBezierCurve.h"
#include "Scenes/fight/core/space/RangeManager.h"
#include "support/Frames.h"
#include "support/LogCapture.h"

namespace {

using CollisionChecker::Check_Collision;

// Usual contact means that the x spans meet, edges included. Precise contact adds height and
// leaves out a point on the far edge, yet still counts a circle that touches a side. The circle at
// (2.8, 1.8) is about 1.13 from the corner (2, 1), more than its radius, so it meets the box in x
// alone.
TEST(Contact, IsJudgedInXAloneUnlessAskedToBePrecise) {
  using Shape = std::variant<Rect, KervoCircle, Vec2>;
  const Rect box{0, 0, 2, 1};
  const struct {
    const char* what;
    Shape other;
    bool usual, precise;
  } cases[] = {
      {"a rect far above, edge to edge", Rect{2, 5, 1, 1}, true, false},
      {"a rect over the corner", Rect{1, 0.5f, 2, 2}, true, true},
      {"a rect to the left", Rect{-1.1f, 0, 1, 1}, false, false},
      {"a circle that touches the side", KervoCircle(3, 0.5f, 1), true, true},
      {"a circle that touches the top", KervoCircle(1, 2, 1), true, true},
      {"a circle off the corner", KervoCircle(2.8f, 1.8f, 1), true, false},
      {"a circle over the lower left corner", KervoCircle(-0.5f, -0.5f, 1), true, true},
      {"a point on the far edge", Vec2(2, 0.5f), true, false},
      {"a point beyond it", Vec2(2.1f, 0.5f), false, false},
  };
  auto& shape = Spawn<RectCollisionInfo>();
  shape.size = box.Size();
  shape.offset = box.Center();
  for (const auto& c : cases) {
    std::visit(
        [&](const auto& other) {
          EXPECT_EQ(shape.CheckCollision(other), c.usual) << c.what;
          EXPECT_EQ(shape.CheckCollision(other, true), c.precise) << c.what;
        },
        c.other);
  }
  // Two circles that merely touch, 2 apart with radii of 1, do not count.
  EXPECT_FALSE(Check_Collision(KervoCircle(0, 0, 1), KervoCircle(2, 0, 1)));
  EXPECT_FALSE(Check_Collision(KervoCircle(0, 0, 1), KervoCircle(0, 5, 1))) << "circles are always precise";
}

TEST(Shapes, TakeTheirNodesPlaceAndScale) {
  auto& rect = Spawn<RectCollisionInfo>();
  rect.offset = {0.5f, 0};
  rect.GetNode().SetLocalPosition({10, 0, 0});
  rect.GetNode().SetLocalScale({2, 3, 1});
  // The offset is scaled too: 10 + 0.5 * 2 puts the centre at 11, and a width of 2 spans 10 to 12.
  // From 15 the edge is 3 away; 11 lies inside, so its distance is negative.
  EXPECT_EQ(rect.Rectangle(), (Rect{10, -1.5f, 2, 3}));
  EXPECT_EQ(CollisionChecker::Get_Edge_Distance_Between(Vec2(15, 0), &rect), 3);
  EXPECT_EQ(CollisionChecker::Get_Edge_Distance_Between(Vec2(11, 0), &rect), -1);

  auto& circle = rect.GetNode().Add<CircleCollisionInfo>();
  circle.radius = 0.5f;
  EXPECT_EQ(circle.Radius(), 1.5f);

  auto& box = rect.GetNode().Add<Box2dCollisionInfo>();
  box.boxCollider2d = &rect.GetNode().Add<BoxCollider2D>();
  // The order matters: the box has to be the one asked, since the rect answers no about it.
  EXPECT_TRUE(box.CheckCollision(&rect) && box.CheckCollision(&circle) && circle.CheckCollision(&rect));
  EXPECT_FALSE(rect.CheckCollision(&box));
}

TEST(GroundRanges, MergeSplitAndNeverKeepAnEmptyStretch) {
  using Ends = std::pair<float, float>;
  enum { kAdd, kCut };
  const struct {
    int change;
    float from, to;
    std::vector<Ends> left;
  } steps[] = {
      {kAdd, 4, 2, {{2, 4}}},
      {kAdd, 12, 15, {{2, 4}}},  // wholly outside
      {kAdd, 6, 8, {{2, 4}, {6, 8}}},
      {kAdd, 3, 7, {{2, 8}}},
      {kAdd, -5, 2, {{0, 2}, {2, 8}}},  // it only touches
      {kCut, 4, 5, {{0, 2}, {2, 4}, {5, 8}}},
      {kCut, 5, 6, {{0, 2}, {2, 4}, {6, 8}}},  // from the very edge
      {kCut, 1, 7, {{0, 1}, {7, 8}}},
  };
  // The steps build on one another within 0 to 10. Reversed ends are swapped, 3 to 7 joins its two
  // neighbours, and -5 to 2 is cut to 0 to 2 but stays separate.
  RangeManager ground(0, 10, 0, 1);
  for (const auto& step : steps) {
    step.change == kAdd ? ground.AddRange(step.from, step.to) : ground.RemoveRange(step.from, step.to);
    std::vector<Ends> ends;
    for (const Rect& rect : ground.rects()) ends.emplace_back(rect.x, rect.XMax());
    EXPECT_THAT(ends, testing::UnorderedElementsAreArray(step.left)) << step.from << " to " << step.to;
  }
}

TEST(CurvedFlight, ArrivesOnceThenLingersAndLeavesItsNodeClean) {
  const LogCapture log;
  // With a time of 0 the arrival is still told, but the node stays at 0.
  for (const float moveTime : {1.0f, 0.0f}) {
    Node& trail = engine::World::Root().AddChild("trail");
    auto* flight =
        MoveAlongBezierCurve::Attatch(&trail, MoveAlongBezierCurve::UpdateMode::Engine, {0, 0, 0}, {4, 0, 0}, moveTime);
    flight->autoDeactivate = true;
    flight->deactivateDelay = 0.5f;
    std::string told;
    flight->onFinishMove.Add([&] { told += "arrived "; });
    flight->onDeactivate.Add([&] { told += "gone"; });

    StepSeconds(moveTime + 0.25f);
    EXPECT_EQ(told, "arrived ");
    EXPECT_NEAR(trail.WorldPosition().x, moveTime > 0 ? 4 : 0, 0.15f);
    // The delay counts from the arrival: nothing more at 0.25 past it, gone by 0.75. The flight
    // has then taken itself off the node, so its pointer must not be used any longer.
    StepSeconds(0.5f);
    EXPECT_EQ(told, "arrived gone");
    EXPECT_FALSE(trail.IsActiveSelf());
    EXPECT_TRUE(trail.Components().empty());
  }
}

}  // namespace
