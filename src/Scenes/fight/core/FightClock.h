#pragma once

#include "Utilities/FrameSteps.h"
#include "Utilities/Vocabulary.h"

// The one step by which everything in a fight advances, so that a pause stops it all and slow motion slows it all.
// The manager measures each frame; the clock eases its scale before that.
class fight_manager_time : public Component {
 public:
  static constexpr int kFrameOrder = FrameStep::kFightClock;
  static void Describe(Class<fight_manager_time>& c);

  float fight_deltaTime() const { return _fight_deltaTime * fight_timeScale; }
  void Set_fight_deltaTime(float unscaled) { _fight_deltaTime = unscaled; }
  float fight_unscaledDeltaTime() const { return _fight_deltaTime; }
  // For what freezes in a pause but ignores slow motion.
  float fight_unscaledDeltaTime_OnPlay() const;

  void Initialize();
  void UpdateTime();
  // At once.
  void SetTimescale(float timeScale) { fight_timeScale = lerpTimescaleTo = timeScale; }
  void LerpTimescale(float timeScale) { lerpTimescaleTo = timeScale; }

  void Frame() override;
  void Disabled() override;

  float fight_timeScale = 1;  // 0 while paused
  float lerpTimescaleTo = 1;
  float time = 0;  // unscaled, without the pauses
  float fightTimeSinceFightStart = 0;

 private:
  float _fight_deltaTime = 0;
};

// `co_await WaitForSeconds_Fight(2)`: stands still in a pause and stretches in slow motion. At least one frame.
class WaitForSeconds_Fight final : public engine::Wait {
 public:
  explicit WaitForSeconds_Fight(float waitSeconds);
  bool IsOver() override;
  bool await_ready() const;

 private:
  float waitUntil = 0;
};

// Ignores slow motion.
class WaitForSeconds_Unscaled_Fight final : public engine::Wait {
 public:
  WaitForSeconds_Unscaled_Fight(float secondsToWait, bool countOnPaused);
  bool IsOver() override;
  bool await_ready() const;

 private:
  float secondsToWait, elapsedTime = 0;
  bool countOnPaused;
};
