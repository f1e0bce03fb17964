/*
 * Starts coroutines on a component, steps frames and compares a record of what ran in which frame.
 * The checks cover nesting, waiting, stopping from inside, hiding the node and exceptions.
 * Routines can wait for the next frame, for each other, for a handle or for a span of time.
 */
#include <gtest/gtest.h>

#include <functional>

#include "Engine/Core/Time.h"
#include "support/Frames.h"
#include "support/LogCapture.h"

namespace engine {
namespace {

// Writes down each step as "name@frame".
struct Actor : Component {
  void Note(std::string_view step) { steps += Concat(step, "@", Time::FrameNumber(), " "); }

  Routine Sleep(int frames) {
    // With 0 frames there is no wait at all, and the routine ends in the frame it began.
    for (int i = 0; i < frames; ++i) co_await NextFrame();
    Note("inner");
  }
  Routine Around(Routine inner) {
    co_await inner;
    Note("outer");
  }
  // The action is taken by value, so the coroutine keeps its own copy across the wait.
  Routine Do(std::function<void()> action) {
    co_await NextFrame();
    action();
    Note("rest");
    // This wait would not cost a frame, yet a routine that was stopped must not get past it.
    co_await Sleep(0);
    Note("too far");
  }
  Routine WaitFor(auto wait) {
    co_await wait;
    Note("over");
  }

  std::string steps;
};

TEST(Routines, NestWithoutLosingAFrame) {
  auto& actor = Spawn<Actor>();
  actor.StartRoutine(actor.Around(actor.Sleep(0)));
  const RoutineHandle slow = actor.StartRoutine(actor.Around(actor.Around(actor.Sleep(2))));
  actor.StartRoutine(actor.WaitFor(slow));
  actor.StartRoutine(actor.WaitFor(Seconds(1)));
  // After its two frames the inner routine, both outer ones and the one waiting on the handle all
  // finish in frame 2. One second is over at frame 60.
  StepFrames(70);
  EXPECT_EQ(actor.steps, "inner@0 outer@0 inner@2 outer@2 outer@2 over@2 over@60 ");
  EXPECT_FALSE(slow.IsRunning());
}

TEST(Routines, StoppedFromInsideTheyRunToTheirNextWaitOnly) {
  const std::function<void(Actor&, RoutineHandle&)> ways[] = {
      [](Actor&, RoutineHandle& own) { own.Stop(); }, [](Actor& actor, RoutineHandle&) { actor.StopAllRoutines(); },
      [](Actor& actor, RoutineHandle&) { actor.GetNode().SetActive(false); },
      [](Actor& actor, RoutineHandle&) { actor.GetNode().Destroy(); }};
  for (const auto& stop : ways) {
    World::Reset();
    auto& actor = Spawn<Actor>();
    std::string steps;
    // Declared ahead because the action refers to it. The action runs a frame later, when the
    // handle has been assigned.
    RoutineHandle own;
    own = actor.StartRoutine(actor.Around(actor.Do([&] { stop(actor, own); })));
    World::OnAnimate().Add(&steps, [&] { steps = actor.steps; });  // before a destroyed actor is freed
    StepFrames();
    World::OnAnimate().RemoveAll(&steps);
    StepFrames(2);
    EXPECT_EQ(steps, "rest@1 ");
    EXPECT_FALSE(own.IsRunning());
  }
}

TEST(Routines, DoNotComeBackWithTheirNode) {
  auto& actor = Spawn<Actor>();
  actor.StartRoutine(actor.Sleep(2));
  actor.GetNode().SetActive(false);
  actor.GetNode().SetActive(true);
  // One frame more than the sleep needed, so a routine that had resumed would have left its note.
  StepFrames(3);
  EXPECT_EQ(actor.steps, "");
}

TEST(Routines, AnExceptionEndsItsChainAndNoOther) {
  LogCapture log;
  auto& actor = Spawn<Actor>();
  // The exception passes from Do through Around, which waits for it, so neither "rest" nor "outer"
  // is noted. The routine started beside it finishes as usual.
  actor.StartRoutine(actor.Around(actor.Do([] { throw std::runtime_error("burnt"); })));
  actor.StartRoutine(actor.Sleep(1));
  StepFrames(2);
  EXPECT_EQ(actor.steps, "inner@1 ");
  EXPECT_EQ(log.Text(), "In a routine: burnt [spawned]\n");
}

}  // namespace
}  // namespace engine
