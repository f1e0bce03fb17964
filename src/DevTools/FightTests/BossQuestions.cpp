#include "DevTools/FightTests/BossQuestions.h"

#include <algorithm>
#include <cmath>
#include <cstdio>

#include "Data/Stages/FloorStyle.h"
#include "DevTools/FightTests/TrialRuns.h"
#include "Engine/Core/Log.h"

namespace {

using engine::Concat;

// Each boss of season 1 with two parties of its time, and whose skill answers it.
struct Question {
  const char *boss, *asks, *fight, *keptSkillOf, *parties[2];
};
constexpr Question kQuestions[] = {
    {"Gateau", "brace", "000_004 monsters=monster_000_boss", "hero_000", {"hero_000,hero_001", "hero_000,hero_002"}},
    {"Baroness Preserve",
     "step back",
     "001_004 monsters=monster_001_boss",
     "",
     {"hero_000,hero_001,hero_002", "hero_000,hero_001,hero_003"}},
    {"Lady Buffet",
     "go to the arrow",
     "002_004 monsters=monster_002_boss",
     "",
     {"hero_000,hero_001,hero_002,hero_003", "hero_000,hero_001,hero_003,hero_004"}},
    {"Old Stone Soup",
     "break the loaf",
     "003_boss",
     "",
     {"hero_000,hero_001,hero_002,hero_003", "hero_000,hero_001,hero_004,hero_005"}},
    {"Mama Sunnyside",
     "stun her",
     "004_boss",
     "hero_005",
     {"hero_000,hero_001,hero_002,hero_005", "hero_000,hero_003,hero_004,hero_005"}},
    {"Maître Say-When",
     "aside, and back",
     "005_boss",
     "",
     {"hero_000,hero_001,hero_003,hero_004", "hero_000,hero_002,hero_005,hero_006"}},
    {"Sir Garnish",
     "spread out",
     "006_boss",
     "",
     {"hero_000,hero_001,hero_002,hero_006", "hero_000,hero_003,hero_005,hero_007"}},
    {"Queen Honeypot",
     "come close",
     "007_boss",
     "",
     {"hero_000,hero_001,hero_003,hero_004", "hero_000,hero_002,hero_005,hero_007"}},
    {"The Thing at the Back",
     "find the gap",
     "008_boss",
     "",
     {"hero_000,hero_001,hero_003,hero_008", "hero_000,hero_002,hero_005,hero_007"}},
    {"The Oven You Left On",
     "run to the far side",
     "009_boss",
     "",
     {"hero_000,hero_001,hero_003,hero_010", "hero_000,hero_002,hero_007,hero_009"}},
    {"Duke Hollow",
     "out of the lane",
     "oneTimeStage_s1",
     "hero_000",
     {"hero_000,hero_001,hero_003,hero_010", "hero_000,hero_002,hero_005,hero_009"}},
};
constexpr int kFights = 20;  // at 70 to 110 % of the strength that the floor asks for

struct Cell {
  float ignored = 0, answered = 0, error = 0;  // in points of health; the error is that of the difference
};

// A defeat leaves nothing. Each fight is compared with the other one of its seed and strength.
Cell Compare(std::vector<TrialRun>::const_iterator& next) {
  const auto healthLeft = [](const TrialRun& run) { return run.result.won ? 100 * run.result.heroHealth : 0; };
  Cell cell;
  float squares = 0;
  for (int i = 0; i < kFights; ++i, next += 2) {
    const float ignored = healthLeft(next[0]), answered = healthLeft(next[1]);
    cell.ignored += ignored / kFights;
    cell.answered += answered / kFights;
    squares += (answered - ignored) * (answered - ignored) / kFights;
  }
  const float gain = cell.answered - cell.ignored;
  cell.error = std::sqrt((squares - gain * gain) / (kFights - 1));
  return cell;
}

}  // namespace

void PrintBossAnswers(size_t jobs, int seed, const std::vector<const data_floorstyle_element*>& floors) {
  std::vector<const Question*> asked;
  for (const Question& question : kQuestions) {
    const auto isOfIt = [&](const auto* floor) { return std::string_view(question.fight).starts_with(floor->name); };
    if (floors.empty() || std::ranges::any_of(floors, isOfIt)) asked.push_back(&question);
  }
  std::vector<TrialRun> runs;
  for (const Question* question : asked) {
    for (const char* party : question->parties) {
      for (int i = 0; i < kFights; ++i) {
        const float strength = 0.7f + 0.1f * static_cast<float>(i % 5);
        for (const auto kind : {FightTrial::Kind::Heedless, FightTrial::Kind::Heedful}) {
          runs.push_back({question->boss,
                          {kind, Concat(question->fight, " heroes=", party, " strength=", strength, " seed=", seed + i),
                           question->keptSkillOf}});
        }
      }
    }
  }
  TrialRun::PlayAll(runs, jobs);

  std::printf("health left in %%, ignored -> answered, with two parties, over %d fights each\n", 2 * kFights);
  auto next = runs.cbegin();
  for (const Question* question : asked) {
    std::printf("%-22s %-20s", question->boss, question->asks);
    for ([[maybe_unused]] const char* party : question->parties) {
      const Cell cell = Compare(next);
      std::printf("  %3.0f -> %3.0f (%+3.0f ±%2.0f)", cell.ignored, cell.answered, cell.answered - cell.ignored,
                  cell.error);
    }
    std::puts("");
  }
}
