/*
 * Tests the player that hands out timeline elements by time alone, without any fight. It remembers
 * what has been read, so repeated calls return only what is newly due until a loop or a rewind.
 */
#include "Scenes/fight/control/scripted/Timeline.h"

#include <gtest/gtest.h>

namespace timeline_test {

constexpr auto kCast = TimelineActionType::CastSkill;
// The list is deliberately not sorted by time, and the last element falls exactly on the length of
// 10.
const Timeline kSchedule{{{kCast, "c", 3}, {kCast, "a", 0}, {kCast, "d", 3}, {kCast, "b", 2}, {kCast, "e", 10}}, 10};

std::string Due(TimelinePlayer& player, float time) {
  std::string names;
  for (const TimelineActionElement& element : player.GetElementsToPlay(time)) names += element.actionName;
  return names;
}

TEST(Timeline, HandsOutWhatIsDueOncePerLoopInListOrder) {
  TimelinePlayer player(kSchedule);
  EXPECT_EQ(Due(player, 0), "a");
  EXPECT_EQ(Due(player, 4), "cdb");
  EXPECT_EQ(Due(player, 5), "");
  player.OnLooped();
  // Only the first element is read, so b, due at 2 as well, must still be there for the next call.
  EXPECT_EQ((*player.GetElementsToPlay(2).begin()).actionName, "a");
  EXPECT_EQ(Due(player, 2), "b") << "what was not read stays due";
}

TEST(Timeline, RewindingStopsAtItsEnds) {
  const struct {
    float from, amount;
    const char* dueAgain;
  } cases[] = {{5, 2, "cde"}, {1, 4, "cadbe"}, {20, 1, "e"}};
  // From 5 back by 2 gives 3, so c, d and e return; from 1 back by 4 stops at 0 and returns all.
  for (const auto& [from, amount, dueAgain] : cases) {
    TimelinePlayer player(kSchedule);
    Due(player, 10);
    player.Rewind(from, amount);
    EXPECT_EQ(Due(player, 10), dueAgain) << from << " - " << amount;
  }
}

}  // namespace timeline_test
