/*
 * Plays small clips and animator controllers, written as JSON text, on one node and checks the
 * poses, field values and events that come out. Some tests drive a ClipGraph by hand: Connect puts
 * a clip on a numbered layer, SetTime moves it and Evaluate writes the result. Others add a
 * ClipPlayer or an Animator and let frames or Advance move the time. A component on the node
 * serves as witness, since its fields are keyed and its methods are called by events. The last
 * test only reads faulty controllers and looks at the problems reported.
 */
#include <gmock/gmock.h>

#include <deque>

#include "Engine/Animation/Animator.h"
#include "Engine/Animation/ClipGraph.h"
#include "Engine/Animation/ClipPlayer.h"
#include "Engine/Describe/Describe.h"
#include "support/Frames.h"
#include "support/LogCapture.h"

using namespace engine;
using testing::HasSubstr;

namespace {

// What FIELDS lists can be named in a clip, the fields as "Puppet.amount" and the methods as
// events. The texts said and the count of changes are left out of it, so that clips cannot key
// them.
struct Puppet : Component {
  FIELDS(Component, amount, color, word, Say, Vanish);
  void Say(const std::string& text) { said += text + " "; }
  void Vanish() { GetNode().SetActive(false); }
  void FieldsChanged() override { ++changes; }

  // The weight and blend tests reckon from this 5, the value that shows where nothing keys the
  // field.
  float amount = 5;
  Color color;
  std::string word, said;
  int changes = 0;
};
REGISTER_CLASS(Puppet);

// Kept for the whole run, as loaded ones are.
template <class T>
const T& Written(std::string_view text) {
  // A deque that grows at its end leaves its elements in place, so references handed out earlier
  // stay valid. There is one such store for each T.
  static std::deque<T> all;
  JsonReader reader;
  all.emplace_back().ReadJson(*reader.Parse(text), reader);
  EXPECT_THAT(reader.Problems(), testing::IsEmpty());
  return all.back();
}

// The order of the members matters: node comes from puppet and hand from node, and members are
// initialized in the order of their declaration.
struct Clips : testing::Test {
  Animator& Animate(std::string_view controller) {
    auto& animator = node.Add<Animator>();
    animator.SetController(&Written<AnimatorController>(controller));
    return animator;
  }

  Puppet& puppet = Spawn<Puppet>();
  Node& node = puppet.GetNode();
  Node& hand = node.AddChild("hand");
};

TEST_F(Clips, KeyNodesAndFieldsAndLeaveTheOtherNumbersAlone) {
  // Only y is keyed below, so the 7 and the 3 must come through untouched.
  hand.SetLocalPosition({7, 0, 3});
  ClipGraph graph(node);
  graph.Connect(0, Written<Clip>(R"({"keys": {
    "hand:position.y": [[0, 0, "linear"], [1, 4]], "hand:scale": [[0, 1, "in"], [1, 5]],
    "hand:rotation": [[0, -30, "hold"], [1, 0]], "hand:active": [[0, true], [0.5, false]],
    "Puppet.color": [[0, "#FF0000"], [1, 0, 0, 1, 1]], "Puppet.word": [[0, "in"], [0.4, "out"]]}})"));
  // Halfway, the linear y is 2 of 4. The scale eased by "in" has done a quarter of its way, 1 + 4
  // / 4 = 2, where a linear one would be at 3. "hold" keeps -30 up to the next key, and the flag
  // and the word have switched, as their keys at 0.5 and 0.4 are reached.
  graph.SetTime(0, 0.5f);
  graph.Evaluate();
  EXPECT_EQ(hand.LocalPosition(), Vec3(7, 2, 3));
  EXPECT_EQ(hand.LocalScale(), Vec3(2));
  EXPECT_EQ(hand.LocalAngle(), -30);
  EXPECT_FALSE(hand.IsActiveSelf());
  EXPECT_EQ(puppet.color, (Color{0.5f, 0, 0.5f, 1}));
  EXPECT_EQ(puppet.word, "out");

  const int changes = puppet.changes;
  graph.Evaluate();
  EXPECT_EQ(puppet.changes, changes) << "an unchanged value is not written";
}

TEST_F(Clips, AnOffsetRidesOnWhateverElseMovesTheNode) {
  ClipGraph graph(node);
  graph.Connect(0, Written<Clip>(R"({"keys": {"hand:offset": [[0, 0, -40, "linear"], [1, 0, 0]]}})"));
  graph.Evaluate();
  // The first Evaluate put y at -40, and this move brings it to 60. The next one has to take the
  // old offset out before it adds the new -20, which gives 100 - 20 = 80. Without that the offsets
  // would pile up.
  hand.SetLocalPosition(hand.LocalPosition() + Vec3(0, 100, 0));
  graph.SetTime(0, 0.5f);
  graph.Evaluate();
  EXPECT_EQ(hand.LocalPosition().y, 80);
  graph.Disconnect(0);
  graph.Evaluate();
  EXPECT_EQ(hand.LocalPosition().y, 100);
}

TEST_F(Clips, OnlyTheClipThatIsEvaluatedCallsItsFirstEvents) {
  ClipGraph graph(node);
  const Clip& start = Written<Clip>(R"({"length": 1, "events": [[0, "Say", "start"]]})");
  // This clip is replaced before any Evaluate, so its event at 0 must stay silent. Connecting the
  // start clip twice must not double its event either, nor may the event come again when the time
  // moves on to 0.5.
  graph.Connect(0, Written<Clip>(R"({"length": 1, "events": [[0, "Say", "end"]]})"));
  graph.Connect(0, start);
  graph.Connect(0, start);
  graph.Evaluate();
  graph.SetTime(0, 0.5f);
  graph.Evaluate();
  EXPECT_EQ(puppet.said, "start ");
}

TEST_F(Clips, LayersStackByWeightAndWhatNoneKeysGoesBackOnce) {
  ClipGraph graph(node);
  const auto amount = [&] {
    graph.Evaluate();
    return puppet.amount;
  };
  // Half of the way from the unkeyed 5 to 25 is 15. With layer 0 at 15 below it, the same half
  // leads from 15 to 25 and gives 20, so the layer number decides the order and not the order of
  // the calls.
  graph.Connect(2, Written<Clip>(R"({"keys": {"Puppet.amount": [[0, 25]]}})"), 0.5f);
  EXPECT_EQ(amount(), 15);
  graph.Connect(0, Written<Clip>(R"({"keys": {"Puppet.amount": [[0, 15]]}})"));
  EXPECT_EQ(amount(), 20);
  graph.Disconnect(0);
  graph.Disconnect(2);
  EXPECT_EQ(amount(), 5);
  // The 5 was put back by the Evaluate before. Were it put back in every one, this 9 would be
  // lost.
  puppet.amount = 9;
  EXPECT_EQ(amount(), 9);
}

TEST_F(Clips, WhatIsNotThereIsReportedAndTheRestStillPlays) {
  LogCapture log;
  ClipGraph graph(node);
  graph.Connect(
      0, Written<Clip>(R"({"keys": {"foot:scale": [[0, 2]], "hand:scale": [[0, 2]], "Puppet.amount": [[0, 1]]}})"));
  // The hand was there when the clip was connected and is gone when it is evaluated, whereas
  // "foot" never existed. Neither may keep the amount from being written.
  hand.Destroy();
  StepFrames();
  graph.Evaluate();
  EXPECT_EQ(puppet.amount, 1);
  EXPECT_THAT(log.Text(), HasSubstr("finds no node at \"foot\""));
}

TEST_F(Clips, APlayerStartsWhenEnabledAndHoldsItsLastPose) {
  // Switching the node off first lets the player have its clip before it is enabled. The first
  // pose is then there at once, 0 instead of 5, with no frame in between.
  node.SetActive(false);
  auto& player = node.Add<ClipPlayer>();
  player.clip = &Written<Clip>(R"({"keys": {"Puppet.amount": [[0, 0], [0.5, 1]]}, "events": [[0.5, "Say", "end"]]})");
  node.SetActive(true);
  EXPECT_EQ(puppet.amount, 0);
  StepSeconds(1);
  EXPECT_FALSE(player.IsPlaying());
  EXPECT_EQ(puppet.amount, 1);
  EXPECT_EQ(puppet.said, "end ");
}

TEST_F(Clips, AnAnimatorCarriesTheRestOfAStepThroughStatesAndCycles) {
  Animator& animator = Animate(R"({"states": {
    "hidden": {},
    "show": {"on": "Show", "then": "shown", "speed": 2, "events": [[0, "Say", "begin"], [1, "Say", "end"]]},
    "shown": {"length": 1, "loop": true, "events": [[0.5, "Say", "tick"]]}}})");
  animator.SetTrigger("Show");
  // A step of no length is enough to take the trigger and enter the state.
  animator.Advance(0);
  EXPECT_EQ(animator.StateName(), "show");
  EXPECT_FALSE(animator.IsSet("Show"));
  // At speed 2 the events at 0 and 1 lie half a second apart, so "show" uses 0.5 of the 2.25
  // seconds. The other 1.75 go to "shown", which ticks at 0.5 and 1.5 and ends at a progress of
  // 1.75.
  animator.Advance(2.25f);
  EXPECT_EQ(puppet.said, "begin end tick tick ");
  EXPECT_EQ(animator.StateName(), "shown");
  EXPECT_FLOAT_EQ(animator.StateProgress(), 1.75f);
}

TEST_F(Clips, ATriggerWaitsUntilItIsTakenAndThenReachesEveryLayer) {
  Animator& animator = Animate(R"({"parameters": {"ready": false, "Phase": 0},
    "states": {"idle": {}, "gone": {}}, "transitions": [{"from": "idle", "to": "gone", "when": ["Go", "ready"]}],
    "layers": {"balloon": {"states": {"off": {}, "on": {}},
                           "transitions": [{"to": "on", "when": ["Go", "ready", "Phase > 1"]}]}}})");
  // The trigger outlasts two frames because "ready" is still false. Once both layers can use it
  // they do so in the same frame, so it may not be cleared as soon as the first layer has taken
  // it.
  animator.SetTrigger("Go");
  StepFrames(2);
  EXPECT_TRUE(animator.IsSet("Go"));
  animator.SetBool("ready", true);
  animator.SetNumber("Phase", 2);
  StepFrames();
  EXPECT_EQ(animator.StateName(), "gone");
  EXPECT_EQ(animator.StateName(animator.LayerNumber("balloon")), "on");
  EXPECT_FALSE(animator.IsSet("Go"));
}

TEST_F(Clips, ABoolEntersItsStateOnceAndBlendsBothWays) {
  Animator& animator = Animate(R"({"parameters": {"cooking": false}, "states": {
    "cold": {"on": "!cooking", "blend": 1}, "hot": {"on": "cooking", "blend": 1, "keys": {"Puppet.amount": [[0, 9]]}}}})");
  animator.SetBool("cooking", true);
  // The blend lasts one second, so half a second leads from 5 halfway to 9, which is 7.
  for (const float amount : {7, 9, 9}) {
    animator.Advance(0.5f);
    EXPECT_EQ(puppet.amount, amount);
  }
  animator.SetBool("cooking", false);
  // "cold" keys nothing, so the amount heads back to 5. A quarter of the way from 9 is 8.
  animator.Advance(0.25f);
  EXPECT_EQ(puppet.amount, 8);
}

TEST_F(Clips, ANumberCanBeTheTimeOfAClip) {
  Animator& animator = Animate(R"({"parameters": {"Hour": 6},
    "states": {"day": {"time": "Hour", "keys": {"Puppet.amount": [[0, 0, "linear"], [24, 48]]}}}})");
  // The passing frames must not move the clip, as its time is the parameter: 6 of 24 hours gives
  // 12 of 48.
  StepFrames(9);
  EXPECT_FLOAT_EQ(puppet.amount, 12);
  animator.SetNumber("Hour", 3);
  animator.Advance(0);
  EXPECT_FLOAT_EQ(puppet.amount, 6);
}

// The event switches the node off in the middle of the animator's own step. Switched on again, it
// begins at its first state and not in "out", where it was.
TEST_F(Clips, AnEventMayHideTheAnimatorWhichThenStartsAnew) {
  Animator& animator = Animate(R"({"states": {"in": {"keys": {"Puppet.amount": [[0, 0]]}},
    "out": {"on": "Leave", "keys": {"Puppet.amount": [[0, 1]]}, "events": [[0.1, "Vanish"]]}}})");
  animator.SetTrigger("Leave");
  StepSeconds(0.5f);
  EXPECT_FALSE(node.IsActive());
  node.SetActive(true);
  EXPECT_EQ(animator.StateName(), "in");
  EXPECT_EQ(puppet.amount, 0);
}

// Neither state has a length, so the hand-over could go round without using up any time. The test
// passes if Advance returns at all.
TEST_F(Clips, StatesThatHandOverForEverEndTheStep) {
  Animate(R"({"states": {"a": {"then": "b"}, "b": {"then": "a"}}})").Advance(1);
}

TEST(AnimatorFiles, AreRefusedWithTheirFault) {
  // Each pair holds the body of a state "a" and a part of the message it must bring. Further
  // problems may be reported beside it, since one match is enough.
  const std::pair<const char*, const char*> cases[] = {
      {R"({"keys": {"Puppet.size": [[0, 1]]}})", "no such class and field"},
      {R"({"keys": {"opacity": [[0, 1]]}})", "a node has position"},
      {R"({"keys": {"Puppet.amount.y": [[0, 1]]}})", "more numbers"},
      {R"({"keys": {"scale": [[0, 1, 2, 3, 4, 5]]}})", "more numbers"},
      {R"({"keys": {"scale": [[0, 1, "bouncy"]]}})", "expected a number"},
      {R"({"keys": {"SpriteRenderer.sprite": [[0, "no/picture"]]}})", "no/picture"},
      {R"({"then": "b"})", "no state \"b\""},
      {R"({"on": "!Go"})", "no bool parameter"},
      {R"({"lenght": 1})", "unknown member"},
  };
  LogCapture log;
  for (const auto& [state, fault] : cases) {
    JsonReader reader;
    AnimatorController().ReadJson(*reader.Parse(Concat(R"({"states": {"a": )", state, "}}")), reader);
    EXPECT_THAT(reader.Problems(), testing::Contains(HasSubstr(fault)));
  }
}

}  // namespace
