#pragma once

#include <string>

// Counts up to a target by the steps that its owner gives it. It reads no clock, so pausing or slowing a fight needs
// nothing from it. A target of 0 or less is finished at once; after Restart, only at the next Count.
class KervoTimer {
 public:
  enum class state { Stopped, Paused, Running };

  KervoTimer() : KervoTimer(0) {}
  explicit KervoTimer(float time_to_count) { Initialize(time_to_count); }

  void Initialize(float time_to_count) {
    target = time_to_count;
    Restart();
    finished = target <= 0;
  }

  void Count(float deltaTime) {
    if (current != state::Running) return;
    counted += deltaTime;
    if (counted >= target) finished = true;
  }

  void AddTime(float amount) {
    if (!finished) target += amount;
  }

  // With `refresh`, a running timer that is already past the new target finishes now.
  void SetTimeToCount(float time_to_count, bool refresh);

  void Stop() { Reset(state::Stopped); }
  void Restart() { Reset(state::Running); }
  void Pause() { current = state::Paused; }
  void Resume() { current = state::Running; }

  bool Finished() const { return finished; }
  state timer_state() const { return current; }
  float time_to_count() const { return target; }
  float count() const { return counted < 0 ? 0 : counted > target ? target : counted; }
  float countUnclamped() const { return counted; }
  float count_left() const { return target - count(); }
  float count_left_percentage() const { return target <= 0 ? 0 : count_left() / target; }
  float count_percentage() const { return 1 - count_left_percentage(); }

  std::string ToString() const;

 private:
  void Reset(state next) {
    finished = false;
    counted = 0;
    current = next;
  }

  float counted;
  float target;
  state current;
  bool finished;
};

// A timer whose count stops at the target.
class ObscuredKervoTimer : private KervoTimer {
 public:
  using KervoTimer::state;

  ObscuredKervoTimer() : ObscuredKervoTimer(0) {}
  explicit ObscuredKervoTimer(float time_to_count) { Initialize(time_to_count); }

  void Initialize(float time_to_count) {
    KervoTimer::Initialize(time_to_count);
    Count(0);
  }

  void Count(float deltaTime) {
    KervoTimer::Count(deltaTime);
    SetTimeToCount(time_to_count(), true);
  }

  using KervoTimer::AddTime, KervoTimer::Stop, KervoTimer::Restart, KervoTimer::Pause, KervoTimer::Resume;
  using KervoTimer::Finished, KervoTimer::timer_state, KervoTimer::time_to_count;
  float count() const { return countUnclamped(); }
  float count_left() const { return time_to_count() - count(); }

  std::string ToString() const;
};
