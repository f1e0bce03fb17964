/*
 * Gives the monotonic clock in milliseconds, either read directly or held for the length of a
 * frame.
 */
#include "App/Server/KervoSystemTime.h"

#include "Engine/Core/Time.h"
#include "Engine/Tree/World.h"

namespace KervoSystemTime {
namespace {

struct Reading {
  Reading() {
    engine::World::OnReset().Add(this, [this] { lastFrame = -1; });  // frames are then counted anew
  }

  int64_t lastFrame = -1, lastElapsedRealtime = 0;
};

}  // namespace

int64_t GetElapsedRealtimeMillis() { return engine::Clock::Current().MonotonicMilliseconds(); }

int64_t GetElapsedRealtimeMillisThisFrame() {
  static Reading reading;
  // The exchange stores the current frame number and compares the old one, so the clock is read on
  // the first call in a frame.
  if (std::exchange(reading.lastFrame, engine::Time::FrameNumber()) != engine::Time::FrameNumber()) {
    reading.lastElapsedRealtime = GetElapsedRealtimeMillis();
  }
  return reading.lastElapsedRealtime;
}

}  // namespace KervoSystemTime
