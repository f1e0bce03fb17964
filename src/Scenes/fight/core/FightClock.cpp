#include "Scenes/fight/core/FightClock.h"

#include <cmath>

#include "App/Main.h"
#include "App/Main_sound.h"
#include "Engine/Describe/Describe.h"
#include "Scenes/fight/core/fight_manager.h"

namespace {

constexpr float kTimescaleEasing = 10;  // of the way that is left, a second

bool IsFightPaused() { return fight_manager::ins && fight_manager::ins->IsPaused(); }

bool CanWaitForFightTime() {
  if (!fight_manager::ins) LogError("This yield can be only used in fight scene!");
  return fight_manager::ins != nullptr;
}

}  // namespace

DESCRIBE(fight_manager_time, Component);

float fight_manager_time::fight_unscaledDeltaTime_OnPlay() const { return IsFightPaused() ? 0 : _fight_deltaTime; }

void fight_manager_time::Initialize() {
  time = fightTimeSinceFightStart = 0;
  lerpTimescaleTo = fight_timeScale;
}

void fight_manager_time::UpdateTime() {
  const float before = time;
  time = before + Time::Delta();
  _fight_deltaTime = time - before;
  fightTimeSinceFightStart += fight_deltaTime();
}

void fight_manager_time::Frame() {
  if (IsFightPaused()) return;
  if (fight_timeScale != lerpTimescaleTo) {
    fight_timeScale = engine::Lerp(fight_timeScale, lerpTimescaleTo, Time::Delta() * kTimescaleEasing);
    // Easing alone never arrives, and a step of next to nothing overflows whatever is divided by it.
    if (std::abs(fight_timeScale - lerpTimescaleTo) < 1e-6f) fight_timeScale = lerpTimescaleTo;
  }
  if (Main::ins()) Main::ins()->Sound->Set_deltaTime(fight_timeScale);
}

// The last frames under the fade may still have been slow ones.
void fight_manager_time::Disabled() {
  if (Main::ins() && Main::ins()->Sound) Main::ins()->Sound->Set_deltaTime(1);
}

WaitForSeconds_Fight::WaitForSeconds_Fight(float waitSeconds) {
  if (CanWaitForFightTime()) waitUntil = fight_manager::ins->time->fightTimeSinceFightStart + waitSeconds;
}

bool WaitForSeconds_Fight::await_ready() const { return !fight_manager::ins; }

bool WaitForSeconds_Fight::IsOver() {
  return !(fight_manager::ins && fight_manager::ins->time->fightTimeSinceFightStart < waitUntil);
}

WaitForSeconds_Unscaled_Fight::WaitForSeconds_Unscaled_Fight(float secondsToWait, bool countOnPaused)
    : secondsToWait(secondsToWait), countOnPaused(countOnPaused) {
  CanWaitForFightTime();
}

bool WaitForSeconds_Unscaled_Fight::await_ready() const { return !fight_manager::ins; }

bool WaitForSeconds_Unscaled_Fight::IsOver() {
  if (!fight_manager::ins) return true;
  const fight_manager_time& clock = *fight_manager::ins->time;
  elapsedTime += countOnPaused ? clock.fight_unscaledDeltaTime() : clock.fight_unscaledDeltaTime_OnPlay();
  return elapsedTime > secondsToWait;
}
