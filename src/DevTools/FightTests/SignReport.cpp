#include "DevTools/FightTests/SignReport.h"

#include <algorithm>
#include <array>
#include <cstdio>
#include <map>
#include <random>

#include "Data/Stages/FloorStyle.h"
#include "DevTools/FightTests/TrialRuns.h"
#include "Engine/Core/Enum.h"
#include "Engine/Core/Log.h"
#include "Utilities/Text/Strings.h"

namespace {

constexpr std::array kTrials{SignTrial::Plain,   SignTrial::Slowed, SignTrial::Stunned,
                             SignTrial::AtWalls, SignTrial::Felled, SignTrial::Heeded};
constexpr size_t kPickets = 5;

struct Lies {
  int count = 0;
  float worst = 0, at = 0;
  std::string setup;  // of the worst
};

}  // namespace

size_t PrintSignLies(size_t jobs, int seed, const std::vector<const data_floorstyle_element*>& floors,
                     std::vector<std::string> heroes) {
  std::mt19937 chance(seed);
  std::vector<TrialRun> runs;
  for (const auto* floor : floors) {
    for (const SignTrial trial : kTrials) {
      std::shuffle(heroes.begin(), heroes.end(), chance);
      const auto end = heroes.begin() + std::min(kPickets, heroes.size());
      const std::string party = Extensions_String::Join({heroes.begin(), end}, ",");
      runs.push_back({floor->name,
                      {.kind = FightTrial::Kind::Lasting,
                       .setup = engine::Concat(floor->name, " heroes=", party, " strength=1 seed=", seed),
                       .watchesSigns = trial}});
    }
  }
  TrialRun::PlayAll(runs, jobs);

  int seen = 0;
  std::map<std::string, Lies> all;  // by blow, how it lied and when
  for (const TrialRun& run : runs) {
    const SignFindings& signs = run.result.signs;
    seen += signs.seen;
    for (const std::string& error : run.result.errors)
      std::printf("error: %s  [%s]\n", error.c_str(), run.trial.setup.c_str());
    for (const SignLie& lie : signs.lies) {
      Lies& lies = all[engine::Concat(lie.blow, " ", lie.how, " (", engine::EnumName(*run.trial.watchesSigns), ")")];
      ++lies.count;
      if (lies.setup.empty() || lie.amount > lies.worst) lies = {lies.count, lie.amount, lie.at, run.trial.setup};
    }
  }
  for (const auto& [what, lies] : all)
    std::printf("%4d x %-90s by %4.1f  at %3.0f s  [%s]\n", lies.count, what.c_str(), lies.worst, lies.at,
                lies.setup.c_str());
  std::printf("%zu floors, %d signs, %zu ways in which they lied\n", floors.size(), seen, all.size());
  return all.size();
}
