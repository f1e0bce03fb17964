/*
 * Runs a list of test cases through the real fight scene inside one coroutine, PlayAll. BeginTest
 * starts it, and StopTest or the end of the list clears its handle, which the other methods read
 * to tell whether a test is in progress. While it runs, Frame holds the time scale up. During each
 * fight, casts of skills under the global cooldown are gathered into a history that is emptied
 * before the next case.
 */
#include "DevTools/FightTests/fighttester.h"

#include "App/Main.h"
#include "Data/Stages/FloorStyle.h"
#include "DevTools/FightTests/Testcase.h"
#include "Engine/Assets/Template.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Tree/World.h"
#include "Engine/Ui/Text.h"
#include "Scenes/fight/actors/Characters.h"
#include "Scenes/fight/actors/Companions.h"
#include "Scenes/fight/core/CompanionManagers.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/skills/fight_skill.h"

DESCRIBE(fighttester, Component, timeScale, label);

fighttester& fighttester::Create() {
  return *Template::Load("prefabs/dev/fighttester")->Instantiate(engine::World::Root()).Get<fighttester>();
}

void fighttester::BeginTest(Testcases cases) {
  testCoroutine.Stop();
  OnTestFinished = OnTestStopped = nullptr;
  OnTestCaseFinished = nullptr;
  testcases = std::move(cases);
  testCoroutine = StartRoutine(PlayAll());
}

void fighttester::StopTest() {
  if (!testCoroutine.IsRunning()) return;
  // The handle is emptied before the routine is stopped, so the callback below already finds no
  // test in progress.
  std::exchange(testCoroutine, {}).Stop();
  Time::SetScale(1);
  ShowProgress(false);
  if (OnTestStopped) OnTestStopped(*this);
}

void fighttester::Frame() {
  // Set anew each frame, so a scale set elsewhere does not last, and a change of timeScale takes
  // effect during a run.
  if (testCoroutine.IsRunning()) Time::SetScale(timeScale);
}

Routine fighttester::PlayAll() {
  const auto hasArrived = [] { return !Main::ins()->isSceneChanging(); };
  for (currentTestcaseIndex = 0; currentTestcaseIndex < std::ssize(testcases); ++currentTestcaseIndex) {
    globalSkillCastHistory.clear();
    ShowProgress(true);
    const std::shared_ptr<Testcase> testcase = testcases[currentTestcaseIndex];
    const std::shared_ptr<FightData> fight = testcase->GetFightData();
    // The case is passed over without a call to OnTestCaseFinished.
    if (!fight) continue;

    if (Main::ins()->Get_CurrentScene() != "fight") Main::ins()->ChangeScene("fight", fight);
    // The skills watched below belong to the new scene, so its fight manager has to exist first.
    co_await Until([&] { return hasArrived() && fight_manager::ins; });
    WatchCasts();
    co_await NextFrame();
    co_await Until([] { return fight_manager::ins && fight_manager::ins->isFightDone(); });

    // Called before the scene changes, while the finished fight can still be read. The callback
    // gets the very object that was handed to BeginTest.
    if (OnTestCaseFinished) OnTestCaseFinished(*this, *testcase);
    // The callback may have called StopTest, and then the routine must not go on to change scenes.
    if (!testCoroutine.IsRunning()) co_return;
    Main::ins()->ChangeScene(fight->returnSceneInfo.sceneName, fight->returnSceneInfo.initData);
    co_await Until(hasArrived);
  }

  Time::SetScale(1);
  ShowProgress(false);
  // Cleared before the callback, so that GetTestProgressText no longer reports a run.
  testCoroutine = {};
  if (OnTestFinished) OnTestFinished(*this);
}

void fighttester::WatchCasts() {
  fight_manager& fight = *fight_manager::ins;
  if (fight.fightData->floorStyle && fight.fightData->floorStyle->isBoss) {
    // At ten times the speed the intro may be over before the fade is.
    fight.IsPlaying() ? WatchBoss() : fight.onFightBegin.Add(this, &fighttester::WatchBoss);
  }
  for (const fight_actor_inanimate_worldeffect* effect : fight.worldeffect->worldEffects) {
    if (effect && effect->skill) effect->skill->A_OnSkillBegin.AddOnce(this, &fighttester::TrackGlobalSkillCastHistory);
  }
}

void fighttester::WatchBoss() {
  // Only the first boss is watched; others leave no trace in the history.
  const fight_actor* boss = fight_manager::ins->actors->Get_firstBoss();
  if (boss && boss->skill) boss->skill->A_OnSkillBegin.AddOnce(this, &fighttester::TrackGlobalSkillCastHistory);
}

void fighttester::TrackGlobalSkillCastHistory(fight_skill* skill) {
  // Skills that do not check the global cooldown are left out of the history.
  if (!skill->skill_data->checkGlobalCooltime) return;
  globalSkillCastHistory.push_back({skill->skillName(), fight_manager::ins->time->fightTimeSinceFightStart});
}

void fighttester::ShowProgress(bool isRunning) {
  label->GetNode().SetActive(isRunning);
  label->SetText(
      Concat("!!!FIGHTTEST\n RUNNING!!!\n", currentTestcaseIndex + 1, " of ", testcases.size(), " testcases..."));
}

std::string fighttester::GetTestProgressText() const {
  if (!testCoroutine.IsRunning() || testcases.empty()) return "No Test in progress!";
  // The index counts from 0 and the text from 1: index 2 of five cases reads "3 of 5
  // testcases...".
  return Concat(currentTestcaseIndex + 1, " of ", testcases.size(), " testcases...");
}

std::string fighttester::GetGlobalSkillCastHistoryText() const {
  std::string text;
  for (const SkillCasttimePair& cast : globalSkillCastHistory) text += Concat("[", cast.skillName, "]");
  return text;
}

// Goes through the history in the same order as the names, so the third bracket here belongs to
// the third name there.
std::string fighttester::GetGlobalSkillCastHistoryTimestampText() const {
  std::string text;
  for (const SkillCasttimePair& cast : globalSkillCastHistory) text += Concat("[", cast.castTime, "]");
  return text;
}
