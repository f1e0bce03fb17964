#include <cstdlib>
#include <random>

#include "outgame/Outgame.h"

namespace {

int NodeCount() {
  int count = 0;
  engine::World::Root().Visit([&](const Node&) { ++count; });
  return count;
}

// MONKEY_MINUTES=30 for the long run, best under the sanitizers.
TEST_F(Outgame, SurvivesRandomTapsDragsAndBackKeys) {
  const char* minutes = std::getenv("MONKEY_MINUTES");
  const double seconds = 60 * (minutes ? std::atof(minutes) : 3);
  const auto& gold = *Play("day30").bigCurrency->gold();
  const auto unaccountedGold = [&] { return gold.number - gold.totalAddNumber + gold.totalUseNumber; };
  const double unaccounted = unaccountedGold();
  std::string errors;
  const auto before = engine::SetLogSink([&](engine::LogLevel level, std::string_view line) {
    if (level == engine::LogLevel::Error) errors.append(line) += '\n';
  });

  std::mt19937 random(7);
  const auto below = [&](int limit) { return static_cast<int>(random() % limit); };
  int nodesAtHalfTime = 0;
  for (const double start = Time::Now(); Time::Now() < start + seconds;) {
    const std::string point = Concat(below(1280), ",", below(720));
    const int kind = below(20);
    player.Do(kind == 0  ? "back"
              : kind < 3 ? Concat("drag ", point, " ", below(600) - 300, " ", below(400) - 200)
                         : "tap " + point);
    player.StepFrames(below(12));
    if (Time::Now() < start + seconds / 2) nodesAtHalfTime = std::max(nodesAtHalfTime, NodeCount());
  }

  // The back key still leads home, where the doors still answer.
  const auto isHome = [] {
    return outgame::ins && outgame::ins->currentView == outgame::ViewType::home && !ui().window->Shown() &&
           !ui().selector->Shown() && !ui().popup->Shown();
  };
  player.Do("wait 5");
  for (int presses = 0; presses < 20 && !isHome(); ++presses) player.Do("back\nwait 1");
  player.Do("tap dungeon/open\nuntil dungeonList 1");

  engine::SetLogSink(before);
  EXPECT_EQ(errors, "");
  EXPECT_NEAR(unaccountedGold(), unaccounted, gold.totalAddNumber * 1e-9);
  EXPECT_LT(NodeCount(), nodesAtHalfTime * 2);
}

}  // namespace
