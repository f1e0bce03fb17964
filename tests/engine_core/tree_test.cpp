/*
 * Drives a small tree of nodes through activation, frames, reparenting and destruction, and
 * compares the hooks that ran with an expected string. Every probe appends to one shared string,
 * so the order across nodes can be read from it. Heard() empties that string as it returns it, so
 * each check covers only what happened since the last call. The fixture builds an inactive parent
 * with one child, and a test starts their hooks by activating the parent or moving the child under
 * an active node.
 */
#include <gtest/gtest.h>

#include <functional>
#include <map>

#include "support/Frames.h"
#include "support/LogCapture.h"

namespace engine {
namespace {

std::string heard;

std::string Heard() { return std::exchange(heard, ""); }

// Writes down each hook as "name.hook", and does what the test asks in it.
struct Probe : Component {
  // The hook is written down before its action runs, so hooks set off by the action follow it in
  // the string. Extracting the action makes it run once and keeps the closure alive in a local,
  // even if it destroys this probe.
  void Note(const std::string& hook) {
    heard += GetNode().Name() + "." + hook + " ";
    if (const auto action = actions.extract(hook)) action.mapped()();
  }
  void Created() override { Note("created"); }
  void Enabled() override { Note("enabled"); }
  void Started() override { Note("started"); }
  void Frame() override { Note("frame"); }
  void LateFrame() override { Note("late"); }
  void Disabled() override { Note("disabled"); }
  void Destroyed() override { Note("destroyed"); }

  std::map<std::string, std::function<void()>> actions;
};

// Goes before plain probes in the frame pass and after them in the late pass.
struct EarlyProbe : Probe {
  static constexpr int kFrameOrder = -10;
  static constexpr int kLateOrder = 10;
};

class Tree : public testing::Test {
 protected:
  // The member initialisers below run before this body, so the string is emptied once the tree
  // stands.
  Tree() { Heard(); }

  // Inactive, so both probes are in place before the first hook runs.
  Node& a = World::Root().AddChild("a", false);
  Node& b = a.AddChild("b");
  Probe& onA = a.Add<Probe>();
  Probe& onB = b.Add<Probe>();
};

// Created reaches the whole subtree before anyone is enabled, and started waits for the first
// frame. Waking again brings enabled, but neither created nor started.
TEST_F(Tree, RunsTheHooksOfALifeInOrder) {
  EXPECT_EQ(Heard(), "");
  a.SetActive(true);
  EXPECT_EQ(Heard(), "a.created b.created a.enabled b.enabled ");
  a.SetActive(true);
  StepFrames();
  EXPECT_EQ(Heard(), "a.started b.started a.frame b.frame a.late b.late ");
  a.SetActive(false);
  StepFrames();
  a.SetActive(true);
  StepFrames();
  EXPECT_EQ(Heard(), "a.disabled b.disabled a.enabled b.enabled a.frame b.frame a.late b.late ");
  a.Destroy();
  StepFrames();
  EXPECT_EQ(Heard(), "a.disabled b.disabled a.destroyed b.destroyed ");
}

// The fixture made a and b before young, so they run first although they wake later.
TEST_F(Tree, OrdersHooksByClassThenByAgeWhoeverWokeFirst) {
  World::Root().AddChild("young").Add<Probe>();
  World::Root().AddChild("early").Add<EarlyProbe>();
  StepFrames();
  a.SetActive(true);
  StepFrames();
  Heard();
  StepFrames();
  EXPECT_EQ(Heard(), "early.frame a.frame b.frame young.frame a.late b.late young.late early.late ");
}

TEST_F(Tree, StartsBeforeTheFirstFrameAlsoAfterAFalseStart) {
  a.SetActive(true);
  a.SetActive(false);
  // The early frame hook wakes a in the middle of a frame. The start still owed comes at once and
  // the late pass follows, but a and b get no frame hook until the next frame.
  World::Root().AddChild("early").Add<EarlyProbe>().actions["frame"] = [&] {
    a.SetActive(true);
    Heard();
  };
  StepFrames();
  EXPECT_EQ(Heard(), "a.started b.started a.late b.late early.late ");
}

// b has been created by then, but is neither enabled nor disabled.
TEST_F(Tree, ANodeThatHidesItselfWhileWakingWakesNobodyElse) {
  onA.actions["enabled"] = [&] { a.SetActive(false); };
  a.SetActive(true);
  StepFrames();
  EXPECT_EQ(Heard(), "a.created b.created a.enabled a.disabled ");
}

TEST_F(Tree, ANodeMayDestroyItselfInAnyHook) {
  a.SetActive(true);
  for (const char* hook : {"created", "enabled", "started", "frame", "late", "disabled", "destroyed"}) {
    // The Ref turns empty when the node goes, which tells the steps below whether it is still
    // there.
    const Ref<Node> node = &a.AddChild("doomed", false);
    node->AddChild("child").Add<Probe>();
    node->Add<Probe>().actions[hook] = [doomed = node.Get()] { doomed->Destroy(); };
    node->SetActive(true);
    StepFrames();
    // Hiding provokes the disabled hook and the next line the destroyed one, for nodes that
    // outlived the earlier hooks.
    if (node) node->SetActive(false);
    if (node) node->Destroy();
    EXPECT_EQ(a.ChildCount(), 1) << hook;
    Heard();
    StepFrames();
    EXPECT_EQ(Heard(), "a.frame b.frame a.late b.late ") << hook;
  }
}

TEST_F(Tree, AnExceptionEndsOnlyItsHook) {
  LogCapture log;
  a.SetActive(true);
  // Using an empty Ref throws.
  onB.actions["frame"] = [] { Ref<Node>()->Destroy(); };
  StepFrames();
  EXPECT_TRUE(Heard().ends_with("b.frame a.late b.late "));
  EXPECT_TRUE(log.Has("In a hook: a reference is not set, or its object was destroyed [a/b]"));

  // This message begins with the node's own path, so the log adds no path in brackets.
  onB.actions["frame"] = [this] { engine::LogWarning(b.Path(), ": is tired"); };
  StepFrames();
  EXPECT_TRUE(log.Has("a/b: is tired"));
  EXPECT_FALSE(log.Has("is tired [a/b]")) << "it has said so itself";
}

TEST_F(Tree, ARefStaysEmptyWhenItsSlotIsUsedAgain) {
  const Ref<Probe> probe = &onB;
  b.Destroy();
  EXPECT_FALSE(probe);
  a.AddChild("heir").Add<Probe>();
  EXPECT_FALSE(probe);
}

TEST_F(Tree, AUseEndsWhenThePooledCopyGoesBack) {
  a.BeginUse();
  const Use<Probe> first = &onB;
  EXPECT_TRUE(first) << "taken, though not active yet";
  // Going inactive ends the use, and the next BeginUse does not revive it. Only a Use taken
  // afterwards holds.
  a.SetActive(true);
  a.SetActive(false);
  EXPECT_FALSE(first);
  a.BeginUse();
  EXPECT_FALSE(first);
  EXPECT_TRUE(Use<Probe>(&onB));
}

// Both labels lie below a, one at depth three and one at depth two, and the shallower wins
// although b is the older child. A step may skip levels, as b/label skips x.
TEST_F(Tree, FindsTheNearestMatchOfAPathWithGaps) {
  Node& deep = b.AddChild("x").AddChild("label");
  Node& near = a.AddChild("c").AddChild("label");
  EXPECT_EQ(a.Find("label"), &near);
  EXPECT_EQ(a.Find("b/label"), &deep);
  EXPECT_EQ(deep.Find("../../../c/label"), &near);
  EXPECT_EQ(a.Find("c/x"), nullptr);
}

TEST_F(Tree, KeepsTheWorldPlaceUnderATurnedAndScaledParent) {
  a.SetLocalPosition({10, 0, 0});
  a.SetLocalEuler({0, 180, 0});
  b.SetLocalPosition({1, 2, 0});
  // The half turn about y points b's local x the other way: 10 - 1 = 9.
  EXPECT_NEAR(b.WorldPosition().x, 9, 1e-5);

  Node& other = World::Root().AddChild("other");
  other.SetLocalAngle(90);
  other.SetLocalScale(Vec3(2));
  b.SetParent(other, true);
  // The world place (9, 2) turned back by 90 degrees is (2, -9), and halved for the scale (1,
  // -4.5). The half turn and the size of b are kept too, so its local x still points left and
  // leads from 9 to 8.
  EXPECT_NEAR(b.LocalPosition().x, 1, 1e-5);
  EXPECT_NEAR(b.ToWorld({1, 0, 0}).x, 8, 1e-5);
  EXPECT_EQ(Heard(), "b.created b.enabled ");

  other.SetLocalPosition({0, 5, 0});
  EXPECT_NEAR(b.WorldPosition().y, 7, 1e-5);
}

}  // namespace
}  // namespace engine
