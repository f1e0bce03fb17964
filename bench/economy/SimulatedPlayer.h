#pragma once

#include <memory>
#include <optional>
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
  int adverts;              // a day
  float enough;             // the strength, against a floor's monsters, with which this player wins it
  bool choosesIngredients;  // cooks the newest alone, and an older one more whenever the kitchen hasn't sold out
  float forThePot = 0;      // the share of a visit's stamina that gathers ingredients only to melt them
};

// Someone who plays with the real rules and tables, as the screens would let them. They begin every fight that their
// heroes look strong enough for, and win it: always, or, given real fights, when they win there. Throws
// std::runtime_error as soon as a holding is negative, over its cap or no number.
// It is the game's one player, so that a fight's end writes into the same data as in the game.
class SimulatedPlayer {
 public:
  // The main road is the kitchen, stages, heroes, draws, the mine and the bosses up to the weapons: what the numbers
  // were first balanced for. Everything adds advert levels, fishing, side quests, the maze, seasons and weekly bosses.
  enum class Plays { MainRoad, Everything };
  // Days without a first win, which ended before this fight.
  struct Wall {
    double days;
    int lastDay;
    std::string fight;
  };

  SimulatedPlayer(Habit habit, Plays plays, DateTime firstDay, int64_t luck);
  ~SimulatedPlayer();

  void WinFirstFloor();
  void LiveOneDay();

  // None: all are beaten.
  std::optional<SimulatedFight> FindNextFight() const;
  float Strength() const;
  // Thread or timber: there is an outfit, or something for the town, that it can still raise.
  bool WantsMore(std::string_view skinCurrency) const;
  UserData& user() const { return *data; }

  RealFights* realFights = nullptr;  // none: the shown strength decides
  std::vector<Wall> walls;           // those worth telling
  double goldFromSales = 0;
  int returns = 0, returnsToAnEmptyKitchen = 0;
  double hoursCooked = 0;
  int weeklyBossesWon = 0;

 private:
  void SaveAndLoad();
  void Pass(double seconds);
  void Check() const;
  void Visit(int minutes);
  double SecondsUntilNextUpgrade();
  bool IsOpen(std::string_view content) const;

  // SimulatedFights.cpp
  std::optional<SimulatedFight> FindNextFloor() const;
  bool IsStrongEnough(int monsterLv) const;
  bool Win(const SimulatedFight& fight);
  // Begins only what they look strong enough for. A win is progress.
  bool Advance(const SimulatedFight& fight);
  void LookAtNews();
  void PlayDailyStage();
  void Mine();
  void PlayLaterSeasons();
  void PlayMaze();
  void PlayWeekly();

  // SimulatedChores.cpp
  void CollectRewards();
  void CollectSideRewards();
  void Cook(int mostRuns);
  void SkipTime();
  void GatherForThePot();
  void Melt();
  void BuyGoldLevels();
  void SpendEther();
  void SpendShards();
  void BuySkins();

  const Habit habit;
  const Plays plays;
  const DateTime firstDay;
  int olderIngredients;  // how many before the newest automatic cooking may use
  DateTime now, lastAdvance;
  int day = 0, choresDay = -1, lastWeeklyDay = -1, lastWeek = -1;
  float dailyStageShare;  // of the damage that they do on paper
  std::unique_ptr<UserData>& data;
};
