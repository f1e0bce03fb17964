/*
 * Checks timers, day and week numbers, Unix timestamps, date text and duration text against fixed
 * values. The timers are moved by hand through Count, and the calendar cases include times before
 * 1970, where plain integer division would round the wrong way.
 */
#include <gtest/gtest.h>

#include "Utilities/Time/KervoTimer.h"
#include "Utilities/Time/TimeText.h"
#include "Utilities/Time/UnixTime.h"
#include "doubles/ScopedAppServices.h"

namespace {

TEST(Timer, CountsPastItsTargetButReadsAsFull) {
  KervoTimer timer(2);
  timer.Count(1.5f);
  EXPECT_FALSE(timer.Finished());
  EXPECT_EQ(timer.count_percentage(), 0.75f);
  timer.Pause();
  // Ignored during the pause, so the count goes from 1.5 to 2.5. The 5 added after the finish
  // changes neither figure.
  timer.Count(10);
  timer.Resume();
  timer.Count(1);
  timer.AddTime(5);
  EXPECT_EQ(timer.count_left(), 0);
  EXPECT_EQ(timer.ToString(), "Running / time(clamped) : 2, time(unclamped): 2.5, Finished : True");
}

TEST(Timer, ATargetOfZeroIsFinishedAtOnceButNotAfterARestart) {
  KervoTimer timer(0);
  EXPECT_TRUE(timer.Finished());
  EXPECT_EQ(timer.count_percentage(), 1);
  // Takes back even the finish of a zero target, which then needs a Count, if only of 0, to be
  // finished again.
  timer.Restart();
  EXPECT_FALSE(timer.Finished());
  timer.Count(0);
  EXPECT_TRUE(timer.Finished());
}

TEST(Timer, AShorterTargetFinishesItOnlyWhenRefreshed) {
  KervoTimer timer(2);
  timer.Count(1.5f);
  // The 1.5 already counted lies beyond the new target of 1, yet the timer stays unfinished until
  // a refresh, which also cuts the count to 1.
  timer.SetTimeToCount(1, false);
  EXPECT_FALSE(timer.Finished());
  timer.SetTimeToCount(1, true);
  EXPECT_TRUE(timer.Finished());
  EXPECT_EQ(timer.countUnclamped(), 1);

  ObscuredKervoTimer obscured(2);
  obscured.Count(3);
  EXPECT_EQ(obscured.ToString(), "Running / time : 2, Finished : True");
}

TEST(Calendar, DaysAndWeeksBeginAtMidnightUtc) {
  // Day 0 is 1 January 1970, a Thursday. Week 0 begins on the first Saturday, day 2, or the first
  // Wednesday, day 6, so day 19725 lies in Wednesday week (19725 - 6) / 7 = 2817. Indices round
  // down, which makes the last second of 1969 day -1 and not 0.
  const struct {
    DateTime time;
    int day, weekFromWednesday, weekFromSaturday;
  } cases[] = {
      {{1969, 12, 31, 23, 59, 59}, -1, -1, -1},
      {{1970, 1, 3}, 2, -1, 0},
      {{1970, 1, 7}, 6, 0, 0},
      {{2024, 1, 2, 23, 59, 59}, 19724, 2816, 2817},
      {{2024, 1, 3}, 19725, 2817, 2817},
      {{2024, 1, 6}, 19728, 2817, 2818},
  };
  for (const auto& [time, day, weekFromWednesday, weekFromSaturday] : cases) {
    SCOPED_TRACE(time.ToString());
    EXPECT_EQ(DateIndex::ToDateIndex(time), day);
    EXPECT_EQ(DateIndex::DateIndexToDateTime(day), time.Date());
    EXPECT_EQ(DateIndex::ToWeekIndex_ForWed(time), weekFromWednesday);
    EXPECT_EQ(DateIndex::ToWeekIndex_ForSat(time), weekFromSaturday);
  }
  const DateTime wednesday(2024, 1, 3, 15, 30);
  EXPECT_EQ(Extensions_DateTime::StartOfWeek(wednesday, DayOfWeek::Wednesday), DateTime(2024, 1, 3));
  // Wednesday is the last day of a week that begins on Thursday, so the start lies six days back,
  // in the old year.
  EXPECT_EQ(Extensions_DateTime::StartOfWeek(wednesday, DayOfWeek::Thursday), DateTime(2023, 12, 28));
}

TEST(Calendar, UnixMillisecondsSurviveTheRoundTripAndAbsurdOnesStopAtTheEnds) {
  using namespace UnixTime;
  // The outermost two are the first and the last millisecond that a DateTime reaches; the tests
  // below show that larger values stop there.
  for (const int64_t millis : {-62135596800000, -1L, 1767600000123, 253402300799999}) {
    EXPECT_EQ(GetUnixTimestampMillis(DateTimeFromUnixTimestampMillis(millis)), millis);
  }
  // These ticks are 1.5 milliseconds, and the fraction is cut toward zero: -1, not -2.
  EXPECT_EQ(GetUnixTimestampMillis(UnixEpoch - TimeSpan{15'000}), -1);
  EXPECT_EQ(DateTimeFromUnixTimestampMillis(INT64_MAX).ToString(), "9999-12-31 23:59:59");
  EXPECT_EQ(DateTimeFromUnixTimestampSeconds(INT64_MIN).ToString(), "0001-01-01 00:00:00");
}

TEST(Calendar, ReadsAndWritesDates) {
  const DateTime time = DateTime(2024, 2, 29, 13, 5, 9).AddMilliseconds(250);
  EXPECT_EQ(time.ToString("yyyy년 M월 d일 HH:mm"), "2024년 2월 29일 13:05");
  EXPECT_EQ(time.ToString("ddd, MMM d yy 'at' h:mm:ss.fff tt"), "Thu, Feb 29 24 at 1:05:09.250 PM");
  EXPECT_EQ(DateTime::Parse("2024-02-29"), time.Date());
  EXPECT_EQ(DateTime::Parse("2024-02-29T13:05:09.25Z"), time);
  // The offset is taken off, so 22:05 at +09:00 is 13:05 UTC.
  EXPECT_EQ(DateTime::Parse("2024-02-29 22:05:09.250+09:00"), time);
  for (const char* wrong : {"", "2023-02-29", "2024-13-01", "2024-01-01 24:00", "2024-01-01 soon"}) {
    EXPECT_FALSE(DateTime::Parse(wrong)) << wrong;
  }
}

TEST(Durations, BeginAtTheirLargestUnit) {
  const ScopedAppServices services;
  // Gives back the code itself for most texts, so the table shows which text was picked. The two
  // with placeholders also show the numbers filled in.
  AppServices::Hooks().text = [](std::string_view, std::string_view code) -> std::string_view {
    if (code == "long_hours") return "{0}h {1}m {2}s";
    return code == "short_days" ? "{0} days" : code;
  };
  const struct {
    double seconds;
    const char *clock, *inFull, *inShort;
  } cases[] = {
      {-90000, "0", "long_zero", "short_zero"},     {0.5, "0", "long_zero", "short_zero"},
      {59, "59", "long_seconds", "short_seconds"},  {65, "1:05", "long_minutes", "short_minutes"},
      {3601, "1:00:01", "1h 0m 1s", "short_hours"}, {86400 + 23 * 3600 + 184, "1D 23:03:04", "long_days", "1 days"},
  };
  for (const auto& [seconds, clock, inFull, inShort] : cases) {
    const TimeSpan span = TimeSpan::FromSeconds(seconds);
    EXPECT_EQ(Extension_TimeSpan::ToString_shortFormat(span), clock);
    EXPECT_EQ(Extension_TimeSpan::ToString_longLanguage(span), inFull);
    EXPECT_EQ(Extension_TimeSpan::ToString_ShortLanguage(span), inShort);
  }
}

}  // namespace
