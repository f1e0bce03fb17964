#pragma once

#include <compare>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

// A length of time in ticks of 100 nanoseconds.
struct TimeSpan {
  static constexpr int64_t TicksPerMillisecond = 10'000;
  static constexpr int64_t TicksPerSecond = 1000 * TicksPerMillisecond;
  static constexpr int64_t TicksPerMinute = 60 * TicksPerSecond;
  static constexpr int64_t TicksPerHour = 60 * TicksPerMinute;
  static constexpr int64_t TicksPerDay = 24 * TicksPerHour;

  int64_t Ticks = 0;

  // Rounded to whole milliseconds, and limited to the length of the calendar (10,000 years) either way.
  static TimeSpan FromMilliseconds(double milliseconds);
  static TimeSpan FromSeconds(double seconds) { return FromMilliseconds(seconds * 1000); }
  static TimeSpan FromMinutes(double minutes) { return FromMilliseconds(minutes * 60'000); }
  static TimeSpan FromHours(double hours) { return FromMilliseconds(hours * 3'600'000); }
  static TimeSpan FromDays(double days) { return FromMilliseconds(days * 86'400'000); }

  // The digits of a clock, each cut toward zero.
  int Days() const { return static_cast<int>(Ticks / TicksPerDay); }
  int Hours() const { return static_cast<int>(Ticks / TicksPerHour % 24); }
  int Minutes() const { return static_cast<int>(Ticks / TicksPerMinute % 60); }
  int Seconds() const { return static_cast<int>(Ticks / TicksPerSecond % 60); }
  int Milliseconds() const { return static_cast<int>(Ticks / TicksPerMillisecond % 1000); }

  double TotalDays() const { return In(TicksPerDay); }
  double TotalMinutes() const { return In(TicksPerMinute); }
  double TotalSeconds() const { return In(TicksPerSecond); }
  double TotalMilliseconds() const { return In(TicksPerMillisecond); }

  constexpr TimeSpan operator+(TimeSpan other) const { return {Ticks + other.Ticks}; }
  constexpr TimeSpan operator-(TimeSpan other) const { return {Ticks - other.Ticks}; }
  constexpr TimeSpan operator-() const { return {-Ticks}; }
  constexpr auto operator<=>(const TimeSpan&) const = default;

 private:
  // In two parts, because a double cannot hold the ticks of more than 28 years.
  double In(int64_t unit) const { return static_cast<double>(Ticks / unit) + static_cast<double>(Ticks % unit) / unit; }
};

enum class DayOfWeek { Sunday, Monday, Tuesday, Wednesday, Thursday, Friday, Saturday };

// A date and time of day, as ticks since 0001-01-01 00:00. It carries no time zone: the game reckons in UTC and calls
// ToLocalTime only to show a time. Arithmetic stops at the ends of the calendar, the years 1 and 9999.
struct DateTime {
  static const DateTime MinValue, MaxValue;

  int64_t Ticks = 0;

  constexpr DateTime() = default;
  constexpr explicit DateTime(int64_t ticks) : Ticks(ticks) {}
  DateTime(int year, int month, int day, int hour = 0, int minute = 0, int second = 0);

  // By the device's clock. What the player earns is timed by the server's.
  static DateTime UtcNow();
  static DateTime Now() { return UtcNow().ToLocalTime(); }

  // "2026-01-05", optionally followed by a blank or T and "08:00[:00[.250]]", then Z or an offset such as "+09:00"
  // (which is taken off, giving UTC).
  static std::optional<DateTime> Parse(std::string_view text);

  int Year() const;
  int Month() const;
  int Day() const;
  int Hour() const { return TimeOfDay().Hours(); }
  int Minute() const { return TimeOfDay().Minutes(); }
  int Second() const { return TimeOfDay().Seconds(); }
  ::DayOfWeek DayOfWeek() const { return static_cast<::DayOfWeek>((Ticks / TimeSpan::TicksPerDay + 1) % 7); }
  TimeSpan TimeOfDay() const { return {Ticks % TimeSpan::TicksPerDay}; }
  DateTime Date() const { return *this - TimeOfDay(); }

  DateTime AddMilliseconds(double milliseconds) const { return *this + TimeSpan::FromMilliseconds(milliseconds); }
  DateTime AddSeconds(double seconds) const { return *this + TimeSpan::FromSeconds(seconds); }
  DateTime AddMinutes(double minutes) const { return *this + TimeSpan::FromMinutes(minutes); }
  DateTime AddHours(double hours) const { return *this + TimeSpan::FromHours(hours); }
  DateTime AddDays(double days) const { return *this + TimeSpan::FromDays(days); }
  DateTime ToLocalTime() const;

  // Letters: yyyy yy, MMMM MMM MM M, dddd ddd dd d, HH H, hh h, mm m, ss s, f to fffffff, tt. Anything else, and
  // anything in quotes or after a backslash, stands for itself. Names are English. No pattern: "yyyy-MM-dd HH:mm:ss".
  std::string ToString(std::string_view pattern = {}) const;

  DateTime operator+(TimeSpan span) const;
  DateTime operator-(TimeSpan span) const { return *this + -span; }
  constexpr TimeSpan operator-(DateTime other) const { return {Ticks - other.Ticks}; }
  constexpr auto operator<=>(const DateTime&) const = default;
};

inline constexpr DateTime DateTime::MinValue{0};
inline constexpr DateTime DateTime::MaxValue{3'652'059 * TimeSpan::TicksPerDay - 1};
