#include "DevTools/FightTests/BossQuestions.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdio>

#include "Data/Stages/FloorStyle.h"
#include "DevTools/FightTests/TrialRuns.h"
#include "Engine/Core/Log.h"

namespace {

using engine::Concat;

// A boss, two parties that may meet it, and whose skill answers it. Those whose blows nothing announces ask nothing.
struct BossQuestion {
  const char *boss, *asks, *fight, *keptSkillOf = "";
  std::array<const char*, 2> parties{"hero_000,hero_003,hero_005,hero_008", "hero_001,hero_004,hero_007,hero_010"};
  float weakest = 0.9f;  // of the strength that the floor asks for
};
constexpr BossQuestion kQuestions[] = {
    {"Gateau",
     "brace",
     "000_004 monsters=monster_000_boss",
     "hero_000",
     {"hero_000,hero_001", "hero_000,hero_002"},
     0.7f},
    {"Baroness Preserve",
     "step back",
     "001_004 monsters=monster_001_boss",
     "",
     {"hero_000,hero_001,hero_002", "hero_000,hero_001,hero_003"},
     0.7f},
    {"Lady Buffet",
     "go to the arrow",
     "002_004 monsters=monster_002_boss",
     "",
     {"hero_000,hero_001,hero_002,hero_003", "hero_000,hero_001,hero_003,hero_004"},
     0.7f},
    {"Old Stone Soup",
     "break the loaf",
     "003_boss",
     "",
     {"hero_000,hero_001,hero_002,hero_003", "hero_000,hero_001,hero_004,hero_005"},
     0.7f},
    {"Mama Sunnyside",
     "stun her",
     "004_boss",
     "hero_005",
     {"hero_000,hero_001,hero_002,hero_005", "hero_000,hero_003,hero_004,hero_005"},
     0.7f},
    {"Maître Say-When",
     "aside, and back",
     "005_boss",
     "",
     {"hero_000,hero_001,hero_003,hero_004", "hero_000,hero_002,hero_005,hero_006"},
     0.7f},
    {"Sir Garnish",
     "spread out",
     "006_boss",
     "",
     {"hero_000,hero_001,hero_002,hero_006", "hero_000,hero_003,hero_005,hero_007"},
     0.7f},
    {"Queen Honeypot",
     "come close",
     "007_boss",
     "",
     {"hero_000,hero_001,hero_003,hero_004", "hero_000,hero_002,hero_005,hero_007"},
     0.7f},
    {"The Thing at the Back",
     "find the gap",
     "008_boss",
     "",
     {"hero_000,hero_001,hero_003,hero_008", "hero_000,hero_002,hero_005,hero_007"},
     0.7f},
    {"The Oven You Left On",
     "run to the far side",
     "009_boss",
     "",
     {"hero_000,hero_001,hero_003,hero_010", "hero_000,hero_002,hero_007,hero_009"},
     0.7f},
    {"Duke Hollow",
     "out of the lane",
     "oneTimeStage_s1",
     "hero_000",
     {"hero_000,hero_001,hero_003,hero_010", "hero_000,hero_002,hero_005,hero_009"},
     0.7f},
    {"Old Root", "leave red ground", "maze_0_boss against=260"},
    {"Baroness Preserve", "step back", "maze_1_boss against=274"},
    {"The Nine-Chilli Dare", "leave red ground", "maze_2_boss against=288"},
    {"Maître Say-When", "aside, and back", "maze_3_boss against=302"},
    {"Brain Freeze", "leave red ground", "maze_4_boss against=316"},
    {"The Three Sauces", "leave red ground", "maze_5_boss against=330"},
    {"Toffee Bow and friends", "leave red ground", "s3_001 against=230"},
    {"The Last Chocolate", "leave red ground", "s3_002 against=242"},
    {"Madame Capsaicin", "leave red ground", "s3_003 against=306"},
    {"The Full Dishwasher", "go to the arrow", "s3_004 against=266"},
    {"The midnight kitchen", "leave red ground", "s3_005 against=330"},
    {"Baker Hook", "leave red ground", "s3_006 against=290"},
    {"Burnt Caramella", "leave red ground", "s3_007 against=302"},
    {"Caramella", "leave red ground", "s3_007_defence against=384"},
    {"Doctor Sugarcoat", "spread out", "s3_008 against=314"},
    {"Captain Pincer", "break the arms", "s4_002 against=365"},
    {"Captain Skip", "leave red ground", "s4_004 against=395"},
    {"The Dine-and-Dash", "leave red ground", "s4_005 against=410"},
    {"The Great Guest", "leave red ground", "s4_006 against=425"},
    {"Miss Topper", "leave red ground", "epilogue_main_001 against=455"},
    {"Miss Topper", "leave red ground", "epilogue_main_002 against=477"},
    {"Doña Saffron", "leave red ground", "epilogue_main_003 against=498"},
    {"Doña Saffron", "leave red ground", "epilogue_main_004 against=520"},
    {"Doña Saffron", "leave red ground", "epilogue_main_005 against=542"},
    {"Grandfather Steep", "leave red ground", "epilogue_sub_001 against=500"},
    {"The pirates", "leave red ground", "epilogue_sub_002 against=530"},
    {"The Good Cutlery", "leave red ground", "weapon_0 against=200"},
    {"Chief Ladle", "leave red ground", "weapon_1 against=205"},
    {"Rained-Off Barbecue", "leave red ground", "weapon_2 against=210"},
    {"Three Scoops", "leave red ground", "weapon_3 against=225"},
    {"Second Helping", "leave red ground", "weapon_4 against=240"},
    {"The Aunt Teapots", "leave red ground", "weapon_5 against=255"},
    {"Old Stone Soup", "break the loaf", "weeklyBossS2_003_boss against=300"},
    {"Sir Garnish", "spread out", "weeklyBossS2_006_boss against=300"},
    {"The Thing at the Back", "find the gap", "weeklyBossS2_008_boss against=300"},
    {"Old Root", "leave red ground", "weeklyBossS2_maze_earthboss against=232"},
    {"The Nine-Chilli Dare", "leave red ground", "weeklyBossS2_maze_fireboss against=241"},
    {"Brain Freeze", "leave red ground", "weeklyBossS2_maze_iceboss against=272"},
    {"The Three Sauces", "leave red ground", "weeklyBossS2_s2_boss001 against=307"},
    {"Toffee Bow and friends", "leave red ground", "weeklyBossS3_000 against=365"},
    {"The Last Chocolate", "leave red ground", "weeklyBossS3_001 against=398"},
    {"The Full Dishwasher", "go to the arrow", "weeklyBossS3_002 against=422"},
    {"Baker Hook", "leave red ground", "weeklyBossS3_003 against=249"},
    {"Caramella", "leave red ground", "weeklyBossS3_004 against=272"},
    {"Doctor Sugarcoat", "spread out", "weeklyBossS3_005 against=307"},
    {"Madame Capsaicin", "leave red ground", "weeklyBossS3_006 against=434"},
    {"The Good Cutlery", "leave red ground", "weeklyBossWeapon_000 against=232"},
    {"Chief Ladle", "leave red ground", "weeklyBossWeapon_001 against=259"},
    {"Rained-Off Barbecue", "leave red ground", "weeklyBossWeapon_002 against=293"},
    {"Three Scoops", "leave red ground", "weeklyBossWeapon_003 against=323"},
    {"Second Helping", "leave red ground", "weeklyBossWeapon_pudding against=355"},
    {"The Aunt Teapots", "leave red ground", "weeklyBossWeapon_teapot against=385"},
};
constexpr int kFights = 20;  // at five strengths, 10 % apart
constexpr float kWithoutSkills = 0.2f;

struct Cell {
  float ignored = 0, answered = 0, error = 0;  // in points of health; the error is that of the difference
  float secondsPerOrder = 0;
  int even = 0, evenWon = 0;  // fights at just the strength that the floor asks for, and of those the ignored ones won
};

std::string_view FloorOf(const BossQuestion& question) {
  const std::string_view fight = question.fight;
  return fight.substr(0, fight.find(' '));
}

float StrengthOf(const BossQuestion& question, int fight) {
  return question.weakest + 0.1f * static_cast<float>(fight % 5);
}

// A defeat leaves nothing. Each fight is compared with the other one of its seed and strength.
Cell Compare(const BossQuestion& question, std::vector<TrialRun>::const_iterator& next) {
  const auto healthLeft = [](const TrialRun& run) { return run.result.won ? 100 * run.result.heroHealth : 0; };
  Cell cell;
  float squares = 0, seconds = 0;
  int orders = 0;
  for (int i = 0; i < kFights; ++i, next += 2) {
    const float ignored = healthLeft(next[0]), answered = healthLeft(next[1]);
    cell.ignored += ignored / kFights;
    cell.answered += answered / kFights;
    squares += (answered - ignored) * (answered - ignored) / kFights;
    seconds += next[1].result.seconds;
    orders += next[1].result.orders;
    if (std::abs(StrengthOf(question, i) - 1) > 0.01f || next[0].trial.isPlain) continue;
    ++cell.even;
    cell.evenWon += next[0].result.won;
  }
  const float gain = cell.answered - cell.ignored;
  cell.error = std::sqrt(std::max(squares - gain * gain, 0.0f) / (kFights - 1));
  cell.secondsPerOrder = seconds / static_cast<float>(std::max(orders, 1));
  return cell;
}

// A player who casts nothing needs a stronger party, and can't answer what asks for a skill.
void AddRuns(std::vector<TrialRun>& runs, const BossQuestion& question, const char* party, bool isPlain, int seed) {
  if (isPlain && *question.keptSkillOf) return;
  for (int i = 0; i < kFights; ++i) {
    const float strength = StrengthOf(question, i) + (isPlain ? kWithoutSkills : 0);
    for (const auto kind : {FightTrial::Kind::Heedless, FightTrial::Kind::Heedful}) {
      FightTrial trial{kind, Concat(question.fight, " heroes=", party, " strength=", strength, " seed=", seed + i),
                       question.keptSkillOf};
      trial.isPlain = isPlain;
      runs.push_back({question.fight, std::move(trial)});
    }
  }
}

void Print(const Cell& cell) {
  const float gain = cell.answered - cell.ignored;
  std::printf("  %3.0f -> %3.0f (%+3.0f ±%2.0f) %4.1f s", cell.ignored, cell.answered, gain, cell.error,
              std::min(cell.secondsPerOrder, 99.0f));
}

}  // namespace

void PrintBossAnswers(size_t jobs, int seed, const std::vector<const data_floorstyle_element*>& floors) {
  std::vector<const BossQuestion*> asked;
  for (const BossQuestion& question : kQuestions) {
    const auto isOfIt = [&](const auto* floor) { return FloorOf(question) == floor->name; };
    if (floors.empty() || std::ranges::any_of(floors, isOfIt)) asked.push_back(&question);
  }
  for (const auto* floor : floors) {
    if (std::ranges::count(asked, floor->name, [](const auto* question) { return FloorOf(*question); }) == 0)
      std::printf("%s: no row of kQuestions (BossQuestions.cpp) says what it asks\n", floor->name.c_str());
  }
  if (asked.empty()) return;
  std::vector<TrialRun> runs;
  for (const BossQuestion* question : asked) {
    for (const bool isPlain : {false, true}) {
      for (const char* party : question->parties) AddRuns(runs, *question, party, isPlain, seed);
    }
  }
  TrialRun::PlayAll(runs, jobs);

  std::printf("health left in %%, ignored -> answered, and the time from order to order, over %d fights\n", kFights);
  std::printf("%-43s  %-56s%s\n", "", "with skills, each hero led aside", "without skills, all led to one spot");
  auto next = runs.cbegin();
  std::string wonBlindly;
  int even = 0, evenWon = 0;
  for (const BossQuestion* question : asked) {
    std::printf("%-22s %-20s", question->boss, question->asks);
    int evenHere = 0, evenWonHere = 0;
    while (next != runs.cend() && next->title == question->fight) {
      const Cell cell = Compare(*question, next);
      Print(cell);
      evenHere += cell.even;
      evenWonHere += cell.evenWon;
    }
    std::puts("");
    even += evenHere;
    evenWon += evenWonHere;
    if (evenWonHere == evenHere) wonBlindly += Concat("  ", question->boss, " (", FloorOf(*question), ")\n");
  }
  std::printf(
      "\nWho ignores all signs, but casts skills, wins %d of %d fights at equal strength, and each of them before\n%s",
      evenWon, even, wonBlindly.c_str());
}
