#pragma once

#include <cstdint>

#include "Utilities/Time/DateTime.h"

// Times are stored and sent as Unix milliseconds.
namespace UnixTime {

inline constexpr DateTime UnixEpoch{719'162 * TimeSpan::TicksPerDay};

// Both cut toward zero.
inline int64_t GetUnitxTimestampSeconds(DateTime time) { return (time - UnixEpoch).Ticks / TimeSpan::TicksPerSecond; }
inline int64_t GetUnixTimestampMillis(DateTime time) {
  return (time - UnixEpoch).Ticks / TimeSpan::TicksPerMillisecond;
}

inline DateTime DateTimeFromUnixTimestampSeconds(int64_t seconds) {
  return UnixEpoch.AddSeconds(static_cast<double>(seconds));
}
inline DateTime DateTimeFromUnixTimestampMillis(int64_t millis) {
  return UnixEpoch.AddMilliseconds(static_cast<double>(millis));
}

}  // namespace UnixTime

// Days and weeks counted from 1970-01-01, so that they begin at 00:00 UTC for every player.
namespace DateIndex {

inline int ToDateIndex(DateTime time) { return (time.Date() - UnixTime::UnixEpoch).Days(); }
inline DateTime DateIndexToDateTime(int index) { return UnixTime::UnixEpoch.AddDays(index); }

// Week 0 begins on day `offset`.
inline int Get_current_weekIndex(DateTime time, int offset) {
  const int days = ToDateIndex(time) - offset;
  return (days < 0 ? days - 6 : days) / 7;
}
inline int ToWeekIndex_ForWed(DateTime time) { return Get_current_weekIndex(time, 6); }
inline int ToWeekIndex_ForSat(DateTime time) { return Get_current_weekIndex(time, 2); }

}  // namespace DateIndex
