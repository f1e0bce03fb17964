#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "Utilities/Vocabulary.h"

namespace engine {
class Text;
}
class Testcase;
class fight_skill;

// Plays test cases one after another, unattended and fast, and goes home between them. It stands beside the
// application's root, so it outlives the scenes; a red label shows that it is at work.
class fighttester : public Component {
 public:
  using Testcases = std::vector<std::shared_ptr<Testcase>>;
  struct SkillCasttimePair {
    std::string skillName;
    float castTime;
  };

  static void Describe(Class<fighttester>& c);
  static fighttester& Create();

  // It forgets the three callbacks, so set them afterwards. A case whose fight cannot be built is passed over.
  void BeginTest(Testcases cases);
  // The fight that is running goes on, at the usual speed.
  void StopTest();

  std::string GetTestProgressText() const;
  // The casts of boss and world effects that wait in the shared queue: "[name][name]", and their times likewise.
  std::string GetGlobalSkillCastHistoryText() const;
  std::string GetGlobalSkillCastHistoryTimestampText() const;
  void TrackGlobalSkillCastHistory(fight_skill* skill);

  void Frame() override;

  float timeScale = 10;  // longer steps make another fight: for the player's own, leave it at 1 and step more frames
  std::function<void(fighttester&)> OnTestFinished, OnTestStopped;
  std::function<void(fighttester&, Testcase&)> OnTestCaseFinished;
  std::vector<SkillCasttimePair> globalSkillCastHistory;

 private:
  Routine PlayAll();
  void WatchCasts();
  void WatchBoss();
  void ShowProgress(bool isRunning);

  Ref<engine::Text> label;
  Testcases testcases;
  RoutineHandle testCoroutine;
  int currentTestcaseIndex = 0;
};
