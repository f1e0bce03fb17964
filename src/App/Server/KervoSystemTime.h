#pragma once

#include <cstdint>

#include "Engine/Core/Time.h"

// The monotonic clock, which the player cannot set. The platform's part of it is engine::Clock.
class KervoSystemTime {
 public:
  static int64_t GetElapsedRealtimeMillis() { return engine::Clock::Current().MonotonicMilliseconds(); }

  // All who ask within one frame get the same reading.
  static int64_t GetElapsedRealtimeMillisThisFrame() {
    if (lastFrame != engine::Time::FrameNumber() || lastFrame == 0) {  // no frame has begun at 0
      lastFrame = engine::Time::FrameNumber();
      lastElapsedRealtime = GetElapsedRealtimeMillis();
    }
    return lastElapsedRealtime;
  }

 private:
  static inline int64_t lastFrame = -1, lastElapsedRealtime = -1;
};
