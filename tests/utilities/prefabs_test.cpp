/*
 * Checks in which order pools, the instantiator and the swapper create, initialise and enable
 * copies of a template. A probe component in the templates writes its hooks to one shared string,
 * which each test reads and empties through Hooks. The order differs on purpose: pools initialise
 * before enabling, the instantiator and the swapper after it.
 */
#include <gtest/gtest.h>

#include "Engine/Core/Time.h"
#include "Engine/Describe/Describe.h"
#include "Utilities/Notification/Refresher.h"
#include "Utilities/Prefabs/KervoPrefabElement.h"
#include "Utilities/Prefabs/PrefabCopies.h"
#include "Utilities/Prefabs/PrefabDestroyer.h"
#include "Utilities/Prefabs/PrefabInstantiator.h"
#include "Utilities/Prefabs/PrefabPooler.h"
#include "Utilities/Prefabs/PrefabSwapper.h"
#include "Utilities/Prefabs/PrefabVarietyPooler.h"
#include "support/Frames.h"
#include "support/LogCapture.h"

using engine::Node;
using engine::Template;

// Writes its hooks down: "+" created, the value it was given, "on" ("on?" without a value) and "off".
class prefab_probe : public KervoPrefabElement {
 public:
  FIELDS(KervoPrefabElement);
  static inline std::string hooks;

  void Created() override { hooks += "+ "; }
  void Initialize(const engine::Value& value) override {
    KervoPrefabElement::Initialize(value);
    hooks += value.As<std::string>().value_or("none") + " ";
    // Lets a copy give itself back while it is still being handed out.
    if (value == "quit") PrefabCopies::Release(GetNode());
  }
  void OnEnabled(bool initialized) override { hooks += initialized ? "on " : "on? "; }
  void OnDisabled(bool) override { hooks += "off "; }
};

REGISTER_CLASS(prefab_probe);

namespace {

class Prefabs : public testing::Test {
 protected:
  // Discards what an earlier test may have left in the shared string.
  Prefabs() { Hooks(); }
  static std::string Hooks() { return std::exchange(prefab_probe::hooks, {}); }

  PrefabPoolerComp& Pool() {
    auto& pool = Spawn<PrefabPoolerComp>();
    pool.prefab = shop;
    return pool;
  }

  PrefabSwapper& Swapper() {
    auto& swapper = Spawn<PrefabSwapper>();
    swapper.resourcesPath = "prefabs/swapped";
    return swapper;
  }

  const Template* shop = Template::Load("prefabs/swapped/shop");
};

TEST_F(Prefabs, APoolInitialisesThenEnablesAndReusesWhatWasDeactivated) {
  auto& pool = Pool();
  Node& first = pool.Obtain("a");
  EXPECT_EQ(Hooks(), "+ a on ");
  const engine::Use<Node> firstUse = &first;
  first.SetActive(false);
  // A bool is the active flag and not a value, so the copy is enabled without being initialised
  // and the probe writes "on?".
  EXPECT_EQ(&pool.Obtain(true), &first);
  EXPECT_EQ(Hooks(), "off on? ");
  // The node is the same, but the handle belongs to its first use and expires when the pool hands
  // it out again.
  EXPECT_FALSE(firstUse);
  EXPECT_NE(&pool.Obtain("b"), &first);
}

TEST_F(Prefabs, ACopyHandedOutInactiveIsReservedUntilItIsReleased) {
  auto& pool = Pool();
  Node& held = pool.Obtain(false);
  // The held copy is inactive but not free, so the pool has to make another.
  EXPECT_NE(&pool.Obtain(false), &held);
  PrefabCopies::Release(held);
  EXPECT_EQ(&pool.Obtain("quit"), &held);
  // The copy released itself during Initialize, so the pool must not enable it afterwards. It is
  // idle again and is the next one handed out.
  EXPECT_FALSE(held.IsActiveSelf());
  EXPECT_EQ(&pool.Obtain(false), &held);
}

TEST_F(Prefabs, AFullPoolTakesBackWhatItHandedOutLongestAgo) {
  auto& pool = Pool();
  pool.limitMaximum = true;
  pool.maxSpawnCount = 2;
  Node *first = &pool.Obtain("a"), *second = &pool.Obtain("b");
  Hooks();
  EXPECT_EQ(&pool.Obtain("c"), first);
  EXPECT_EQ(Hooks(), "off c on ");
  // The first copy was handed out again for "c", which makes the second one the oldest.
  EXPECT_EQ(&pool.Obtain("d"), second);
  EXPECT_EQ(pool.Count(), 2);
}

TEST_F(Prefabs, RefillingAListEnablesItsCellsAgainOnlyInThePoolComponent) {
  PrefabPooler list;
  list.prefab = shop;
  list.parent = &engine::World::Root();
  EXPECT_EQ(list.ClearAndPool({"a", "b"}).size(), 2u);
  // Both copies are created before the first is initialised.
  EXPECT_EQ(Hooks(), "+ + a on b on ");
  list.ClearAndPool(std::vector<std::string>{"c"});
  // The plain pooler refills the first cell while it stays enabled and only switches off the
  // surplus one. The component below disables both cells first.
  EXPECT_EQ(Hooks(), "c off ");
  list.pool()[0]->Destroy();
  EXPECT_EQ(list.Count(), 1);

  auto& pool = Pool();
  pool.ClearAndPool({"a", "b"});
  Hooks();
  pool.ClearAndPool({"c"});
  EXPECT_EQ(Hooks(), "off off c on ");
  EXPECT_EQ(pool.Count(true), 1);
}

TEST_F(Prefabs, TheVarietyPoolerKeepsOnePoolATemplateInWorldSpace) {
  auto& pools = Spawn<PrefabVarietyPooler>();
  // The offset and the scale of the pooler must not carry over to its copies.
  pools.GetNode().SetLocalPosition({10, 0, 0});
  pools.GetNode().SetLocalScale({2, 2, 2});
  Node& waiting = pools.Obtain(shop, "a", false);
  EXPECT_EQ(Hooks(), "+ a ");
  EXPECT_EQ(waiting.Parent()->Name(), "shopPooler");
  EXPECT_EQ(waiting.WorldPosition(), engine::Vec3(1, 2, 0));
  EXPECT_EQ(waiting.WorldScale(), engine::Vec3(1));
  EXPECT_EQ(pools.Obtain(shop, {4, 6, 0}, "b", true).WorldPosition(), engine::Vec3(4, 6, 0));
  EXPECT_FALSE(pools.AddNewPooler(shop));
}

TEST_F(Prefabs, AnIdleCopyIsDestroyedAfterItsTimeUnlessItIsUsedAgain) {
  engine::ManualClock clock;
  engine::Clock::Replace(&clock);
  const auto pass = [&clock](int seconds) {
    clock.Pass(seconds * 1000);
    // Idle times are checked only when this refresher fires, so the test fires it by hand.
    GlobalRefresher::DestroyCounter.Invoke();
  };
  auto& pool = Pool();
  Node& copy = pool.Obtain(true);
  copy.Add<PrefabDestroyer>().destroyType = PrefabDestroyer::DestroyType::withTime;
  copy.SetActive(false);
  // Takes the same copy again without showing it. It is reserved now, so 400 seconds of being
  // inactive do not count as idle.
  pool.Obtain(false);
  pass(400);
  copy.SetActive(true);
  pass(400);
  copy.SetActive(false);
  // The time runs from the last deactivation: 299 seconds are not enough, the 300th destroys the
  // copy.
  pass(299);
  EXPECT_EQ(pool.Count(), 1);
  pass(1);
  EXPECT_EQ(pool.Count(), 0);
}

TEST_F(Prefabs, TheInstantiatorMakesOneCopyAndEnablesItFirst) {
  PrefabInstantiator instantiator;
  instantiator.prefab = shop;
  instantiator.parent = &engine::World::Root();
  instantiator.Instantiate("a");
  instantiator.Instantiate("b");
  // The second call only passes a new value to the existing copy.
  EXPECT_EQ(Hooks(), "+ on? a b ");
}

TEST_F(Prefabs, TheSwapperEnablesThenInitialisesAndKeepsHiddenScreens) {
  auto& swapper = Swapper();
  EXPECT_TRUE(swapper.SwapTo("home", "a"));
  const Node* home = swapper.enabledObject();
  EXPECT_EQ(Hooks(), "+ on? a ");
  swapper.SwapTo("shop");
  EXPECT_EQ(Hooks(), "off + on? none ");
  swapper.SwapTo("home", "b");
  // A screen that was kept is enabled before the old one goes off, whereas a new one was created
  // after it.
  EXPECT_EQ(Hooks(), "on? off b ");
  swapper.SwapTo("home", "c");
  EXPECT_EQ(Hooks(), "c ");

  LogCapture log;
  // A missing prefab leaves the current screen open.
  EXPECT_FALSE(swapper.SwapTo("cellar"));
  EXPECT_EQ(log.Text(), "NoPrefab : prefabs/swapped/cellar\n");
  EXPECT_TRUE(swapper.isEnabled());
  swapper.CloseAll();
  EXPECT_FALSE(swapper.isEnabled());
  // Closing hides the screen but does not forget it.
  EXPECT_EQ(swapper.enabledObject(), home);
}

TEST_F(Prefabs, ASceneChangeDestroysTheOldScreenAFrameBeforeTheNewOneComes) {
  auto& swapper = Swapper();
  swapper.SwapTo("home");
  Hooks();
  swapper.StartRoutine(swapper.DestroyAndUnloadAndSwapToAsync("home", "again"));
  // The routine runs up to its first wait at once, so the old screen is already gone and the new
  // one comes with the next frame.
  EXPECT_EQ(swapper.GetNode().ChildCount(), 0);
  StepFrames();
  EXPECT_EQ(Hooks(), "off + on? again ");
}

}  // namespace
