#include "DevTools/FightTests/BossQuestions.h"

#include <cstdio>
#include <iterator>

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
constexpr int kFights = 10;  // at 70 to 110 % of the strength that the floor asks for

}  // namespace

void PrintBossAnswers(size_t jobs, int seed) {
  std::vector<TrialRun> runs;
  for (const Question& question : kQuestions) {
    for (const char* party : question.parties) {
      for (const auto kind : {FightTrial::Kind::Heedless, FightTrial::Kind::Heedful}) {
        for (int i = 0; i < kFights; ++i) {
          const float strength = 0.7f + 0.1f * static_cast<float>(i % 5);
          runs.push_back({question.boss,
                          {kind, Concat(question.fight, " heroes=", party, " strength=", strength, " seed=", seed + i),
                           question.keptSkillOf}});
        }
      }
    }
  }
  TrialRun::PlayAll(runs, jobs);

  // As a mean; 0 for a defeat.
  auto healthLeft = [next = runs.begin()]() mutable {
    float sum = 0;
    for (int i = 0; i < kFights; ++i, ++next) sum += next->result.won ? next->result.heroHealth : 0;
    return 100 * sum / kFights;
  };
  std::puts("health left in %, ignored -> answered, with two parties");
  for (const Question& question : kQuestions) {
    std::printf("%-22s %-20s", question.boss, question.asks);
    for ([[maybe_unused]] const char* party : question.parties) {
      const float ignored = healthLeft(), answered = healthLeft();
      std::printf("  %3.0f -> %3.0f", ignored, answered);
    }
    std::puts("");
  }
}
