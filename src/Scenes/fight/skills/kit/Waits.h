#pragma once

#include <type_traits>
#include <utility>

#include "Scenes/fight/skills/kit/Field.h"
#include "Utilities/Time/KervoTimer.h"

// What a skill's routine awaits. They count fight time, one step each time that they are asked, and allocate nothing.
// Controls make the first two by saying Delay and Over.

// Tests, then counts: it is over in the frame after the one in which its timer filled up.
class DelayWait final : public engine::Wait {
 public:
  DelayWait(KervoTimer& timer, bool countsThisFrame) : shared(&timer), countsThisFrame(countsThisFrame) {}
  DelayWait(float seconds, bool countsThisFrame) : own(seconds), countsThisFrame(countsThisFrame) {}

  bool await_ready() { return countsThisFrame && IsOver(); }
  bool IsOver() override {
    KervoTimer& timer = shared ? *shared : own;
    if (timer.Finished()) return true;
    timer.Count(Step());
    return false;
  }

 private:
  KervoTimer own;
  KervoTimer* shared = nullptr;
  bool countsThisFrame;
};

// The same, and before each count `body(fraction)`, never with 1. Answers false if the body broke it off.
template <class Body>
class OverWait final : public engine::Wait {
 public:
  OverWait(float seconds, Body body, bool countsThisFrame)
      : timer(seconds), body(std::move(body)), countsThisFrame(countsThisFrame) {}

  bool await_ready() { return countsThisFrame && IsOver(); }
  bool await_resume() const { return timer.Finished(); }
  bool IsOver() override {
    if (timer.Finished()) return true;
    const float fraction = timer.count() / timer.time_to_count();
    if constexpr (std::is_void_v<decltype(body(fraction))>) {
      body(fraction);
    } else if (!body(fraction)) {
      return true;
    }
    timer.Count(Step());
    return false;
  }

 private:
  KervoTimer timer;
  Body body;
  bool countsThisFrame;
};

// For a control that only listens, until something ends it.
class Forever final : public engine::Wait {
 public:
  bool IsOver() override { return false; }
};
