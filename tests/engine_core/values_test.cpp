/*
 * Checks the small building blocks one by one: events and their subscriptions, log messages,
 * values of mixed type, enum names, ordered maps, UTF-8 and curves. The event tests use a
 * component that spells each call into a string, so one comparison shows who was called, with what
 * and in which order.
 */
#include <gtest/gtest.h>

#include "Engine/Core/Curve.h"
#include "Engine/Core/Enum.h"
#include "Engine/Core/OrderedMap.h"
#include "Engine/Core/Utf8.h"
#include "Engine/Core/Value.h"
#include "support/Frames.h"
#include "support/LogCapture.h"

namespace engine {
namespace {

// The negative value and the gap before 7 test that names are found by value and not by position.
enum class Taste { None = -1, Sweet, Salty = 7 };
enum class Heat { Mild };

struct Ear : Component {
  void Left(int n) { heard += "L" + std::to_string(n); }
  // Takes no argument, yet can listen to an Event<int>.
  void Right() { heard += "R"; }
  std::string heard;
};

// Add accepts a second Left, while AddOnce adds nothing because Right already listens. Remove
// takes away the later Left only, so the second firing gives L2 and then R.
TEST(Events, KnowListenersByObjectAndMethod) {
  auto& ear = Spawn<Ear>();
  Event<int> event;
  event.Add(&ear, &Ear::Left);
  event.Add(&ear, &Ear::Right);
  event.Add(&ear, &Ear::Left);
  event.AddOnce(&ear, &Ear::Right);
  event.Invoke(1);
  event.Remove(&ear, &Ear::Left);
  event.Invoke(2);
  EXPECT_EQ(ear.heard, "L1RL1L2R");
}

// A listener destroyed during a firing still hears that firing but not the next. One added during
// a firing is heard from the next on.
TEST(Events, WalkASnapshotAndDropTheDestroyed) {
  auto &doomed = Spawn<Ear>(), &late = Spawn<Ear>();
  Event<int> event;
  event.Add([&] {
    doomed.GetNode().Destroy();
    event.AddOnce(&late, &Ear::Left);
  });
  event.Add(&doomed, &Ear::Left);
  event.Invoke(1);
  event.Invoke(2);
  EXPECT_EQ(doomed.heard, "L1");
  EXPECT_EQ(late.heard, "L2");
}

// Here the memory itself is freed, not just the node marked as destroyed, so the listener must be
// skipped within the same firing.
TEST(Events, PassOverAListenerWhoseMemoryGoesDuringTheFiring) {
  auto owner = std::make_unique<Object>();
  bool called = false;
  Event<> event;
  event.Add([&] { owner.reset(); });
  event.Add(owner.get(), [&] { called = true; });
  event.Invoke();
  EXPECT_FALSE(called);
}

TEST(Log, SaysWhoseCodeWasRunning) {
  LogCapture log;
  auto &caller = Spawn<Ear>(), &listener = Spawn<Ear>();
  caller.GetNode().SetName("caller");
  listener.GetNode().SetName("listener");
  Event<> inner, outer;
  inner.Add(&listener, [] { LogWarning("salt"); });
  outer.Add(&caller, [&] {
    // After the nested firing returns, messages must carry the caller's name again.
    inner.Invoke();
    LogWarning("pepper");
  });
  outer.Add(&listener, [&] {
    listener.GetNode().Destroy();
    LogWarning("sugar");
  });
  outer.Invoke();
  LogWarning("nobody's");
  EXPECT_EQ(log.Text(), "salt [listener]\npepper [caller]\nsugar [listener]\nnobody's\n");
}

TEST(Events, SubscriptionsEndTogetherEvenAfterAnEventIsGone) {
  auto& ear = Spawn<Ear>();
  Event<> kept;
  Subscriptions subscriptions;
  // This event is a temporary that dies at the end of the statement, so Clear later meets a
  // subscription whose event is gone.
  subscriptions.Add(*std::make_unique<Event<>>(), &ear, &Ear::Right);
  subscriptions.Add(kept, &ear, [&] { ear.Right(); });
  kept.Invoke();
  subscriptions.Clear();
  kept.Invoke();
  EXPECT_EQ(ear.heard, "R");
}

TEST(Values, ReadAsNoneForAnotherType) {
  EXPECT_EQ(Value(Taste::Sweet).As<Taste>(), Taste::Sweet);
  EXPECT_FALSE(Value(Taste::Sweet).Is<Heat>());
  EXPECT_FALSE(Value(Taste::Sweet).Is<int>());
  EXPECT_FALSE(Value(1.5f).Is<int>());
  // An int can be read as a float, but a float is not taken for an int.
  EXPECT_EQ(Value(2).As<float>(), 2);
  EXPECT_EQ(Value("bun").As<std::string>(), "bun");
  EXPECT_EQ(Value(Vec2(1, 2)).As<Vec2>()->y, 2);

  Component* ear = &Spawn<Ear>();
  // Stored through a base pointer, yet found by the object's real class.
  const Value held = ear;
  EXPECT_EQ(held.AsMutable<Ear>(), ear);
  EXPECT_FALSE(held.Is<Node>());
  ear->Destroy();
  EXPECT_TRUE(held.IsNone());
}

TEST(Enums, KnowTheirNames) {
  EXPECT_EQ(EnumValues<Taste>(), (std::array{Taste::None, Taste::Sweet, Taste::Salty}));
  EXPECT_EQ(ParseEnum<Taste>("Salty"), Taste::Salty);
  EXPECT_EQ(EnumName(static_cast<Taste>(3)), "");
}

TEST(OrderedMaps, KeepOrderAndAddressesWhileTheyGrowAndShrink) {
  OrderedMap<std::string, int> map;
  const int* first = &map["z"];
  for (char key = 'y'; key >= 'q'; --key) map[std::string(1, key)] = key;
  map.Remove("x");
  map["x"] = 1;
  std::string keys;
  // Walks a copy, so copying must keep the order too. The x that was removed and added again
  // stands last.
  for (const auto& [key, value] : OrderedMap(map)) keys += key;
  EXPECT_EQ(keys, "zywvutsrqx");
  EXPECT_EQ(map.Find("z"), first);
}

TEST(Utf8Texts, CountCharactersAndSurviveBrokenBytes) {
  // Counts characters, not bytes: the two taken here are three and four bytes long.
  EXPECT_EQ(Utf8::Substring("a빵🍞b", 1, 2), "빵🍞");
  EXPECT_EQ(Utf8::Encode(Utf8::Decode("é빵🍞")), "é빵🍞");
  // Each broken byte becomes one replacement character, also the two of a sequence cut short. The
  // literal is split because the a would otherwise be read as part of the hex escape.
  EXPECT_EQ(Utf8::Decode("\xC0\xAF"
                         "a\xEB\xB9"),
            U"\uFFFD\uFFFDa\uFFFD\uFFFD");
}

TEST(Curves, FollowTheirSlopesAndHoldTheirEnds) {
  EXPECT_FLOAT_EQ(Curve::Linear(1, 10, 3, 30).Evaluate(1.5f), 15);
  EXPECT_FLOAT_EQ(Curve::Linear(1, 10, 3, 30).Evaluate(9), 30);
  // The smooth curve 3t² - 2t³ gives 0.1875 - 0.03125 at a quarter.
  EXPECT_FLOAT_EQ(Curve::EaseInOut(0, 0, 1, 1).Evaluate(0.25f), 0.15625f);
}

}  // namespace
}  // namespace engine
