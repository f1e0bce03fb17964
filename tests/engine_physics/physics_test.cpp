/*
 * Drops balls and boxes into the shared world and steps the physics by hand to check resting
 * heights, forces, pushing and overlap queries. Solid gives a node an enabled solid collider, and
 * Ground and Ball build on it. SimulateFor then drives Physics::Simulate in whole fixed steps, so
 * a result depends on the number of steps and not on frame timing.
 */
#include "Engine/Physics/Physics.h"

#include <gmock/gmock.h>

#include "support/Frames.h"

using namespace engine;
using testing::ElementsAre;

namespace {

template <class Shape>
Shape& Solid(Node& node) {
  // The node is off while the collider is added, so the collider is already solid when it first
  // becomes active.
  node.SetActive(false);
  auto& shape = node.Add<Shape>();
  shape.solid = true;
  node.SetActive(true);
  return shape;
}

BoxCollider2D& Ground() {
  auto& ground = Solid<BoxCollider2D>(World::Root().AddChild("ground"));
  // The box is 1 high and its centre lies at -0.5, which puts the upper face at y = 0.
  ground.size = {40, 1};
  ground.offset = {0, -0.5f};
  return ground;
}

// Placed only after it is enabled, as a pool does.
Rigidbody2D& Ball(Vec2 at, float mass = 1) {
  Node& node = World::Root().AddChild("ball", false);
  auto& body = node.Add<Rigidbody2D>();
  body.mass = mass;
  Solid<CircleCollider2D>(node);
  node.SetWorldPosition({at, 3});
  return body;
}

void SimulateFor(float seconds) {
  // Rounding keeps a quotient that falls just under a whole number from losing a step.
  for (long left = std::lround(seconds / Physics::kFixedStep); left > 0; --left) Physics::Simulate(Physics::kFixedStep);
}

Vec3 PlaceOf(const Component& thing) { return thing.GetNode().WorldPosition(); }

TEST(Physics, BodiesPileUpOnTheGroundAndOnlyWhenStepped) {
  Ground();
  const Rigidbody2D &lower = Ball({2, 1}), &upper = Ball({2, 4});
  StepSeconds(1);
  // Frames have passed but no Simulate call, so the ball must still hang at 4.
  EXPECT_EQ(PlaceOf(upper).y, 4);
  SimulateFor(3);
  EXPECT_NEAR(PlaceOf(lower).y, 0.5f, 0.03f);
  EXPECT_NEAR(PlaceOf(upper).y, 1.5f, 0.03f);
  EXPECT_EQ(PlaceOf(upper).z, 3);
}

TEST(Physics, AForceActsForOneStepOnTheMassThatWasAskedFor) {
  Rigidbody2D& ball = Ball({0, 50}, 2);
  ball.AddForce({100, 0});
  SimulateFor(0.2f);
  // One step of force 100 on mass 2 gives 100 / 2 * step; a force that lingered would add as much
  // again in each later step.
  EXPECT_NEAR(ball.Velocity().x, 100 * Physics::kFixedStep / 2, 1e-4f);
}

TEST(Physics, AWallThatIsMovedPushesWhatLiesInItsWay) {
  Ground();
  Node& wall = Solid<BoxCollider2D>(World::Root().AddChild("wall")).GetNode();
  const Rigidbody2D& ball = Ball({2, 0.5f});
  for (float x = 0; x < 4; x += 0.02f) {
    wall.SetWorldPosition({x, 0.5f, 0});
    Physics::Simulate(Physics::kFixedStep);
  }
  EXPECT_GT(PlaceOf(ball).x, 4.7f);
}

TEST(Physics, AReusedBodyStartsAtRestInAWorldThatStillHasItsGround) {
  BoxCollider2D& ground = Ground();
  Rigidbody2D& ball = Ball({0, 1});
  ball.SetVelocity({5, 0});
  SimulateFor(0.5f);
  ball.GetNode().SetActive(false);
  // With the only body switched off the query finds nothing, though the circle reaches the ground;
  // further down the ground must be found again.
  EXPECT_TRUE(Physics::OverlapCircle({0, 0}, 1).empty());

  ball.GetNode().SetActive(true);
  ball.GetNode().SetWorldPosition({-5, 2, 0});
  SimulateFor(2);
  // The earlier speed of 5 would carry the ball away from x = -5 if it survived the restart.
  EXPECT_NEAR(PlaceOf(ball).x, -5, 0.01f);
  EXPECT_THAT(Physics::OverlapCircle({-5, 0.2f}, 0.3f), ElementsAre(&ground, ball.GetNode().Get<Collider2D>()));
  EXPECT_THAT(Physics::OverlapCircle({0, 0.2f}, 0.3f), ElementsAre(&ground));
}

}  // namespace
