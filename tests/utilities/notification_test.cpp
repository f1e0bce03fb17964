/*
 * Checks how changes travel from refreshers to listeners and observers. Invoke runs a refresher's
 * own listeners and then its children, whereas an observer only notes the change and redraws in a
 * later step of the frame, so the tests step frames before they count redraws.
 */
#include <gtest/gtest.h>

#include <functional>

#include "Utilities/Notification/Observer.h"
#include "support/Frames.h"

namespace {

struct Ear : engine::Component {
  void Hear() {
    ++*heard;
    if (then) then();
  }
  // Shared, so that the count can still be read after the component is destroyed.
  std::shared_ptr<int> heard = std::make_shared<int>();
  std::function<void()> then;
};

struct Counter : Observer {
  explicit Counter(Refresher* source) : source(source) {}
  Refresher* refresher() override { return source; }
  void OnChanged() override {
    ++redraws;
    // Fires its own source while drawing, which would redraw without end if it were to schedule
    // another redraw.
    if (source) source->Invoke();
  }
  Refresher* source;
  int redraws = 0;
};

struct Dish {
  // Mutable, so that a cell holding a const dish can still listen to it.
  mutable Refresher OnChanged;
};

struct DishCell : Observer_MultiRefresher_PrefabElement<Dish> {
  using Observer_MultiRefresher_PrefabElement::Initialize;
  void Set_refreshers() override { refreshers = {myData() ? &myData()->OnChanged : nullptr}; }
  void Initialize() override { ++setUps; }
  void OnChanged() override { ++redraws; }
  int setUps = 0, redraws = 0;
};

TEST(Refresher, FiresItsListenersThenItsChildrenDepthFirstAlongEveryPath) {
  std::string order;
  Refresher root, left, right, shared;
  for (const auto& [refresher, name] : {std::pair{&root, 'o'}, {&left, 'l'}, {&right, 'r'}, {&shared, 's'}}) {
    refresher->AddListener([&order, name = name] { order += name; });
  }
  root.AddChild(left);
  {
    // Leaves the scope before the root fires, so the root must have forgotten this child by then.
    Refresher gone;
    root.AddChild(gone);
  }
  root.AddChild(right);
  left.AddChild(shared);
  right.AddChild(shared);
  root.Invoke();
  // The shared child is reached through both left and right and fires twice.
  EXPECT_EQ(order, "olsrs");
}

TEST(Refresher, AListenerRemovedAndDestroyedDuringAFiringRunsOnceMore) {
  Refresher refresher;
  auto &first = Spawn<Ear>(), &second = Spawn<Ear>();
  const auto heard = second.heard;
  // The victim still hears the firing in progress, as its destruction waits for the end of the
  // frame. In the second firing the reference is empty and the listener returns early.
  first.then = [&, victim = engine::Ref(&second)] {
    if (!victim) return;
    refresher.RemoveListener(victim.Get(), &Ear::Hear);
    victim->GetNode().Destroy();
  };
  refresher.AddListener(&first, &Ear::Hear);
  refresher.AddListener(&second, &Ear::Hear);
  refresher.Invoke();
  StepFrames();
  refresher.Invoke();
  EXPECT_EQ(*heard, 1);
}

TEST(Refresher, MayBeDestroyedByItsOwnListener) {
  Refresher child;
  auto& ear = Spawn<Ear>();
  child.AddListener(&ear, &Ear::Hear);
  auto owner = std::make_unique<Refresher>();
  owner->AddChild(child);
  // Destroys the refresher in the middle of its own firing, so Invoke must not go on to the
  // children afterwards.
  owner->AddListener([&] { owner.reset(); });
  owner->Invoke();
  EXPECT_EQ(*ear.heard, 0);
}

TEST(Observer, DrawsWhenEnabledAndThenOnceAFrameAtMost) {
  Refresher gold;
  auto& counter = Spawn<Counter>(&gold);
  EXPECT_EQ(counter.redraws, 1);

  for (int i = 0; i < 5; ++i) gold.Invoke();
  EXPECT_EQ(counter.redraws, 1);
  StepFrames(3);  // Its redraw fires the refresher, too.
  EXPECT_EQ(counter.redraws, 2);

  // The source is gone before the counter is disabled, so the observer has to unsubscribe from the
  // refresher it joined and not ask for it again.
  counter.source = nullptr;
  counter.GetNode().SetActive(false);
  EXPECT_EQ(gold.action.ListenerCount(), 0u);
  counter.GetNode().SetActive(true);
  EXPECT_EQ(counter.redraws, 3);
}

TEST(Observer, ACellListensToItsCurrentValueOnlyUntilItIsHidden) {
  Dish soup, bread;
  auto& cell = Spawn<DishCell>();
  IPrefabInitializable& asPooled = cell;
  // Returns the redraws since the last call and sets the count back to zero.
  const auto redrawsAfterFiring = [&cell](const Dish& dish) {
    dish.OnChanged.Invoke();
    StepFrames();
    return std::exchange(cell.redraws, 0);
  };

  asPooled.Initialize(&soup);
  asPooled.Initialize(&bread);
  EXPECT_EQ(cell.setUps, 2);
  EXPECT_EQ(redrawsAfterFiring(soup), 0);
  EXPECT_EQ(redrawsAfterFiring(bread), 1);

  cell.Update_Refresers({&soup.OnChanged});
  EXPECT_EQ(redrawsAfterFiring(bread), 0);
  EXPECT_EQ(redrawsAfterFiring(soup), 1);

  cell.GetNode().SetActive(false);
  cell.GetNode().SetActive(true);
  // Hiding ends the subscription for good; showing the cell again does not restore it.
  EXPECT_EQ(redrawsAfterFiring(soup), 0);

  // A value of another type leaves the cell without data instead of with the old dish.
  asPooled.Initialize("no dish");
  EXPECT_EQ(cell.myData(), nullptr);
}

}  // namespace
