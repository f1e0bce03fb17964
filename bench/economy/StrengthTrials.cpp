#include "StrengthTrials.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <map>

#include "Data/Economy/Collection.h"
#include "Data/data.h"
#include "DevTools/FightTests/TrialRuns.h"
#include "Engine/Core/Log.h"

namespace {

using engine::Concat;
using Heirlooms = std::vector<const data_collection_element*>;

// Parties of no more and no less than the shown strength fight here, with and without the heirlooms.
constexpr const char* kFloors[] = {"005_002", "009_boss", "weapon_0", "s3_003"};
constexpr int kSeeds = 3;
constexpr float kStrengthsWithout[] = {0.6f, 0.75f, 0.9f, 1.1f, 1.35f, 1.7f}, kStrengthsWith[] = {0.75f, 1.0f};
constexpr const char* kUsualParty = "heroes=hero_000,hero_001,hero_003,hero_006";

// Heirlooms of single heroes are tried together, by a party of those heroes.
struct Trial {
  std::string party;
  Heirlooms heirlooms;
};

std::vector<Trial> PlanTrials() {
  std::vector<Trial> trials;
  std::map<std::string, Trial> ofHeroes;
  for (const data_collection_element* row : data::collection().list()) {
    const auto* level = row->Get_LvInfo(row->Get_MaxLv());
    if (level->cpIncreaseAmount <= 0) continue;
    if (level->cpIncreaseTarget != "all") {
      Trial& trial = ofHeroes[Concat(row->boxName, row->rank)];
      trial.party += (trial.party.empty() ? "heroes=" : ",") + level->cpIncreaseTarget;
      trial.heirlooms.push_back(row);
      continue;
    }
    std::string party = kUsualParty;
    const std::string& stat = level->statInfo.begin()->second.begin()->first;
    const size_t spirit = stat.find("spirit_");
    if (spirit != stat.npos) party += " spirit=" + stat.substr(spirit, stat.find('.', spirit) - spirit);
    trials.push_back({party, {row}});
  }
  for (const auto& [season, trial] : ofHeroes) trials.push_back(trial);
  return trials;
}

std::string StatsOf(const Heirlooms& heirlooms) {
  std::string words;
  for (const data_collection_element* row : heirlooms) {
    for (const auto& [number, group] : row->Get_LvInfo(row->Get_MaxLv())->statInfo) {
      for (const auto& [key, amount] : group) words += Concat(words.empty() ? " stats=" : ",", key, ":", amount);
    }
  }
  return words;
}

void AddRuns(std::vector<TrialRun>& runs, const std::string& words, float strength) {
  for (const char* floor : kFloors) {
    for (int seed = 1; seed <= kSeeds; ++seed) {
      runs.push_back({words,
                      {FightTrial::Kind::Open, Concat(floor, " rank=60 level=200 against=200 strength=", strength,
                                                      " seed=", seed, " ", words)}});
    }
  }
}

// What was left of the party, or, below zero, of its monsters; the average of the runs from `first` on.
float TakeScore(std::vector<TrialRun>::const_iterator& run) {
  constexpr int kRuns = std::size(kFloors) * kSeeds;
  const auto end = run + kRuns;
  float sum = 0;
  for (; run != end; ++run) sum += run->result.won ? run->result.heroHealth : -std::abs(run->result.monsterHealth);
  return sum / kRuns;
}

// The strength without heirlooms that scores as much.
float StrengthFor(float score, const std::vector<float>& scores) {
  size_t upper = 1;
  while (upper + 1 < scores.size() && scores[upper] < score) ++upper;
  const float share = (score - scores[upper - 1]) / std::max(scores[upper] - scores[upper - 1], 0.02f);
  const float low = std::log(kStrengthsWithout[upper - 1]), high = std::log(kStrengthsWithout[upper]);
  return std::exp(std::lerp(low, high, std::clamp(share, -1.0f, 2.0f)));
}

}  // namespace

void PrintWhatHeirloomsAdd(size_t jobs) {
  const std::vector<Trial> trials = PlanTrials();
  std::map<std::string, std::vector<float>> scoresWithout;
  for (const Trial& trial : trials) scoresWithout[trial.party];

  std::vector<TrialRun> runs;
  for (const auto& [party, scores] : scoresWithout) {
    for (const float strength : kStrengthsWithout) AddRuns(runs, party, strength);
  }
  for (const Trial& trial : trials) {
    for (const float strength : kStrengthsWith) AddRuns(runs, trial.party + StatsOf(trial.heirlooms), strength);
  }
  std::printf("%zu fights\n", runs.size());
  TrialRun::PlayAll(runs, jobs);

  auto run = runs.cbegin();
  for (auto& [party, scores] : scoresWithout) {
    std::printf("%s:", party.c_str());
    for (const float strength : kStrengthsWithout) {
      scores.push_back(TakeScore(run));
      std::printf("  %.2f %+.2f", strength, scores.back());
    }
    std::puts("");
  }
  for (const Trial& trial : trials) {
    float factor = 1;
    std::string names;
    for (const float strength : kStrengthsWith)
      factor *= StrengthFor(TakeScore(run), scoresWithout.at(trial.party)) / strength;
    factor = std::pow(factor, 1.0f / std::size(kStrengthsWith));
    for (const data_collection_element* row : trial.heirlooms) names += row->name + " ";
    const auto* first = trial.heirlooms.front();
    std::printf("%+5.0f %%, shown %+5.0f %%  %s\n", 100 * (factor - 1),
                100 * first->Get_LvInfo(first->Get_MaxLv())->cpIncreaseAmount, names.c_str());
  }
}
