#pragma once

#include <cstdint>

// The monotonic clock, which the player cannot set. The platform's part of it is engine::Clock.
namespace KervoSystemTime {

int64_t GetElapsedRealtimeMillis();
// All who ask within one frame get the same reading.
int64_t GetElapsedRealtimeMillisThisFrame();

}  // namespace KervoSystemTime
