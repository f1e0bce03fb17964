#include <cstdio>
#include <cstdlib>
#include <set>
#include <stdexcept>

#include "Data/Stages/FloorStyle.h"
#include "Data/Tables.h"
#include "Engine/Platform/Device.h"
#include "Engine/Platform/Files.h"
#include "Odds.h"
#include "Scenes/Seams.h"
#include "SimulatedPlayer.h"
#include "StrengthTrials.h"
#include "User/AllParts.h"
#include "Utilities/Text/BigNumToString.h"
#include "Utilities/Text/Strings.h"

// simulated_player [DAYS]                 the milestones of four players, on the main road and playing everything
// simulated_player --fight [NAME [DAYS]]
//                                         one player (adverts, relaxed, keen or never) fights for real, from the first
//                                         floor, or after so many days on paper, to the last boss
// simulated_player --heirlooms [JOBS]     what heirlooms add in real fights, beside what they add to the shown power
// simulated_player --odds [JOBS] [watched] [seed=N] [STYLE...] [PERCENT%...]
//                                         how often the shown strength keeps its promise, on each kind of floor;
//                                         watched: by a player who never touches the screen
// simulated_player --saves FOLDER [DAY...]
//                                         the saves that tests and plays start from, or those of a relaxed player on
//                                         the mornings of these days

namespace {

using Plays = SimulatedPlayer::Plays;

// Nothing is shown for an advert, so thirty of them take half a minute: this is what most players will do.
const Habit kWithAdverts{"relaxed, with adverts", {{8, 6}, {13, 6}, {21, 8}}, 30, 1.0f, false};
// The Pot should be a choice: other things sooner, the last boss later.
const Habit kForThePot = [] {
  Habit habit = kWithAdverts;
  habit.name += ", a tenth of the stamina for the Pot";
  habit.forThePot = 0.1f;
  return habit;
}();
const Habit kRelaxed{"relaxed", {{8, 6}, {13, 6}, {21, 8}}, 3, 1.0f, false};
const Habit kKeen{"keen", {{7, 12}, {10, 12}, {13, 12}, {16, 10}, {19, 15}, {22, 12}}, 30, 0.9f, true};
const Habit kNeverPays{"never pays", {{8, 8}, {13, 8}, {18, 8}, {22, 10}}, 0, 1.0f, true};

constexpr int kMarks[] = {1, 2, 3, 5, 7, 10, 14, 21, 30, 45, 60, 90, 120, 180, 270, 365};

// The moment at which a scripted play begins unless it says otherwise.
const DateTime kPlaysBegin(2026, 1, 5, 8);

std::string SoundSave(const UserData& user) {
  std::string text = user.ToJson();
  const auto loaded = UserData::FromJson(text);
  if (!loaded.data) throw std::runtime_error(loaded.detail);
  if (loaded.data->ToJson() != text) throw std::runtime_error("a loaded save is written differently");
  return text;
}

int PercentOfSkins(UserData& user) {
  int owned = 0, all = 0;
  for (const auto* skin : user.skin->All()) {
    owned += skin->lv;
    if (skin->playable()) all += skin->playable()->maxLv;
  }
  return 100 * owned / all;
}

struct Milestone {
  const char* name;
  bool (*isReached)(const SimulatedPlayer&);
};

template <class Season>
bool HasWon(Season& season, const char* lastStage) {
  return season.Get_element(lastStage)->Get_isCleared();
}

constexpr Milestone kMilestones[] = {
    {"season 1 ends",
     [](const SimulatedPlayer& player) { return player.user().oneTimeStage->Get_element("s1")->cleared; }},
    {"a first heroic weapon", [](const SimulatedPlayer& player) { return player.user().weapon->Get_WeaponLv() > 0; }},
    {"a first weekly boss", [](const SimulatedPlayer& player) { return player.weeklyBossesWon > 0; }},
    {"season 2 ends: every floor of the maze",
     [](const SimulatedPlayer& player) {
       return std::ranges::all_of(data::mazeDungeon().list(), [&](const auto* floor) {
         return player.user().mazeStage->Get_Cleared_Percentage(floor->name) >= 1;
       });
     }},
    {"season 3 ends", [](const SimulatedPlayer& player) { return HasWon(*player.user().s3, "stage_008"); }},
    {"season 4 ends", [](const SimulatedPlayer& player) { return HasWon(*player.user().s4, "stage_006"); }},
    {"the epilogue's last scene",
     [](const SimulatedPlayer& player) { return HasWon(*player.user().epilogueMain, "stage_005"); }},
    {"every weapon",
     [](const SimulatedPlayer& player) {
       return player.user().weapon->Get_WeaponLv() >= std::ssize(data::weaponStage().floorInfoDic);
     }},
    {"season 3 at its hardest", [](const SimulatedPlayer& player) { return player.user().s3->Get_AllStageCleared(); }},
    {"season 4 at its hardest",
     [](const SimulatedPlayer& player) { return player.user().s4->Get_IsAllStageDifficultyCleared(); }},
    {"the epilogue at its hardest",
     [](const SimulatedPlayer& player) { return player.user().epilogueMain->Get_IsAllStageDifficultyCleared(); }},
    {"every outfit at its highest", [](const SimulatedPlayer& player) { return !player.WantsMore("skin_hero"); }},
    {"the whole town at its highest", [](const SimulatedPlayer& player) { return !player.WantsMore("skin_town"); }},
    {"every seasoning at its highest",
     [](const SimulatedPlayer& player) {
       return std::ranges::all_of(player.user().miningLv->All(),
                                  [](const auto* line) { return line->lv >= line->myData->Get_MaxLv(); });
     }},
    {"the last boss", [](const SimulatedPlayer& player) {
       return player.user().dailyBossS1->Get_CurrentStageLv() > data_dailyBossS1::Get_maxStageLevel();
     }}};

std::string NextFight(const SimulatedPlayer& player) {
  const auto next = player.FindNextFight();
  return next ? next->name : "all beaten";
}

// Those that were reached that day.
void PrintReached(std::vector<Milestone>& ahead, const SimulatedPlayer& player, int day) {
  std::erase_if(ahead, [&](const Milestone& milestone) {
    if (!milestone.isReached(player)) return false;
    std::printf("day %3d  %s\n", day, milestone.name);
    return true;
  });
}

// The longest time that the story stood still.
class ScenePauses {
 public:
  void Look(const SimulatedPlayer& player, int day) {
    const size_t now = player.user().story->viewedList.size();
    if (std::exchange(seen, now) == now) return;
    if (day - lastDay > longest) {
      longest = day - lastDay;
      until = day;
    }
    lastDay = day;
  }
  void Print() const {
    std::printf("%zu scenes, the last on day %d, the longest pause %d days until day %d\n", seen, lastDay, longest,
                until);
  }

 private:
  size_t seen = 0;
  int lastDay = 1, longest = 0, until = 0;
};

// Features, as they open.
class Doors {
 public:
  void Look(const SimulatedPlayer& player, int day) {
    for (const auto* row : data::unlockInfo().list()) {
      const bool isFeature = !row->name.starts_with("food.") && !row->name.starts_with("currency.");
      if (!isFeature || !player.user().unlockInfo->Get_IsUnlocked(row->name) || !open.insert(row->name).second)
        continue;
      if (day > 1) std::printf("day %3d  opens: %s\n", day, row->name.c_str());
    }
  }

 private:
  std::set<std::string> open;
};

// Currencies that nothing asks for any more.
class IdlePurses {
 public:
  void Look(const SimulatedPlayer& player, int day) {
    for (const auto* held : player.user().currency->Held()) {
      Purse& purse = purses[held->myData->name];
      purse.held = held->number;
      const auto used =
          player.user().task->Get_element(UserData::Task::Type::currency_used, held->myData->name)->progress;
      if (std::exchange(purse.used, used) != used) purse.lastUse = day;
    }
  }
  void Print(int today) const {
    constexpr int kIdleDays = 14;
    for (const auto& [name, purse] : purses) {
      if (purse.held > 0 && today - purse.lastUse > kIdleDays)
        std::printf("%d %s, unused since day %d\n", purse.held, name.c_str(), purse.lastUse);
    }
  }

 private:
  struct Purse {
    int held = 0, lastUse = 0;
    int64_t used = 0;
  };
  std::map<std::string, Purse> purses;
};

void PrintWalls(const SimulatedPlayer& player) {
  std::puts("walls:");
  for (const auto& wall : player.walls)
    std::printf("  %4.1f days until day %3d, before %s\n", wall.days, wall.lastDay, wall.fight.c_str());
}

void PrintMilestones(const Habit& habit, Plays plays, int days) {
  std::printf("\n== %s, %s\n day  next fight       level  strength    gold/h  draws  skins  sold out  cooked for\n",
              habit.name.c_str(), plays == Plays::MainRoad ? "main road" : "everything");
  SimulatedPlayer player(habit, plays, kPlaysBegin, 1);
  std::vector<Milestone> ahead(std::begin(kMilestones), std::end(kMilestones));
  ScenePauses scenes;
  IdlePurses purses;
  Doors doors;
  int lastMark = 0;
  for (int day = 1; day <= days; ++day) {
    player.LiveOneDay();
    scenes.Look(player, day);
    purses.Look(player, day);
    doors.Look(player, day);
    PrintReached(ahead, player, day);
    if (std::ranges::find(kMarks, day) == std::end(kMarks)) continue;

    UserData& user = player.user();
    SoundSave(user);
    const double goldAnHour = std::exchange(player.goldFromSales, 0) / 24 / (day - std::exchange(lastMark, day));
    std::printf("%4d  %-16s %5d  %8s  %8s  %5d  %3d %%  %6d %%  %8.1f h\n", day, NextFight(player).c_str(),
                user.goldLv->Get_element("damage")->lv,
                UserData::CombatPower::Get_CombatPower_ToString(player.Strength()).c_str(),
                BigNumToString::ToString_BigNum(goldAnHour).c_str(),
                user.task->Get_element("custom.gacha_total")->progressInt(), PercentOfSkins(user),
                100 * std::exchange(player.returnsToAnEmptyKitchen, 0) / std::max(player.returns, 1),
                std::exchange(player.hoursCooked, 0) / std::max(std::exchange(player.returns, 0), 1));
  }
  scenes.Print();
  purses.Print(days);
  PrintWalls(player);
}

// Where a player would say "again?"
void PrintDefeats(const RealFights& fights) {
  constexpr int kMany = 4;
  for (const auto& [name, times] : fights.defeats) {
    if (times >= kMany) std::printf("lost %d times: %s\n", times, name.c_str());
  }
}

// Answers the number of errors.
int FightThroughTheGame(const Habit& habit, int daysOnPaper) {
  constexpr int kLongestGame = 540, kDaysBetweenSigns = 7;
  RealFights fights;
  SimulatedPlayer player(habit, Plays::Everything, kPlaysBegin, 1);
  std::vector<Milestone> ahead(std::begin(kMilestones), std::end(kMilestones));
  ScenePauses scenes;
  IdlePurses purses;
  Doors doors;
  int day = 0;
  while (player.FindNextFight() && day < kLongestGame) {
    if (++day > daysOnPaper) player.realFights = &fights;
    player.LiveOneDay();
    scenes.Look(player, day);
    purses.Look(player, day);
    doors.Look(player, day);
    PrintReached(ahead, player, day);
    if (day % kDaysBetweenSigns == 0) {
      std::printf("day %3d    next: %s; %d fights, %d lost\n", day, NextFight(player).c_str(), fights.fought,
                  fights.lost);
    }
    std::fflush(stdout);
  }
  for (const Milestone& milestone : ahead) std::printf("ahead    %s\n", milestone.name);
  scenes.Print();
  purses.Print(day);
  PrintWalls(player);
  PrintDefeats(fights);
  std::printf("%d fights, %d lost, %zu errors\n", fights.fought, fights.lost, fights.errors.size());
  return static_cast<int>(fights.errors.size());
}

void Write(const std::string& folder, std::string_view name, const SimulatedPlayer& player) {
  const std::string path = engine::Concat(folder, "/", name, ".json");
  if (!engine::files::Replace(path, SoundSave(player.user()))) throw std::runtime_error("cannot write " + path);
}

// They left the evening before.
void WriteMorning(const std::string& folder, std::string_view name, int daysLived) {
  SimulatedPlayer player(kRelaxed, Plays::Everything, kPlaysBegin.AddDays(-daysLived), 1);
  for (int day = 0; day < daysLived; ++day) player.LiveOneDay();
  Write(folder, name, player);
}

void WriteSavesOfTests(const std::string& folder) {
  {
    SimulatedPlayer player(kRelaxed, Plays::Everything, kPlaysBegin.AddMinutes(-3), 1);
    Write(folder, "fresh", player);
    player.WinFirstFloor();
    Write(folder, "first_floor", player);
  }
  for (const auto& [name, days] : {std::pair{"day3", 3}, {"day30", 30}, {"late", 365}})
    WriteMorning(folder, name, days);
}

OddsTable ReadOddsTable(const std::vector<std::string>& words) {
  OddsTable table;
  for (const std::string& word : words) {
    if (word.ends_with('%')) {
      table.shares.push_back(std::stof(word) / 100);
    } else if (word == "watched") {
      table.isWatched = true;
    } else if (word.starts_with("seed=")) {
      table.seed = std::stoi(word.substr(5));
    } else if (data::floorstyle().Find(word)) {
      table.floorStyles.push_back(word);
    } else if (Extensions_String::IsDigit(word)) {
      table.jobs = std::max(std::stoi(word), 1);
    } else {
      throw std::runtime_error("there is no floor style " + word);
    }
  }
  if (table.shares.empty()) table.shares = {0.7f, 1};
  std::ranges::sort(table.shares);
  return table;
}

}  // namespace

int main(int count, char** arguments) try {
  FillSeams();
  // A temporary home is made here, by the process that outlives all others and so can clear it away.
  engine::files::MakeFolder(engine::Device::Home());
  // A rule that complains has been asked for something that it should have refused itself.
  engine::SetLogSink([](engine::LogLevel level, std::string_view line) {
    if (level == engine::LogLevel::Error) throw std::runtime_error(std::string(line));
  });

  if (count > 2 && arguments[1] == std::string_view("--saves")) {
    if (count == 3) WriteSavesOfTests(arguments[2]);
    for (int i = 3; i < count; ++i)
      WriteMorning(arguments[2], engine::Concat("day", arguments[i]), std::atoi(arguments[i]));
    return 0;
  }
  if (count > 1 && arguments[1] == std::string_view("--heirlooms")) {
    PrintWhatHeirloomsAdd(count > 2 ? std::max(std::atoi(arguments[2]), 1) : 4);
    return 0;
  }
  if (count > 1 && arguments[1] == std::string_view("--odds")) {
    PrintOdds(kRelaxed, ReadOddsTable({arguments + 2, arguments + count}));
    return 0;
  }
  if (count > 1 && arguments[1] == std::string_view("--fight")) {
    const std::string_view name = count > 2 ? arguments[2] : "relaxed";
    const Habit& habit = name == "adverts" ? kWithAdverts
                         : name == "keen"  ? kKeen
                         : name == "never" ? kNeverPays
                                           : kRelaxed;
    return FightThroughTheGame(habit, count > 3 ? std::atoi(arguments[3]) : 0) > 0;
  }
  const int days = count > 1 ? std::atoi(arguments[1]) : 90;
  for (const Plays plays : {Plays::MainRoad, Plays::Everything}) {
    for (const Habit& habit : {kWithAdverts, kRelaxed, kKeen, kNeverPays}) PrintMilestones(habit, plays, days);
  }
  PrintMilestones(kForThePot, Plays::Everything, days);
  return 0;
} catch (const std::exception& error) {
  std::fprintf(stderr, "simulated_player: %s\n", error.what());
  return 1;
}
