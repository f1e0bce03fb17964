/*
 * Drives KervoAnimationHelper over a stick skeleton, and once over an engine animator, checking
 * return values, bone positions, events heard and log lines. Time moves through OnUpdate in place
 * of a running world. Ear collects what its listeners receive in the order of the calls, so one
 * string shows both count and order. The fixture's members are built before its constructor body
 * runs, so the stick is already below the facade when FindAndInitialize looks for it.
 */
#include <gmock/gmock.h>

#include "Engine/Animation/Animator.h"
#include "Engine/Draw/Camera.h"
#include "Presentation/Animation/EngineAnimationHelper.h"
#include "Presentation/Animation/KervoAnimationHelper.h"
#include "Presentation/Animation/SkeletonAnimationHelper.h"
#include "doubles/FakeFight.h"
#include "doubles/ScopedAppServices.h"
#include "support/Frames.h"
#include "support/LogCapture.h"
#include "support/StickFigure.h"

namespace {

struct Ear {
  void First(const std::string& text) { heard += "1:" + text + " "; }
  void Second(std::string_view text) { heard += Concat("2:", text, " "); }
  void Act(const std::string& text) { action(text); }

  std::string heard;
  std::function<void(const std::string&)> action;
};

struct Facade : testing::Test {
  Facade() { facade.FindAndInitialize(); }

  LogCapture log;
  Ear ear;
  KervoAnimationHelper& facade = Spawn<KervoAnimationHelper>();
  engine::Skeleton& stick = SpawnStick(facade.GetNode());
};

TEST_F(Facade, WhatPlaysAlreadyOnlyChangesItsSpeedUnlessItMayRestart) {
  EXPECT_TRUE(facade.SetAnimation("Slide", {.loop = true}));
  facade.OnUpdate(0.25f);
  // False means nothing was started, yet the new speed applies: 0.25 at speed 1 and 0.25 at speed
  // 2 give 0.75.
  EXPECT_FALSE(facade.SetAnimation("Slide", {.loop = true, .speed = 2}));
  facade.OnUpdate(0.25f);
  EXPECT_NEAR(facade.FindBone("arm")->Position().x, 0.75f, 1e-4f);
  EXPECT_TRUE(facade.SetAnimation("Slide", {.loop = true, .canTransitSelf = true}));
  // A restart poses the bones at once, without an update.
  EXPECT_EQ(facade.FindBone("arm")->Position().x, 0);
}

TEST_F(Facade, WhatComesThenFollowsOnTheSameTrack) {
  facade.SetAnimation("Rest", {.track = 2, .then = "Slide"});
  facade.OnUpdate(1);
  EXPECT_TRUE(facade.IsPlayingAnimation("Slide", 2));
  facade.OnUpdate(3);
  EXPECT_TRUE(facade.IsPlayingAnimation("Slide", 2));
}

TEST_F(Facade, WhatIsMissingIsLogged) {
  EXPECT_FALSE(facade.SetAnimation("Dance", {.loop = true}));
  EXPECT_EQ(facade.GetAnimationDuration("Dance"), 0);
  EXPECT_EQ(facade.getTimeScale(4), 1);
  // Nobody listens to Step, so merely playing Slide logs the missing trigger.
  facade.SetAnimation("Slide");
  stick.Destroy();
  EXPECT_FALSE(facade.SetAnimation("Slide"));
  EXPECT_FALSE(Spawn<KervoAnimationHelper>().SetAnimation("Slide", {.loop = true}));
  for (const char* line : {"stick : Dance not exists!", "Dance Not Exists!", "Animation state is not set...",
                           "Trigger Step Does not exist!", "component is missing", "before it is initialised"}) {
    EXPECT_TRUE(log.Has(line)) << line;
  }
}

TEST_F(Facade, AListenerIsHeldOnceAndMovesToTheEnd) {
  facade.AddTriggerEvent("Step", &ear, &Ear::First);
  facade.AddTriggerEvent("Step", &ear, &Ear::Second);
  facade.AddTriggerEvent("Step", &ear, &Ear::First);
  facade.SetAnimation("Slide");
  // Slide has an event at 0 that fires inside SetAnimation. Adding First again moved it behind
  // Second instead of doubling it.
  EXPECT_EQ(ear.heard, "2:first 1:first ");
}

TEST_F(Facade, ACompletionListenerStartsTheNextAnimationWhoseFirstEventIsHeard) {
  ear.action = [&](const std::string& done) { facade.SetAnimation(done == "Rest" ? "Slide" : "Raise"); };
  facade.AddAnimationCompleteEvent(&ear, &Ear::Act);
  facade.AddTriggerEvent("Step", &ear, &Ear::First);
  facade.SetAnimation("Rest");
  // Ends Rest, whose listener starts Slide during this very update; Slide's event at 0 must not
  // get lost in that nesting.
  facade.OnUpdate(1);
  EXPECT_TRUE(facade.IsPlayingAnimation("Slide"));
  EXPECT_EQ(ear.heard, "1:first ");
  facade.OnUpdate(1);
  EXPECT_NEAR(facade.FindBone("hand")->Position().y, 1, 1e-4f);
}

TEST_F(Facade, InitialisingDropsEveryListenerEvenFromInsideOne) {
  // Clears the listeners while one of them is being called, so the call must survive losing its
  // own entry.
  ear.action = [&](const std::string&) { facade.FindAndInitialize(); };
  facade.AddTriggerEvent("Step", &ear, &Ear::Act);
  facade.AddAnimationCompleteEvent(&ear, &Ear::First);
  facade.AddAnimation("Slide", {.loop = true});
  facade.OnUpdate(3);
  EXPECT_EQ(ear.heard, "");
  // Initialising again must not hook the facade to the skeleton a second time, or each completion
  // would arrive twice.
  EXPECT_EQ(stick.OnComplete.ListenerCount(), 1u);
}

TEST_F(Facade, DisablingKeepsOnlyTheCompletionListenersAndHearsNothingMore) {
  facade.AddPlayEffectEvent(&ear, &Ear::First);
  facade.AddAnimationCompleteEvent(&ear, &Ear::Second);
  facade.OnDisabled();
  facade.OnEnabled();
  EXPECT_FALSE(facade.GetTriggerEvent("PlayEffect"));
  EXPECT_TRUE(facade.GetTriggerEvent("AnimationComplete"));
  // The completion list survived, yet playing on after re-enabling delivers nothing to it.
  facade.SetAnimation("Noisy");
  facade.OnUpdate(1);
  EXPECT_EQ(ear.heard, "");
}

TEST_F(Facade, EventsPlaySoundsAndInAFightShakeTheCamera) {
  const ScopedAppServices services;
  AppServices::Hooks().playSfx = [&](std::string_view name) { ear.heard += name; };
  Spawn<engine::Camera>();  // what none shows is silent
  const auto& fight = Spawn<FakeFight>();
  // The fixture initialised the facade before this fight existed, so it is done again here.
  facade.FindAndInitialize();
  facade.SetAnimation("Noisy");
  EXPECT_EQ(ear.heard, "clang");
  EXPECT_EQ(fight.shakes, std::vector{0.5f});
}

TEST_F(Facade, ASelfRunningSkeletonIsNotAdvancedTwiceButItsEmissionIsRead) {
  stick.byHand = false;
  facade.SetAnimation("Shine");
  facade.OnUpdate(0.5f);
  // With byHand off the skeleton advances itself, so the facade's update leaves its time alone.
  EXPECT_EQ(stick.tracks.Current(0)->time, 0);
  EXPECT_EQ(facade.skeletonHelper()->GetFloatMaterialProperty("_EmmisionStrength"), 3);
}

// Records which facade initialised it; it sits on a child node, beside the animator.
struct Receiver : Component, IAnimationEventReceiver {
  void Initialize(KervoAnimationHelper* animHelper) override { facade = animHelper; }
  void OnDisabled() override {}

  KervoAnimationHelper* facade = nullptr;
};

TEST(FacadeOverAnAnimator, PlaysByTriggersAndClearsThePendingOnesOnTheMainLayerOnly) {
  auto& facade = Spawn<KervoAnimationHelper>();
  Node& door = facade.GetNode().AddChild("door");
  const auto& receiver = door.Add<Receiver>();
  auto& animator = door.Add<engine::Animator>();
  animator.SetController(engine::AnimatorController::Load("animation/door"));
  facade.FindAndInitialize();
  EXPECT_EQ(receiver.facade, &facade);
  EXPECT_EQ(facade.GetAnimationDuration("Open"), 2);

  animator.SetTrigger("Knock");
  facade.SetAnimation("Ring", {.track = 1});
  EXPECT_TRUE(facade.IsPlayingAnimation("Ring", 1));
  // A pending trigger outlives a play on track 1 but is dropped by one on the main layer, where it
  // could otherwise lead away from Open.
  EXPECT_TRUE(animator.IsSet("Knock"));
  EXPECT_TRUE(facade.SetAnimation("Open", {.speed = 2}));
  EXPECT_FALSE(animator.IsSet("Knock"));

  facade.OnUpdate(0.25f);
  // Over an animator a repeat counts as played, where a skeleton returns false.
  EXPECT_TRUE(facade.SetAnimation("Open", {.speed = 9}));
  facade.OnUpdate(0.25f);
  EXPECT_EQ(door.LocalPosition().x, 2);
  // An animator has no bones to look up, so asking for one throws instead of giving null.
  EXPECT_THROW(facade.FindBone("hinge"), std::logic_error);
  door.SetActive(false);
  EXPECT_FALSE(facade.SetAnimation("Shut"));
}

}  // namespace
