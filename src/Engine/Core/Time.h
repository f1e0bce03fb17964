#pragma once

#include <cstdint>

namespace engine {

// The time of the frame that is running. It moves only when the world steps.
class Time {
 public:
  static float Delta() { return delta; }
  static float UnscaledDelta() { return unscaledDelta; }
  static double Now() { return now; }  // seconds: the sum of all deltas
  static double UnscaledNow() { return unscaledNow; }
  static int64_t FrameNumber() { return frameNumber; }
  static float Scale() { return scale; }
  static void SetScale(float factor) { scale = factor > 0 ? factor : 0; }

  static void Advance(float seconds);
  static void Reset();

 private:
  static inline float delta = 0, unscaledDelta = 0, scale = 1;
  static inline double now = 0, unscaledNow = 0;
  static inline int64_t frameNumber = 0;
};

// The device's clocks. Scripted plays and tests put their own in its place.
class Clock {
 public:
  static constexpr int64_t kTicksPerMillisecond = 10'000;

  virtual ~Clock() = default;
  // Steps of 100 ns since 1970 began; the player may set this one.
  virtual int64_t UtcTicks() const = 0;
  // Never goes back, and goes on while the device sleeps.
  virtual int64_t MonotonicMilliseconds() const = 0;
  // Local time less UTC at that moment.
  virtual int LocalOffsetSeconds(int64_t unixSeconds) const { return 0; }

  int64_t UtcMilliseconds() const { return UtcTicks() / kTicksPerMillisecond; }
  // Real seconds since this clock was made or put in place.
  double SecondsSinceStart() const { return static_cast<double>(MonotonicMilliseconds() - startMilliseconds) / 1000; }

  static const Clock& Current();
  // The caller keeps the clock alive; none brings the device's own back.
  static void Replace(Clock* clock);

 protected:
  int64_t startMilliseconds = 0;
};

// A clock that moves only when it is told to.
class ManualClock : public Clock {
 public:
  int64_t UtcTicks() const override { return utcMilliseconds * kTicksPerMillisecond; }
  int64_t MonotonicMilliseconds() const override { return monotonicMilliseconds; }
  void Pass(int64_t milliseconds) {
    utcMilliseconds += milliseconds;
    monotonicMilliseconds += milliseconds;
  }

  int64_t utcMilliseconds = 0;
  int64_t monotonicMilliseconds = 0;
};

}  // namespace engine
