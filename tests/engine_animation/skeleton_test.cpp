/*
 * Checks how skeletons play, queue, mix and draw their animations. The first group works on a
 * stick figure with short animations, moved by hand: Play or Queue fills a numbered track, and
 * Advance moves the time, poses the bones and calls the listeners, so bones are read after it. The
 * Cast tests load figures by name and mostly look at them as a whole, over many frames, in a batch
 * or on the screen. The last one reads faulty bodies and compares the complaints.
 */
#include <glm/geometric.hpp>

#include "Engine/Assets/Template.h"
#include "Engine/Draw/Batch.h"
#include "support/Frames.h"
#include "support/LogCapture.h"
#include "support/Pictures.h"
#include "support/StickFigure.h"

using namespace engine;
using testing::HasSubstr;

namespace {

// Turning the argument into a Vec2 drops a z, so that bone positions, world positions and vertices
// can all be compared. The listener prints the place, as the matcher has no description of its
// own.
MATCHER_P2(IsAt, x, y, "") {
  *result_listener << "is at " << arg.x << ", " << arg.y;
  return glm::distance(Vec2(arg), Vec2(x, y)) < 0.002f;
}

// Both listeners write to one string, which shows events and finished cycles in their common
// order: an event as "half ", a finished animation as "Slide! ".
struct SkeletonTest : testing::Test {
  SkeletonTest() {
    stick.OnEvent.Add([this](const SkeletonEvent& event) { heard += event.text + " "; });
    stick.OnComplete.Add([this](const std::string& name) { heard += name + "! "; });
  }
  Vec2 At(std::string_view bone) { return stick.FindBone(bone)->Position(); }

  Skeleton& stick = SpawnStick();
  std::string heard;
};

TEST_F(SkeletonTest, ALoopRunsOnFromItsLastKeyToItsFirst) {
  stick.Play("Swing", true);
  // Advance(0) poses the bones without moving the time. The heights repeat after four steps of
  // 0.25, so a cycle lasts one second, and the 0.5 at its seam lies halfway between the 1 before
  // it and the 0 after it.
  for (const float height : {0.5f, 0.0f, 0.5f, 1.0f, 0.5f, 0.0f}) {
    stick.Advance(0);
    EXPECT_THAT(At("arm"), IsAt(0, height));
    stick.Advance(0.25f);
  }
}

TEST_F(SkeletonTest, ALoopThatIsSetBeyondItsEndGoesOnFromThatPlaceInACycle) {
  // Play returns the entry on the track, whose time may be set before the first step. In a cycle
  // of one second 2.25 is the place 0.25, and the cycles jumped over are not heard.
  stick.Play("Slide", true)->time = 2.25f;
  stick.Advance(0);
  EXPECT_THAT(At("arm"), IsAt(0.25f, 0));
  EXPECT_EQ(heard, "");
}

TEST_F(SkeletonTest, ALongFrameSkipsNoEventAndNoCycle) {
  stick.Play("Slide", true);
  stick.Advance(0);
  // A second step of no length stands at time 0 again and must not repeat the event there.
  stick.Advance(0);
  EXPECT_EQ(heard, "first ");
  // The step covers the rest of the first cycle, the whole second one and a quarter of the third,
  // so "first" comes twice more and "half" twice.
  stick.Advance(2.25f);
  EXPECT_EQ(heard, "first half Slide! first half Slide! first ");
  EXPECT_THAT(At("arm"), IsAt(0.25f, 0));
}

TEST_F(SkeletonTest, AQueuedAnimationWaitsForTheRunningCycleAndGetsTheRestOfTheStep) {
  stick.Play("Swing", true)->speed = 2;
  stick.Advance(0.6f);
  stick.Queue("Slide", false);
  // At speed 2 the first 0.6 seconds brought Swing to 1.2, so its second cycle ends after another
  // 0.4. The remaining 0.25 go to Slide and put the arm at 0.25.
  stick.Advance(0.65f);
  EXPECT_THAT(At("arm"), IsAt(0.25f, 0));
  // Slide does not loop: it is heard to finish once and then holds its last pose, however long the
  // steps are.
  stick.Advance(5);
  stick.Advance(5);
  EXPECT_EQ(heard, "Swing! Swing! first half Slide! ");
  EXPECT_THAT(At("arm"), IsAt(1, 0));
}

TEST_F(SkeletonTest, AHigherTrackReplacesOnlyWhatItKeysByItsShare) {
  stick.Play("Slide", false);
  // Track numbers may have gaps; the higher one is applied over the lower.
  stick.Play("Raise", false, 17);
  stick.Advance(1);
  EXPECT_THAT(At("grip"), IsAt(2, 1));
  // Raise turns by 90 degrees, so a third of it is 30. With the track cleared only Slide is left,
  // which moves the hand from 2 to 3.
  stick.tracks.Current(17)->alpha = 1 / 3.0f;
  stick.Advance(0);
  EXPECT_NEAR(stick.FindBone("hand")->Rotation(), 30, 0.01f);
  stick.tracks.Clear(17);
  stick.Advance(0);
  EXPECT_THAT(At("hand"), IsAt(3, 0));
}

TEST_F(SkeletonTest, BonesGlideIntoANewAnimationButNotIntoANewUse) {
  stick.tracks.mixTime = 0.2f;
  // Steps first and then reads, so turnAfter(0) gives the pose right after a Play.
  const auto turnAfter = [this](float seconds) {
    stick.Advance(seconds);
    return stick.FindBone("elbow")->LocalRotation();
  };
  stick.Play("Rest", true);
  EXPECT_NEAR(turnAfter(0), 0, 0.01f);
  // Rest has been played for no time at all, so there is nothing to glide from and Raise shows at
  // once.
  stick.Play("Raise", false);
  EXPECT_NEAR(turnAfter(0.01f), 90, 0.01f) << "nobody has seen the pose before it";
  stick.Play("Rest", false);
  EXPECT_NEAR(turnAfter(0), 90, 0.01f);
  EXPECT_NEAR(turnAfter(0.1f), 45, 0.01f);
  // This starts in the middle of a mix. The new one has to leave from the 45 degrees on view and
  // not from either animation's own pose, or the arm would jump.
  stick.Play("Raise", false);
  EXPECT_NEAR(turnAfter(0), 45, 0.01f);
  EXPECT_NEAR(turnAfter(0.2f), 90, 0.01f);

  // Hiding the figure ends what was on view, so Rest starts at 0 without a mix although mixTime is
  // still 0.2.
  stick.GetNode().SetActive(false);
  stick.Play("Rest", false);
  EXPECT_NEAR(turnAfter(0), 0, 0.01f);
}

TEST_F(SkeletonTest, ConstraintsFollowTheirTargetAtOnceAndAfterEveryStep) {
  // Each case moves the named bone to the target and gives the place where the hand must end up. A
  // target at a height of 9 is out of reach for an arm of length 2, which then stretches towards
  // it and stops at (0, 2).
  const struct {
    const char* name;
    Vec2 target, hand;
  } cases[] = {
      {"reach", {1, 0.5f}, {1, 0.5f}}, {"reach", {0, 9}, {0, 2}},      {"pull", {3, 3}, {4, 3}},
      {"peek", {2, -5}, {2, -0.1f}},   {"point", {0, 5}, {1, 1.732f}}, {"hand", {7, 7}, {7, 7}},
  };
  Node& follower = stick.GetNode().AddChild("hand");
  follower.Add<BoneFollower>();
  stick.Play("Rest", true);
  for (const auto& [name, target, hand] : cases) {
    stick.FindBone(name)->SetPosition(target);
    // Read before any Advance, to show that moving a target takes effect at once. The check after
    // the step shows that the animation does not undo it.
    EXPECT_THAT(follower.WorldPosition(), IsAt(hand.x, hand.y)) << name;
    stick.Advance(0.1f);
    EXPECT_THAT(At("hand"), IsAt(hand.x, hand.y)) << name;
    // Switching the node off and on brings the bones back to rest, with the hand at (2, 0), so the
    // next case does not start from this one's target.
    stick.GetNode().SetActive(false);
    stick.GetNode().SetActive(true);
    EXPECT_THAT(At("hand"), IsAt(2, 0)) << name;
  }
}

TEST_F(SkeletonTest, ATargetPutBackHomeLeavesTheBoneToItsAnimation) {
  Bone& target = *stick.FindConstraint("pull")->target;
  const Vec2 home = target.Position();
  target.SetPosition({5, 5});
  // Back at its home the target lets go of the bone again, and Slide can carry the elbow on to 2.
  target.SetPosition(home);
  stick.Play("Slide", false);
  stick.Advance(1);
  EXPECT_THAT(At("elbow"), IsAt(2, 0));
}

TEST_F(SkeletonTest, DrawsItsPartsOnTheirBonesAsTheSlotsSay) {
  // The vertices are copied out because the batch ends with the call.
  const auto draw = [this](const char* animation) {
    stick.Play(animation, false);
    stick.Advance(0);
    Batch batch;
    batch.Begin(Mat4(1));
    stick.Submit(batch);
    return std::vector(batch.Vertices().begin(), batch.Vertices().end());
  };
  // The half turn flips x and the scale quarters it, so the hand at 2 is drawn at -0.5. Corners 0
  // and 2 lie opposite each other, and their mean is the middle of the picture.
  stick.GetNode().SetLocalEuler({0, 180, 0});
  stick.GetNode().SetLocalScale(Vec3(0.25f));
  const auto glove = draw("Dim");
  ASSERT_EQ(glove.size(), 4u);
  EXPECT_THAT((glove[0].position + glove[2].position) / 2.0f, IsAt(-0.5f, 0));
  EXPECT_EQ(glove[0].ink.tint[1], 0);
  EXPECT_TRUE(draw("Hide").empty());
}

TEST_F(SkeletonTest, WhatIsMissingIsALogLineAndTheOldAnimationGoesOn) {
  LogCapture log;
  // None of the failing calls below may disturb this animation, which is asked for again at the
  // end.
  stick.Play("Slide", true);
  EXPECT_FALSE(stick.Play("Dance", true));
  EXPECT_FALSE(stick.Queue("Dance", true));
  EXPECT_FALSE(stick.Play("Rest", true, -1));
  EXPECT_FALSE(Rig::Load("nobody"));
  stick.SetSkin(3);
  EXPECT_TRUE(stick.IsPlaying("Slide"));
  for (const char* line : {"stick : Dance not exists!", "track -1", "no figure \"nobody\"", "no skin 3"}) {
    EXPECT_THAT(log.Text(), HasSubstr(line));
  }
}

TEST(Cast, AHatLagsBehindAJumpAndComesToRest) {
  auto& hero = Spawn<Skeleton>();
  hero.SetRig(Rig::Load("hero_000"));
  hero.Play("Attack_Melee", false);
  float most = 0;
  for (int frame = 0; frame < 300; ++frame) {
    StepFrames();
    // The largest swing to either side is kept, since the hat must have moved clearly at some time
    // and be still after the last frame.
    most = std::max(most, std::abs(hero.FindBone("hat")->LocalRotation()));
  }
  EXPECT_GT(most, 8);
  EXPECT_NEAR(hero.FindBone("hat")->LocalRotation(), 0, 0.1f);
}

TEST(Cast, ASkinChangesTheLookAndKeepsTheAnimation) {
  auto& walker = Spawn<Skeleton>();
  walker.SetRig(Rig::Load("townsfolk"));
  walker.Play("Walk", true);
  // The pointer is used again after SetSkin, so the bone must remain the same object while its
  // place changes.
  const Bone* head = walker.FindBone("Pivot_Head");
  const float height = head->Position().y;
  walker.SetSkin(8);
  EXPECT_EQ(walker.Pose()->Worn().name, "town_kid");
  EXPECT_NE(head->Position().y, height);
  EXPECT_TRUE(walker.IsPlaying("Walk"));
}

TEST(Cast, ADissolvingSlotLeavesTheRestOfTheFigureWhole) {
  auto& sweet = Spawn<Skeleton>();
  sweet.SetRig(Rig::Load("monster_s3_boss001minion"));
  sweet.dissolve = 1;
  const auto dissolved = [&] {
    Batch batch;
    batch.Begin(Mat4(1));
    sweet.Submit(batch);
    return std::ranges::count_if(batch.Vertices(), [](const Batch::Vertex& corner) { return corner.ink.dissolve > 0; });
  };
  EXPECT_GT(dissolved(), 4);
  // With no slot named, dissolve reaches more than one picture. Naming one limits it to the four
  // corners of that slot's picture.
  sweet.dissolvingSlot = "front";
  EXPECT_EQ(dissolved(), 4);
}

TEST(Cast, AFigureBelowACanvasDrawsInSiblingOrder) {
  const auto screen = Template::FromText("screen", R"({"Canvas": {},
    "/floor": {"inset": 0, "ColorArea": {"color": "#00FF00"}},
    "/hero": {"scale": 800, "position": [0, -600], "Skeleton": {"rig": "hero_000", "color": "#000000"}},
    "/cover": {"at": [0, 0, 620, 720], "ColorArea": {"color": "#0000FF"}}})");
  SpawnCamera(7.2f);
  Node& copy = screen->Instantiate(World::Root());
  StepFrames();
  const Picture picture = CaptureScreen();
  // The hero is coloured black to tell it from its siblings. At 660 it lies over the green floor,
  // at 600 the blue cover, which ends at 620, lies over it, and the far corner shows the floor
  // alone.
  EXPECT_THAT(picture.At(660, 360), LooksLike(kBlack));
  EXPECT_THAT(picture.At(600, 360), LooksLike(Color{0, 0, 1, 1}));
  EXPECT_THAT(picture.At(1270, 10), LooksLike(Color{0, 1, 0, 1}));
  copy.Destroy();
}

TEST(Cast, BrokenBodiesAreRefusedWithTheirFault) {
  // The text goes between the braces of "animations", beside a single bone called "root". A name
  // in place of an object points to another animation, so the first case goes round in a ring.
  const std::pair<const char*, const char*> cases[] = {
      {R"("A": "B", "B": "A")", "leads to no animation"},
      {R"("A": {"loop": true})", "has no length"},
      {R"("A": {"length": 1, "bones": {"tail": {}}})", "no bone \"tail\""},
      {R"("A": {"length": 1, "bones": {"root": {"move": [[0, 1]]}}})", "expected 2 numbers"},
      {R"("A": {"length": 1, "bones": {"root": {"rotate": [[0.5, 1], [0.2, 2]]}}})", "in order of time"},
      {R"("A": {"length": 1, "slots": {"hat": {}}})", "no such slot"},
      {R"("A": {"length": 1, "events": [[2, "Late"]]})", "within the length"},
  };
  for (const auto& [animations, fault] : cases) {
    JsonReader reader;
    Body().ReadJson(*reader.Parse(Concat(R"({"bones": [{"name": "root"}], "animations": {)", animations, "}}")),
                    reader);
    EXPECT_THAT(reader.Problems(), testing::Contains(HasSubstr(fault)));
  }
}

}  // namespace
