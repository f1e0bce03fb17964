/*
 * Moves a small monster through its physics component and compares where it ends up with a
 * distance worked out by hand. Body comes first, since it sets the actor that At and the tests
 * read. Pushes, walks, throws, lifts and blocks all run on the fight's clock, which some tests
 * slow down or pause. The last ones turn to shapes and falling rigid bodies.
 */
#include "Engine/Draw/Camera.h"
#include "Engine/Input/HitTest.h"
#include "Scenes/fight/core/Mover.h"
#include "Scenes/fight/core/Shapes.h"
#include "Scenes/fight/core/fight_stage.h"
#include "arena/Arena.h"

namespace {

class Moving : public Arena {
 protected:
  using Newton = fight_actorComp_physics_newton;

  Newton& Body(float x) {
    actor = Idle(Monster("monster_000_small", x));
    return dynamic_cast<Newton&>(*actor->physics);
  }
  Vec2 At() const { return actor->Position(); }

  fight_actor_animate* actor = nullptr;
};

TEST_F(Moving, AKnockBackLandsExactlyAtAnyFrameRate) {
  Newton& body = Body(0);
  // With frames of 0.3 a push of 0.5 ends inside the second one. Evenly, at 6 a second, two full
  // frames would give 3.6, so the last step has to be cut to land on 3.
  for (const float frameTime : {1 / 60.0f, 1 / 30.0f, 0.3f}) {
    for (const bool constant : {false, true}) {
      for (const float distance : {3, -3}) {
        step = frameTime;
        Place(actor, 1);
        EXPECT_EQ(body.SetVelocityXByDistanceConstant(distance, 0.5f, true, constant), 0.5f);
        RunFrames(1);
        EXPECT_LT(std::abs(At().x - 1), 3);
        RunFor(1);
        EXPECT_NEAR(At().x, 1 + distance, 1e-5f) << frameTime << (constant ? " evenly" : " slowing");
      }
    }
  }
}

TEST_F(Moving, WalkingLastsOneStepAndAWindUntilItIsTakenAway) {
  Newton& body = Body(0);
  body.SetVelocityX(2, false);
  // Three frames but one step of movement: a walking speed has to be set anew for the next frame.
  RunFrames(3);
  EXPECT_FLOAT_EQ(At().x, 2 * kStep);
  body.SetAdditionalVelocityX(-1);
  RunFor(1);
  EXPECT_FLOAT_EQ(At().x, 2 * kStep - 1);
}

TEST_F(Moving, OnlyTheDeadLeaveThePlayArea) {
  Newton& body = Body(8);
  body.SetVelocityXByDistance(5, 0.5f, true);
  RunFor(1);
  // The push would end at 13. The limit is the edge at 10 less the body's offset; once dead, the
  // body goes the full 5 on from there.
  EXPECT_FLOAT_EQ(At().x, 10 - body.snapOffsetX);

  actor->isDead = true;
  body.SetVelocityXByDistance(5, 0.5f, true);
  RunFor(1);
  EXPECT_FLOAT_EQ(At().x, 15 - body.snapOffsetX);
}

TEST_F(Moving, AFieldThatIsNarrowerThanABodyHasOnePlaceForIt) {
  // An offset of 0.5 to both sides needs a width of 1 and the field has 0.6, so the two limits
  // cross. The body must settle in the middle and not jump between them.
  Body(0).snapOffsetX = 0.5f;
  Rect area = Fight().play_area_rect();
  area.width = 0.6f;
  Fight().stage->SetPlayAreaRect(area);
  for (int i = 0; i < 3; ++i) {
    RunFrames(1);
    EXPECT_NEAR(At().x, area.Center().x, 1e-5f);
  }
}

TEST_F(Moving, BlocksRefuseOnlyTheirKindOfMoveAndRunOnFightTime) {
  Newton& body = Body(0);
  // The first flag blocks own moves, the second those from outside. Without a duration the block
  // stays until it is lifted or reset.
  const int rooted = body.BlockMove(true, false);
  EXPECT_EQ(body.SetVelocityXByDistance(1, 0.5f, false), Newton::kRefused);
  EXPECT_EQ(body.SetVelocityXByDistance(1, 0.5f, true), 0.5f);
  EXPECT_EQ(body.BlockMove(true, true, 0), Newton::kNoBlock);

  body.BlockMove(false, true, 1);
  Fight().time->SetTimescale(0.5f);
  // At half speed the block of 1 second takes 2: still there at 1.9, gone at 2.1.
  RunFor(1.9f);
  EXPECT_TRUE(body.moveExternalBlocked());
  RunFor(0.2f);
  EXPECT_FALSE(body.moveExternalBlocked());
  EXPECT_TRUE(body.moveSelfBlocked());

  body.ResetAllMoveBlockInfos();
  body.BlockMove(true, false);
  EXPECT_FALSE(body.UnblockMove(rooted)) << "an old id lifts no new block";
}

TEST_F(Moving, AThrowPassesItsAimAndStopsWhereItLands) {
  Newton& body = Body(0);
  body.MoveParabolasUntilGrounded({0, 0}, {3, 2}, 1, true);
  RunFor(1);
  EXPECT_NEAR(At().x, 3, 0.01f);
  EXPECT_NEAR(At().y, 2, 0.01f);
  EXPECT_FALSE(body.Grounded());

  ASSERT_TRUE(RunUntil([&] { return body.Grounded(); }, 1));
  const float landed = At().x;
  RunFor(2);
  EXPECT_EQ(At().y, 0);
  EXPECT_NEAR(At().x, landed, 0.05f);
}

TEST_F(Moving, AThrowThatCannotBeWorkedOutIsRefused) {
  Newton& body = Body(0);
  // A throw in no time has no finite speed, and without gravity one that rises would not come
  // down.
  EXPECT_EQ(body.MoveParabolas({0, 0}, {3, 0}, 0, true), Newton::kRefused);
  body.SetGravityModifier(0);
  EXPECT_EQ(body.MoveParabolasUntilGrounded({0, 0}, {3, 1}, 1, true), Newton::kRefused);
  RunFor(1);
  EXPECT_EQ(At(), Vec2(0));
}

TEST_F(Moving, ALiftEndsAtItsHeightAndThenGravityTakesOver) {
  Newton& body = Body(0);
  body.SetVelocityYByDistance(2, 0.5f, true);
  RunFrames(33);
  EXPECT_FLOAT_EQ(At().y, 2);
  RunFor(1);
  EXPECT_TRUE(body.Grounded());
}

TEST_F(Moving, NobodyMovesOrGathersSpeedInAPause) {
  Newton& body = Body(0);
  body.SetVelocityXByDistance(3, 0.5f, true);
  body.SetAdditionalVelocityY(1);
  RunFrames(8);
  Fight().OnClick_Pause();
  const Vec2 before = At();
  // Speed is compared as well, since gravity gathered during a pause would show only after it.
  const float speed = body.currentVelocityY();
  RunFor(1);
  EXPECT_EQ(At(), before);
  EXPECT_EQ(body.currentVelocityY(), speed);
}

TEST_F(Moving, ASimpleMoverKeepsItsVelocityUpToTheWallAndTheGround) {
  Body(8).SetEnabled(false);
  actor->GetNode().SetWorldPosition({8, 1, 0});
  auto& simple = actor->GetNode().Add<fight_actorComp_physics_simple>();
  simple.Initialize();
  simple.SetVelocityX(2, false);
  simple.SetVelocityY(-1, false);
  RunFor(0.5f);
  EXPECT_EQ(At(), Vec2(9, 0.5f));
  // Unchecked, 1.5 seconds from (8, 1) would lead to (11, -0.5). This mover stops at the edge
  // itself, without an offset.
  RunFor(1);
  EXPECT_EQ(At(), Vec2(10, 0));
  EXPECT_TRUE(simple.Grounded());
}

TEST_F(Moving, ShapesTurnWithTheirActor) {
  Body(0);
  // Added inactive, so that its shapes are in place when it is switched on.
  auto& holder = actor->GetNode().AddChild("arm", false).Add<fight_actorcomp_animate_colliderholder_character>();
  holder.moveCol = holder.hurtCol = &holder.GetNode().Add<RectCollisionInfo>();
  holder.hurtCol->offset = {2, 1};
  holder.GetNode().SetActive(true);
  // Turning to -1 twice must mirror once: the centre stays at -2, then returns to 2.
  for (const float direction : {-1, -1, 1}) {
    holder.OnDirectionChanged(direction);
    EXPECT_EQ(holder.hurtCollision()->Center(), Vec2(2 * direction, 1));
  }
}

TEST_F(Moving, ABoxBehindTheFieldCountsWhereItIsSeen) {
  // Twice as far from the camera as the field is.
  const Vec3 eye = Fight().stage->fight_camera->GetNode().WorldPosition();
  auto& distant = Fight().stage->GetNode().AddChild("distant").Add<BoxCollisionInfo>();
  distant.boxCollider = &distant.GetNode().Add<engine::TouchBox>();
  // Twice the depth halves what is seen: x 8 appears at 4, and a box 1 wide covers 3.75 to 4.25.
  distant.GetNode().SetWorldPosition({8, eye.y, -eye.z});
  EXPECT_NEAR(distant.AABB().x, 3.75f, 0.01f);
  EXPECT_TRUE(distant.CheckCollision(Vec2(4, eye.y), true));
  EXPECT_FALSE(distant.CheckCollision(Vec2(4, eye.y + 1), true));
  EXPECT_FALSE(distant.CheckCollision(Vec2(8, eye.y)));
}

TEST_F(Moving, RigidBodiesFallOnFightTime) {
  Node& bomb = Fight().stage->GetNode().AddChild("bomb");
  bomb.SetWorldPosition({0, 6, 0});
  const auto& rigid = bomb.Add<engine::Rigidbody2D>();
  Fight().time->SetTimescale(0.5f);
  RunFor(1);
  // One second at half speed is 0.5 of falling, hence half of gravity.
  EXPECT_NEAR(rigid.Velocity().y, engine::Physics::kGravity.y / 2, 0.2f);
  Fight().OnClick_Pause();
  const float height = bomb.WorldPosition().y;
  RunFor(1);
  EXPECT_LT(height, 5);
  EXPECT_EQ(bomb.WorldPosition().y, height);
}

}  // namespace
