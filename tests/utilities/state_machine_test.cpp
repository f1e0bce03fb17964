/*
 * Drives a machine of three states by triggers and compares the trace that their hooks write. A
 * trigger only files a request; the next Update carries it out, enters the new state and updates
 * it. Hooks may ask for triggers themselves, which is how the tests build chains, outdated
 * requests and endless loops.
 */
#include "Utilities/StateMachine/StateMachine.h"

#include <gtest/gtest.h>

#include "support/LogCapture.h"

namespace {

// Writes its hooks down, and asks for the triggers it was told to.
struct Step : State {
  Step(std::string name, std::string& trace) : State(std::move(name)), trace(trace) {}

  void OnEnterState(std::string_view before) override {
    trace += engine::Concat(before, ">", Name(), parameters.empty() ? "" : *parameters[0].As<std::string>(), " ");
    if (!onEnter.empty()) TryTransit(onEnter);
  }
  void OnUpdateState(float) override { trace += Name() + " "; }
  void OnExitState(std::string_view) override {
    if (!onExit.empty()) TryTransit(onExit);
  }
  bool CanEnter() override { return open; }

  std::string& trace;
  std::string onEnter, onExit;
  bool open = true;
};

class Machine : public testing::Test {
 protected:
  Machine() {
    machine.Configure(sleep)->Permit("wake", "Walk").Permit("die", "Dead").Permit("fly", "Missing");
    machine.Configure(walk)->Permit("rest", "Sleep").Permit("die", "Dead");
    machine.Configure(dead);
    machine.Start("Sleep");
  }

  std::string Update() {
    trace.clear();
    machine.Update(0.1f);
    return trace;
  }

  LogCapture log;
  // Must stand before the states, which are given a reference to it.
  std::string trace;
  std::shared_ptr<Step> sleep = std::make_shared<Step>("Sleep", trace), walk = std::make_shared<Step>("Walk", trace),
                        dead = std::make_shared<Step>("Dead", trace);
  StateMachine machine;
};

TEST_F(Machine, AppliesTheLastAcceptedRequestInItsNextUpdate) {
  EXPECT_TRUE(machine.Transit("die"));
  EXPECT_TRUE(machine.TransitWithParams("wake", {"(fast)"}));
  // A closed state refuses at the request already, and the refusal leaves the accepted "wake"
  // standing. "rest" fails because Sleep does not permit it.
  dead->open = false;
  EXPECT_FALSE(machine.Transit("die"));
  EXPECT_FALSE(machine.Transit("rest"));
  EXPECT_EQ(machine.CurrentState(), sleep.get());
  EXPECT_EQ(Update(), "Sleep>Walk(fast) Walk ");
  EXPECT_EQ(Update(), "Walk ");
  EXPECT_EQ(log.Text(), "");
}

TEST_F(Machine, RunsAChainInOneUpdateAndUpdatesEachStateOnce) {
  walk->onEnter = "die";
  machine.Transit("wake");
  // Walk gets its own update before the request it made on entry is carried out.
  EXPECT_EQ(Update(), "Sleep>Walk Walk Walk>Dead Dead ");
}

TEST_F(Machine, DropsTheRequestOfAStateThatWasLeft) {
  // Asked for while Sleep is being left. Walk permits "die" too, yet the request is dropped
  // because it was registered for Sleep.
  sleep->onExit = "die";
  machine.Transit("wake");
  Update();
  EXPECT_EQ(machine.CurrentState(), walk.get());
  EXPECT_TRUE(log.Has("Current state is NOT same as registered transitInfo state(Sleep)."));
}

TEST_F(Machine, AnEndlessChainIsLoggedAndGoesOnNextFrame) {
  walk->onEnter = "rest";
  sleep->onEnter = "wake";
  machine.Transit("wake");
  // Walk and Sleep hand over to each other until Update gives up, in Sleep with "wake" still
  // pending. Hence the next update begins with "Sleep>Walk".
  Update();
  EXPECT_TRUE(log.Has("does not end"));
  walk->onEnter = "die";
  EXPECT_EQ(Update(), "Sleep>Walk Walk Walk>Dead Dead ");
}

TEST_F(Machine, LogsMistakesAndStaysAsItWas) {
  EXPECT_EQ(machine.Configure(walk), nullptr);
  machine.Start("Walk");
  EXPECT_FALSE(machine.Transit("fly"));
  EXPECT_EQ(log.Text(),
            "State Walk already configured!\nStatemachine already initialized!\n"
            "State [Missing] NOT exists for trigger fly\n");
  EXPECT_EQ(Update(), "Sleep ");
}

}  // namespace
