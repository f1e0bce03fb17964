#pragma once

#include <memory>
#include <string>
#include <vector>

#include "RealFights.h"
#include "User/UserData.h"

struct Habit {
  struct Visit {
    int hour, minutes;
  };

  std::string name;
  std::vector<Visit> visits;
  int adverts;           // a day
  float enough;          // the strength, against a floor's monsters, with which this player wins it
  int olderIngredients;  // how many before the newest automatic cooking may use
};

// Someone who plays with the real rules and tables, as the screens would let them. They begin every fight that their
// heroes look strong enough for, and win it: always, or, given real fights, when they win there. Throws
// std::runtime_error as soon as a holding is negative, over its cap or no number.
class SimulatedPlayer {
 public:
  // The main road is the kitchen, stages, heroes, draws, the mine and the bosses up to the weapons: what the numbers
  // were first balanced for. Everything adds advert levels, fishing, side quests, the maze, seasons and weekly bosses.
  enum class Plays { MainRoad, Everything };

  SimulatedPlayer(Habit habit, Plays plays, DateTime firstDay, int64_t luck);
  ~SimulatedPlayer();

  void WinFirstFloor();
  void LiveOneDay();

  std::string NextFight() { return FindNextFight().name; }
  float Strength() const;
  UserData& user() const { return *data; }

  RealFights* realFights = nullptr;  // none: the shown strength decides
  int seasonOneDay = 0;              // on which its last fight was won
  double longestWall = 0;            // days between two wins
  double goldFromSales = 0;
  int weeklyBossesWon = 0;

 private:
  struct Fight {
    enum class Kind { Floor, Finale, Weapon, DailyBoss, None };

    Kind kind;
    std::string name;
    RealFights::Fight fight{};
    bool isBoss = true;
    const data_stage_element* stage = nullptr;
    int floor = 0;
  };

  void SaveAndLoad();
  void Pass(double seconds);
  void Check() const;
  void Visit(int minutes);
  double SecondsUntilNextUpgrade();
  bool IsOpen(std::string_view content) const;

  // SimulatedFights.cpp
  Fight FindNextFight();
  bool IsStrongEnough(int monsterLv) const;
  // Which of these first fights they win now.
  std::vector<bool> Try(const std::vector<RealFights::Fight>& fights);
  void NoteProgress();
  void Win(const Fight& fight);
  void LookAtNews();
  void PlayDailyStage();
  void Mine();
  void PlayLaterSeasons();
  void PlayMaze();
  void PlayWeeklyBosses();

  // SimulatedChores.cpp
  void CollectRewards();
  void CollectSideRewards();
  void Cook(int mostRuns);
  void SkipTime();
  void Melt();
  void BuyGoldLevels();
  void BuyRanks();
  void BuyMiningLevels();
  void BuySkins();

  const Habit habit;
  const Plays plays;
  const DateTime firstDay;
  DateTime now, lastWin;
  int day = 0, choresDay = -1, weeklyBossesWeek = -1;
  std::unique_ptr<UserData> data;
};
