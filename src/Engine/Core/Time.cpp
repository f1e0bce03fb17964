/*
 * Moves the frame time on and reads the device's clocks, or the clock that was put in their place.
 * The two are independent: frame time only adds up the seconds given to Advance.
 */
#include "Engine/Core/Time.h"

#include <ctime>

namespace engine {
namespace {

int64_t Ticks(clockid_t which) {
  timespec time{};
  clock_gettime(which, &time);
  return int64_t{time.tv_sec} * 10'000'000 + time.tv_nsec / 100;
}

class DeviceClock final : public Clock {
 public:
  DeviceClock() { startMilliseconds = MonotonicMilliseconds(); }
  int64_t UtcTicks() const override { return Ticks(CLOCK_REALTIME); }
  int64_t MonotonicMilliseconds() const override { return Ticks(CLOCK_BOOTTIME) / kTicksPerMillisecond; }
  int LocalOffsetSeconds(int64_t unixSeconds) const override {
    const std::time_t moment = unixSeconds;
    std::tm local{};
    return localtime_r(&moment, &local) ? static_cast<int>(local.tm_gmtoff) : 0;
  }
};

const Clock* replacement = nullptr;

}  // namespace

void Time::Advance(float seconds) {
  unscaledDelta = seconds;
  // A step of 0.02 at scale 0.5 moves Now by 0.01 and UnscaledNow by 0.02.
  delta = seconds * scale;
  unscaledNow += unscaledDelta;
  now += delta;
  ++frameNumber;
}

void Time::Reset() {
  delta = unscaledDelta = 0;
  now = unscaledNow = 0;
  scale = 1;
  frameNumber = 0;
}

const Clock& Clock::Current() {
  static const DeviceClock device;
  return replacement ? *replacement : device;
}

void Clock::Replace(Clock* clock) {
  // Counts from this moment, so SecondsSinceStart begins at 0 even if the clock had been running
  // before.
  if (clock) clock->startMilliseconds = clock->MonotonicMilliseconds();
  replacement = clock;
}

}  // namespace engine
