#include "Odds.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <set>
#include <tuple>

#include "Data/Stages/FloorStyle.h"
#include "Data/data.h"
#include "DevTools/FightTests/TrialRuns.h"
#include "Scenes/fight/core/SubOptions.h"
#include "SimulatedPlayer.h"
#include "User/Account/User.h"

namespace {

constexpr int kLifeDays = 365, kLevelsAlike = 200;
constexpr int kFewFights = 4, kFights = 10;
constexpr float kMostlyWon = 0.9f, kMostlyLost = 0.3f, kWeak = 0.7f, kClearly = 0.15f;
constexpr size_t kFloorsAtOnce = 20;  // their lines appear together

// A fight and the player who began it.
struct Meeting {
  SimulatedFight fight;
  std::string save;
};

// Notes the first fight on each kind of floor, again whenever it comes back much later or with more troubles, and
// believes the shown strength.
class FirstMeetings final : public RealFights {
 public:
  bool Win(const SimulatedFight& fight, float) override {
    if (seen.emplace(fight.floorStyle, fight.monsterLv / kLevelsAlike, fight.worldEffects.size()).second)
      meetings.push_back({fight, User::userData->ToJson()});
    fight.kind()->OnCleared();
    return true;
  }
  bool Play(const SimulatedFight&) override { return false; }

  std::vector<Meeting> meetings;

 private:
  std::set<std::tuple<const data_floorstyle_element*, int, size_t>> seen;
};

// What came of one floor's fights at one share.
struct Tally {
  void Add(const FightTrial::Result& result) {
    ++fights;
    hasWon.push_back(result.won);
    won += result.won;
    seconds += result.seconds;
    left += result.won ? result.heroHealth : -std::abs(result.monsterHealth);
  }
  float WonShare() const { return static_cast<float>(won) / fights; }
  float Left() const { return left / fights; }

  int fights = 0, won = 0;
  float seconds = 0;
  float left = 0;            // of the party, or, below zero, of its monsters
  std::vector<bool> hasWon;  // by seed
};

enum class Promise { Kept, Doubtful, TooHard, TooEasy };

// Only equal strength and at most kWeak of it promise something. A few fights say enough when all end the same way, and
// none of them narrowly.
Promise Judge(float share, const Tally& tally) {
  const bool isFew = tally.fights < kFights;
  if (share >= 1) {
    if (isFew) return tally.WonShare() == 1 && tally.Left() > kClearly ? Promise::Kept : Promise::Doubtful;
    return tally.WonShare() >= kMostlyWon ? Promise::Kept : Promise::TooHard;
  }
  if (share > kWeak) return isFew ? Promise::Doubtful : Promise::Kept;
  if (isFew) return tally.won == 0 && tally.Left() < -kClearly ? Promise::Kept : Promise::Doubtful;
  return tally.WonShare() <= kMostlyLost ? Promise::Kept : Promise::TooEasy;
}

struct Floor {
  const Meeting* meeting;
  std::vector<Tally> tallies;  // by share
};

std::vector<Meeting> MeetFloors(const Habit& habit, const std::vector<std::string>& floorStyles) {
  FirstMeetings life;
  {
    SimulatedPlayer player(habit, SimulatedPlayer::Plays::Everything, DateTime(2026, 1, 5, 8), 1);
    player.realFights = &life;
    for (int day = 0; day < kLifeDays; ++day) player.LiveOneDay();
  }
  if (!floorStyles.empty()) {
    std::erase_if(life.meetings, [&](const Meeting& meeting) {
      return !std::ranges::count(floorStyles, meeting.fight.floorStyle->name);
    });
  }
  std::ranges::stable_sort(life.meetings, {}, [](const Meeting& meeting) { return meeting.fight.floorStyle->name; });
  return std::move(life.meetings);
}

// The tallies that are still in doubt get fights up to that number.
void FightOn(std::vector<Floor>& floors, const OddsTable& table, int fights) {
  std::vector<TrialRun> runs;
  std::vector<Tally*> tallies;
  for (Floor& floor : floors) {
    for (size_t i = 0; i < table.shares.size(); ++i) {
      Tally& tally = floor.tallies[i];
      if (tally.fights > 0 && Judge(table.shares[i], tally) == Promise::Kept) continue;
      for (int seed = tally.fights; seed < fights; ++seed) {
        runs.push_back({"", {table.isWatched ? FightTrial::Kind::Watched : FightTrial::Kind::Open}});
        runs.back().trial.makeFight = [&floor, &table, seed = table.seed + seed, share = table.shares[i]] {
          auto fight = RealFights::Make(floor.meeting->save, floor.meeting->fight, seed, share);
          if (table.isWatched) fight->autoFightOptions.reset();
          return fight;
        };
        tallies.push_back(&tally);
      }
    }
  }
  TrialRun::PlayAll(runs, table.jobs);
  for (size_t i = 0; i < runs.size(); ++i) tallies[i]->Add(runs[i].result);
}

void Print(const Floor& floor, const std::vector<float>& shares) {
  const SimulatedFight& fight = floor.meeting->fight;
  std::printf("%-26s %-24s %4d", fight.floorStyle->name.c_str(), fight.name.c_str(), fight.monsterLv);
  for (size_t i = 0; i < shares.size(); ++i) {
    const Tally& tally = floor.tallies[i];
    std::printf("  |%c%9d/%-2d %6.0f s  %+4.0f %%", Judge(shares[i], tally) == Promise::Kept ? ' ' : '!', tally.won,
                tally.fights, tally.seconds / tally.fights, 100 * tally.Left());
  }
  for (const auto* trouble : fight.worldEffects) std::printf("  %s", trouble->name.c_str());
  std::puts("");
}

// Whose parties broke the promise how often, the worst first: it may be a matter of who comes along.
void PrintCulprits(const Floor& floor, const OddsTable& table) {
  struct Culprit {
    std::string hero;
    int broken = 0, fights = 0;
    float Share() const { return static_cast<float>(broken) / fights; }
  };
  for (size_t i = 0; i < table.shares.size(); ++i) {
    const Tally& tally = floor.tallies[i];
    const Promise promise = Judge(table.shares[i], tally);
    if (promise == Promise::Kept) continue;
    std::vector<Culprit> culprits;
    for (int seed = 0; seed < tally.fights; ++seed) {
      const auto fight =
          RealFights::Make(floor.meeting->save, floor.meeting->fight, table.seed + seed, table.shares[i]);
      for (const auto& member : fight->heroes()) {
        auto found = std::ranges::find(culprits, member.hero->name, &Culprit::hero);
        if (found == culprits.end()) found = culprits.insert(found, {member.hero->name});
        found->broken += tally.hasWon[seed] == (promise == Promise::TooEasy);
        ++found->fights;
      }
    }
    std::ranges::stable_sort(culprits, std::greater(), &Culprit::Share);
    std::printf("    %s at %.0f %% with", promise == Promise::TooHard ? "lost" : "won", 100 * table.shares[i]);
    for (const Culprit& culprit : culprits)
      std::printf("  %s %d/%d", culprit.hero.c_str(), culprit.broken, culprit.fights);
    std::puts("");
  }
}

}  // namespace

void PrintOdds(const Habit& habit, const OddsTable& table) {
  const std::vector<Meeting> meetings = MeetFloors(habit, table.floorStyles);
  std::printf("%-26s %-24s %4s", "", "met at", "lv");
  for (const float share : table.shares) std::printf("  | at %3.0f %%: won, time, left", 100 * share);
  std::puts("");
  std::vector<int> kept(table.shares.size());
  for (size_t first = 0; first < meetings.size(); first += kFloorsAtOnce) {
    std::vector<Floor> floors;
    for (size_t i = first; i < std::min(first + kFloorsAtOnce, meetings.size()); ++i)
      floors.push_back({&meetings[i], std::vector<Tally>(table.shares.size())});
    for (const int fights : {kFewFights, kFights}) FightOn(floors, table, fights);
    for (const Floor& floor : floors) {
      Print(floor, table.shares);
      PrintCulprits(floor, table);
      for (size_t i = 0; i < table.shares.size(); ++i)
        kept[i] += Judge(table.shares[i], floor.tallies[i]) == Promise::Kept;
    }
    std::fflush(stdout);
  }
  for (size_t i = 0; i < table.shares.size(); ++i)
    std::printf("at %3.0f %%: %d of %zu as promised\n", 100 * table.shares[i], kept[i], meetings.size());
}
