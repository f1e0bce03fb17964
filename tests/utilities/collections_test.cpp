/*
 * Pins down the exact results of the small collection helpers: seeded draws, flags, constants,
 * trees, a limited dictionary and an object pool. The draws are compared with fixed numbers,
 * because a stream resumed from its saved value has to go on with the same sequence.
 */
#include <gmock/gmock.h>

#include <set>

#include "Utilities/Collections/Extensions.h"
#include "Utilities/Collections/KervoTree.h"
#include "Utilities/Collections/LRUDictionary.h"
#include "Utilities/Collections/SimpleObjectPool.h"

namespace {

using testing::ElementsAre;
using testing::UnorderedElementsAre;

TEST(SeededDraws, TakeOneStepEachAndResumeFromTheSavedValue) {
  DRandom stream(0);
  EXPECT_EQ(stream.Next(), 1013904223);
  DRandom resumed(stream.last);
  EXPECT_EQ(stream.Next(), 1196435762);
  // The second argument is a count and not an upper bound: 1196435762 leaves remainder 2 of 3, so
  // this gives 7.
  EXPECT_EQ(resumed.Next(5, 3), 5 + 1196435762 % 3);
  EXPECT_TRUE(stream.GetBoolean());  // 3519870697 of 2^32
  // An empty range still takes a step, which is why both streams end on the same value.
  EXPECT_EQ(resumed.Next(5, 0), 5);
  EXPECT_EQ(resumed.last, stream.last);
}

TEST(SeededDraws, ShuffleFromTheBackAndPickByRemainder) {
  // Seed 0 gives remainders 3 of 4, 2 of 3, 1 of 2; seed 1 gives 0, 0, 0.
  DRandom stream(1);
  std::vector list{1, 2, 3, 4};
  EXPECT_THAT(DRandom(0).Shuffle(list), ElementsAre(1, 2, 3, 4));
  // Swapping the last open place with index 0 each time gives 4 2 3 1, then 3 2 4 1, then 2 3 4 1.
  EXPECT_THAT(DRandom(1).Shuffle(list), ElementsAre(2, 3, 4, 1));
  Extensions_IList::Shuffle(list, stream);
  EXPECT_THAT(list, ElementsAre(2, 3, 4, 1));

  stream.last = 0;
  // An empty set gives the default value without a draw. The next call thus takes the first step,
  // and 1013904223 leaves 3 of 5, the index of 40.
  EXPECT_EQ(Extensions_IEnumerable::SelectRandom(std::set<int>(), stream), 0);
  EXPECT_EQ(Extensions_IEnumerable::SelectRandom(std::set{10, 20, 30, 40, 50}, stream), 40);
  EXPECT_EQ(stream.last, 1013904223);
}

// 5 has the bits of One and Four. Three lacks one of its two bits, and None is contained in any
// value.
TEST(Flags, ListEveryNamedValueThatIsContained) {
  enum class Topping { None = 0, One = 1, Two = 2, Three = 3, Four = 4 };
  EXPECT_THAT(Extensions_Enum::GetFlags(static_cast<Topping>(5)),
              ElementsAre(Topping::None, Topping::One, Topping::Four));
}

struct Limits {
  static constexpr std::tuple kPublicConstants{1, 2.5f, int64_t{3}, 4};
};

TEST(Constants, AreListedByTheirExactType) {
  EXPECT_THAT((Extensions_Reflection::GetAllPublicConstantValues<int, Limits>()), ElementsAre(1, 4));
}

TEST(Trees, AreWalkedParentFirstAsTheyAreNow) {
  KervoTree<char> tree('A');
  auto* b = tree.root->AddChild('B');
  auto* c = tree.root->AddChild('C');
  auto* d = b->AddChild('D');
  // The walk is created once and run again after the tree has changed, so it must read the nodes
  // anew each time.
  const auto order = [walk = tree.PreOrderWalk()] {
    std::string letters;
    for (const auto* node : walk) letters += node->data;
    return letters;
  };
  EXPECT_EQ(order(), "ABDC");
  EXPECT_EQ(d->depth(), 2);
  EXPECT_TRUE(d->IsAncestor(tree.root.get()));
  EXPECT_FALSE(d->IsAncestor(d));

  c->AddChild('E');
  // The caller now owns the branch. D stays alive in it, one level below B as its new root.
  const auto removed = tree.root->RemoveChild(b);
  EXPECT_EQ(order(), "ACE");
  EXPECT_EQ(d->depth(), 1);
}

TEST(LimitedDictionary, DropsTheFirstKeyAddedOrRefuses) {
  LRUDictionary<char, int> dropping(2, true), refusing(2, false);
  for (auto* dictionary : {&dropping, &refusing}) {
    dictionary->Add('a', 1);
    dictionary->Add('b', 2);
    // Reading a key does not renew it: 'a' is still the one dropped below.
    EXPECT_EQ((*dictionary)['a'], 1);
  }
  dropping.Add('c', 3);
  EXPECT_THAT(dropping.Keys(), UnorderedElementsAre('b', 'c'));
  EXPECT_THROW(refusing.Add('c', 3), decltype(refusing)::CapacityOverflowException);
  EXPECT_THAT(refusing.Keys(), UnorderedElementsAre('a', 'b'));
}

TEST(PlainObjectPool, HandsOutTheOldestAndKeepsOnlySoMany) {
  SimpleObjectPool<int> pool;
  // Puts 2049 objects, one more than the pool keeps. The last is discarded, so the final Get finds
  // the pool empty and makes a new object from its argument.
  for (int i = 0; i <= 2048; ++i) pool.Put(std::make_unique<int>(i));
  for (int i = 0; i < 2048; ++i) ASSERT_EQ(*pool.Get(-1), i);
  EXPECT_EQ(*pool.Get(-1), -1);
}

}  // namespace
