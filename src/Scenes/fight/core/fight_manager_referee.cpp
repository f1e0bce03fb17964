#include "Scenes/fight/core/fight_manager_referee.h"

#include <algorithm>

#include "Data/Stages/FloorStyle.h"
#include "Engine/Describe/Describe.h"
#include "Scenes/fight/actors/Characters.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/stages/FloorStages.h"
#include "Scenes/fight/tutorial/fight_tutorial.h"

namespace {

constexpr float kSecondsBetweenSpawns = 0.2f;

const data_floorstyle_element* JudgedFloor() { return fight_manager::ins->fightData->floorStyle; }
FloorType JudgedFloorType() { return JudgedFloor() ? JudgedFloor()->floorType : FloorType::Normal; }

bool AllHeroesDead() { return fight_manager::ins->actors->GetMainHeroesAliveCount() == 0; }
bool NoDefenceObject() { return fight_manager::ins->actors->GetHeroesAliveCount(HeroLayer::DefenceObject) == 0; }
// Without those who stay lying where they fell.
int GetStageMonstersCount() {
  const Actors monsters = fight_manager::ins->actors->GetMonstersOfLayer(MonsterLayer::Stage);
  return static_cast<int>(std::ranges::count_if(monsters, [](fight_actor_animate* actor) {
    const auto* monster = actor->AsMonster();
    return !monster || !monster->isDead || !monster->remainCorpse;
  }));
}

// One that is awake comes first: a second boss may still be sleeping on the floor.
fight_actor* GetBoss() {
  fight_manager_actor& actors = *fight_manager::ins->actors;
  fight_actor* awake = actors.FindBoss(MonsterLayer::All_Except_Sleep);
  return awake ? awake : actors.Get_firstBoss();
}

bool IsStageTimeUp() {
  const auto* stage = dynamic_cast<const fight_stage_timed*>(fight_manager::ins->stage.Get());
  return stage && stage->isTimeout;
}

bool IsMineDefended() {
  const auto* stage = dynamic_cast<const fight_stage_mining*>(fight_manager::ins->stage.Get());
  return stage && stage->isDefenceDone;
}

// None when the first boss is not the daily one.
std::optional<bool> IsDailyMaxDamageReached(const fight_actor* boss) {
  const auto* judged = dynamic_cast<const fight_actor_animate_character_monster_boss*>(boss);
  return judged ? judged->IsMaxDamageReached() : std::nullopt;
}

// An empty routine when there is no lesson, or no step of it left. An auto battle just fights the pattern.
Routine NextTutorialStep() {
  const fight_manager& fight = *fight_manager::ins;
  if (fight.fightData->autoFightOptions) return fight_tutorial::WaitOutTheStage();
  const auto step = fight.tutorial ? fight.tutorial->ObtainTutorialCoroutine() : nullptr;
  return step ? step() : Routine();
}

}  // namespace

DESCRIBE(fight_manager_referee, Component);

void fight_manager_referee::Initialize() {
  StopAllRoutines();
  waveSpawnFinished = dailyBossDied = patternClearedManual = bossRunaway = isCancelled = false;
  InitWaveCountInfos();
}

void fight_manager_referee::InitWaveCountInfos() {
  using enum FloorType;
  currentWaveCount = 0;
  totalWaves = 1;
  const FloorType type = JudgedFloorType();
  const bool countsPatterns = type == Normal || type == Mining || type == MazeDefence || type == ShipDefence;
  if (!JudgedFloor() || JudgedFloor()->isBoss || !countsPatterns) return;

  totalWaves = 0;
  for (const data_wave_element& wave : JudgedFloor()->waves) totalWaves += static_cast<int>(wave.patterns.size());
}

void fight_manager_referee::StartWave() {
  fight_manager::ins->fightData->useDebugMonster() ? StartWaveOnDebug() : StartNormalWave();
}

void fight_manager_referee::StartWaveOnDebug() {
  for (const auto& entry : *fight_manager::ins->fightData->debug_monsters) {
    const data_character_element_monster* monster = entry.monster();
    for (int i = 0; monster && i < entry.count; ++i) fight_manager::ins->actors->ManualSpawnMonster(monster);
  }
}

void fight_manager_referee::StartNormalWave() {
  waveRoutine.Stop();
  waveRoutine = StartRoutine(WaveCoroutine());
}

Routine fight_manager_referee::WaveCoroutine() {
  waveSpawnFinished = false;
  if (const data_floorstyle_element* floor = JudgedFloor()) {
    for (const data_wave_element& wave : floor->waves) {
      for (const data_fightpattern_element& pattern : wave.patterns) {
        ++currentWaveCount;
        co_await PatternSpawnCoroutine(&pattern);
        co_await CheckPatternClearedCoroutine(&pattern);
      }
    }
  }
  waveSpawnFinished = true;
}

Routine fight_manager_referee::PatternSpawnCoroutine(const data_fightpattern_element* pattern) {
  for (const data_fightspawninfo_element& spawnInfo : pattern->spawn_infos) {
    fight_manager::ins->actors->SpawnMonster(nullptr, spawnInfo);
    co_await WaitForSeconds_Fight(kSecondsBetweenSpawns);
  }
}

Routine fight_manager_referee::CheckPatternClearedCoroutine(const data_fightpattern_element* pattern) {
  switch (pattern->clear_condition) {
    case ClearCondition::Enemy_Left:
      while (GetStageMonstersCount() > pattern->enemy_left) co_await NextFrame();
      break;
    case ClearCondition::Timeout: co_await WaitForTimeout(pattern); break;
    case ClearCondition::Boss_Killed:
      for (const Use<fight_actor> boss = GetBoss(); fight_actor::IsAlive(boss);) co_await NextFrame();
      break;
    case ClearCondition::TutorialSuccess: co_await NextTutorialStep(); break;
    case ClearCondition::DailyDungeon:
      for (const Use<fight_actor> boss = GetBoss(); !fight_manager::ins->isFightDone(); co_await NextFrame()) {
        const std::optional<bool> isBeaten = IsDailyMaxDamageReached(boss);
        dailyBossDied = isBeaten.value_or(false);
        if (!isBeaten || dailyBossDied) break;
      }
      break;
    case ClearCondition::Manual:
      while (!patternClearedManual) co_await NextFrame();
      break;
  }
}

Routine fight_manager_referee::WaitForTimeout(const data_fightpattern_element* pattern) {
  for (float elapsed = 0; elapsed <= pattern->time_to_elapse;) {
    elapsed += fight_manager::ins->fight_deltaTime();
    co_await NextFrame();
    if (!pattern->wait_timeout && GetStageMonstersCount() == 0) break;
  }
}

void fight_manager_referee::WatchResult(float deltaTime) {
  if (!fight_manager::ins->IsPlaying()) return;
  switch (JudgedFloorType()) {
    case FloorType::Normal: return Judge(AllHeroesDead(), waveSpawnFinished);
    case FloorType::Daily: return WatchResultForDaily();
    case FloorType::Mining: return Judge(AllHeroesDead() || NoDefenceObject(), IsMineDefended());
    case FloorType::Weapon:
    case FloorType::DailyBossS1: return Judge(AllHeroesDead() || IsStageTimeUp(), waveSpawnFinished);
    case FloorType::MazeDefence:
    case FloorType::S3DefenceBoss:
    case FloorType::ShipDefence: return Judge(AllHeroesDead() || NoDefenceObject(), waveSpawnFinished);
    case FloorType::S4005: return Judge(bossRunaway || AllHeroesDead(), waveSpawnFinished);
  }
}

// It is never lost: a party that falls is paid for the damage that it has done.
void fight_manager_referee::WatchResultForDaily() {
  if (AllHeroesDead()) return FightSuccessed(false);
  if (dailyBossDied) FightSuccessed(true);
}

void fight_manager_referee::WatchResult_Debug(float deltaTime) {
  if (fight_manager::ins->IsPlaying()) Judge(AllHeroesDead(), GetStageMonstersCount() == 0);
}

void fight_manager_referee::Judge(bool isLost, bool isWon) {
  if (isLost) return FightFailed();
  if (isWon) FightSuccessed(true);
}

void fight_manager_referee::OnFightCancelled() {
  isCancelled = true;
  FightFailed();
}

void fight_manager_referee::FightFailed() {
  fight_manager::ins->OnRefereeJudgedPlayerLose();
  StopAllRoutines();
}

void fight_manager_referee::FightSuccessed(bool killAllMonsters) {
  fight_manager::ins->OnRefereeJudgedPlayerWin(killAllMonsters);
  StopAllRoutines();
}
