#pragma once

#include "Utilities/Vocabulary.h"

struct data_fightpattern_element;

// Sends in the floor's waves, pattern by pattern, and alone decides who has won: by the floor's type, failure first.
// Stages and their objects only keep values or report to it.
class fight_manager_referee : public Component {
 public:
  static void Describe(Class<fight_manager_referee>& c);

  void Initialize();
  void StartWave();
  void StopWaveSpawnCoroutines() { StopAllRoutines(); }
  void WatchResult(float deltaTime);
  void WatchResult_Debug(float deltaTime);

  // It stays set, so a floor has at most one manual pattern.
  void NotifyPatternClearedManual() { patternClearedManual = true; }
  // A boss that is hunted has escaped.
  void NotifyBossRanAway() { bossRunaway = true; }
  void NotifyFightFailed() { FightFailed(); }
  void OnFightCancelled();
  void Godmode_SuccessFight(bool killAllMonsters) {}
  void Godmode_FailFight() {}

  int totalWaves = 1;        // the steps of the wave bar
  int currentWaveCount = 0;  // patterns begun
  bool isCancelled = false;  // lost because the player left

 private:
  void InitWaveCountInfos();
  void StartWaveOnDebug();
  void StartNormalWave();
  Routine WaveCoroutine();
  Routine PatternSpawnCoroutine(const data_fightpattern_element* pattern);
  Routine CheckPatternClearedCoroutine(const data_fightpattern_element* pattern);
  Routine WaitForTimeout(const data_fightpattern_element* pattern);

  void WatchResultForDaily();
  void Judge(bool isLost, bool isWon);
  void FightFailed();
  void FightSuccessed(bool killAllMonsters);

  bool waveSpawnFinished = false, dailyBossDied = false, patternClearedManual = false, bossRunaway = false;
  RoutineHandle waveRoutine;
};
