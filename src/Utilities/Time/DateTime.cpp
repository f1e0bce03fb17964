/*
 * Converts between ticks and calendar dates, and reads and writes them as text. Dates pass through
 * a day index counted from 1970-01-01, which std::chrono turns into year, month and day. Parse
 * lets a DateReader take the text apart and looks for mistakes once, at the end; ToString walks
 * its pattern and hands runs of equal letters to AppendField. Sums go through operator+, which
 * keeps them inside the calendar.
 */
#include "Utilities/Time/DateTime.h"

#include <algorithm>
#include <chrono>
#include <cmath>

#include "Engine/Core/Time.h"
#include "Utilities/Text/NumberFormat.h"
#include "Utilities/Text/Strings.h"
#include "Utilities/Time/UnixTime.h"

namespace {

namespace calendar = std::chrono;

constexpr std::string_view kMonths[] = {"January", "February", "March",     "April",   "May",      "June",
                                        "July",    "August",   "September", "October", "November", "December"};
constexpr std::string_view kWeekdays[] = {"Sunday", "Monday", "Tuesday", "Wednesday", "Thursday", "Friday", "Saturday"};
// A second has 10,000,000 ticks, so its fraction has seven digits.
constexpr size_t kFractionDigits = 7;

calendar::year_month_day CivilDate(int year, int month, int day) { return calendar::year(year) / month / day; }

calendar::year_month_day CivilDate(DateTime time) {
  return calendar::sys_days(calendar::days(DateIndex::ToDateIndex(time)));
}

// Reads a date from left to right; after the first mistake nothing it answers matters.
class DateReader {
 public:
  explicit DateReader(std::string_view text) : rest(text) {}

  bool Take(std::string_view anyOf) {
    if (rest.empty() || anyOf.find(rest.front()) == std::string_view::npos) return false;
    rest.remove_prefix(1);
    return true;
  }

  void Need(std::string_view anyOf) { wrong |= !Take(anyOf); }

  // Takes one to `mostDigits` digits. A digit too many stays unread and trips the next step: in
  // "2026-123" the month is 12 and the 3 stands where '-' is needed.
  int Number(int mostDigits, int min, int max) {
    int number = 0;
    wrong |= !AtDigit();
    for (int i = 0; i < mostDigits && AtDigit(); ++i) number = number * 10 + TakeDigit();
    wrong |= number < min || number > max;
    return number;
  }

  TimeSpan TimeOfDay() {
    TimeSpan time = HoursAndMinutes();
    if (Take(":")) time.Ticks += Number(2, 0, 59) * TimeSpan::TicksPerSecond;
    if (!Take(".")) return time;
    // The first digit is worth a tenth of a second, 1,000,000 ticks, so ".25" adds 2,500,000.
    // After the seventh digit `unit` is 0, and further digits are read but add nothing.
    for (int64_t unit = TimeSpan::TicksPerSecond / 10; AtDigit(); unit /= 10) time.Ticks += TakeDigit() * unit;
    return time;
  }

  TimeSpan Offset() {
    if (Take("+")) return HoursAndMinutes();
    if (Take("-")) return -HoursAndMinutes();
    // The Z is optional: a time without an offset is taken as UTC.
    Take("Z");
    return {};
  }

  // Text left over is a mistake too.
  bool ReadAll() const { return !wrong && rest.empty(); }

 private:
  bool AtDigit() const { return !rest.empty() && rest.front() >= '0' && rest.front() <= '9'; }

  int TakeDigit() {
    const int digit = rest.front() - '0';
    rest.remove_prefix(1);
    return digit;
  }

  TimeSpan HoursAndMinutes() {
    const int hours = Number(2, 0, 23);
    Need(":");
    return TimeSpan::FromMinutes(hours * 60 + Number(2, 0, 59));
  }

  std::string_view rest;
  bool wrong = false;
};

// `field` is a run of one pattern letter.
void AppendField(std::string& out, DateTime time, std::string_view field) {
  const size_t length = field.size();
  const auto number = [&](int value) { AppendNumber(out, value, length > 1 ? "D2" : "D1"); };
  const auto name = [&](std::string_view whole) { out += length == 3 ? whole.substr(0, 3) : whole; };
  switch (field.front()) {
    case 'y': return length > 2 ? AppendNumber(out, time.Year(), "D4") : number(time.Year() % 100);
    case 'M': return length > 2 ? name(kMonths[time.Month() - 1]) : number(time.Month());
    case 'd': return length > 2 ? name(kWeekdays[static_cast<int>(time.DayOfWeek())]) : number(time.Day());
    case 'H': return number(time.Hour());
    // Hour 0 gives 11 % 12 + 1 = 12, and hour 13 gives 24 % 12 + 1 = 1.
    case 'h': return number((time.Hour() + 11) % 12 + 1);
    case 'm': return number(time.Minute());
    case 's': return number(time.Second());
    case 'f':
      // Padded to seven digits and then cut, not rounded: 2,500,000 ticks give "25" for ff.
      out.append(FormatNumber(time.Ticks % TimeSpan::TicksPerSecond, "D7"), 0, std::min(length, kFractionDigits));
      return;
    case 't': out += std::string_view(time.Hour() < 12 ? "AM" : "PM").substr(0, length); return;
    default: out += field;
  }
}

}  // namespace

TimeSpan TimeSpan::FromMilliseconds(double milliseconds) {
  constexpr double kLongest = DateTime::MaxValue.Ticks / TicksPerMillisecond;
  // NaN would pass through clamp and has no whole number to round to, so it counts as no time.
  if (std::isnan(milliseconds)) return {};
  // Limited before rounding, so that the product in ticks fits into 64 bits.
  return {std::llround(std::clamp(milliseconds, -kLongest, kLongest)) * TicksPerMillisecond};
}

DateTime::DateTime(int year, int month, int day, int hour, int minute, int second) {
  // A day past the end of its month runs on into the next: February 30, 2026 becomes March 2.
  const int dayIndex = static_cast<int>(calendar::sys_days(CivilDate(year, month, day)).time_since_epoch().count());
  *this = DateIndex::DateIndexToDateTime(dayIndex).AddSeconds((hour * 60.0 + minute) * 60 + second);
}

DateTime DateTime::UtcNow() { return UnixTime::UnixEpoch + TimeSpan{engine::Clock::Current().UtcTicks()}; }

std::optional<DateTime> DateTime::Parse(std::string_view text) {
  DateReader reader(Extensions_String::Trim(text));
  const int year = reader.Number(4, 1, 9999);
  reader.Need("-");
  const int month = reader.Number(2, 1, 12);
  reader.Need("-");
  const int day = reader.Number(2, 1, 31);
  const TimeSpan time = reader.Take(" T") ? reader.TimeOfDay() : TimeSpan();
  const TimeSpan offset = reader.Offset();
  // The reader lets any day up to 31 through, so ok() must turn away dates such as February 30
  // before the constructor shifts them.
  if (!reader.ReadAll() || !CivilDate(year, month, day).ok()) return {};
  // "2026-01-05T08:00+09:00" becomes 2026-01-04 23:00.
  return DateTime(year, month, day) + time - offset;
}

int DateTime::Year() const { return static_cast<int>(CivilDate(*this).year()); }

int DateTime::Month() const { return static_cast<int>(static_cast<unsigned>(CivilDate(*this).month())); }

int DateTime::Day() const { return static_cast<int>(static_cast<unsigned>(CivilDate(*this).day())); }

DateTime DateTime::ToLocalTime() const {
  // The offset is asked for at this time's own timestamp, not at the present moment.
  return AddSeconds(engine::Clock::Current().LocalOffsetSeconds(UnixTime::GetUnitxTimestampSeconds(*this)));
}

std::string DateTime::ToString(std::string_view pattern) const {
  if (pattern.empty()) pattern = "yyyy-MM-dd HH:mm:ss";
  std::string out;
  while (!pattern.empty()) {
    const char letter = pattern.front();
    size_t length = 0;
    if (letter == '\\') {
      out += pattern.substr(1, 1);
      length = 2;
    } else if (letter == '\'' || letter == '"') {
      // With no closing quote, find gives npos and the rest of the pattern is taken as quoted.
      const std::string_view quoted = pattern.substr(1, pattern.find(letter, 1) - 1);
      out += quoted;
      length = quoted.size() + 2;
    } else {
      length = pattern.find_first_not_of(letter);
      AppendField(out, *this, pattern.substr(0, length));
    }
    // `length` can pass the end after a lone backslash, an open quote or the last run of letters,
    // where it is npos.
    pattern.remove_prefix(std::min(length, pattern.size()));
  }
  return out;
}

DateTime DateTime::operator+(TimeSpan span) const {
  // The span is limited before the addition, so the sum cannot overflow: one hour before MinValue
  // is MinValue.
  return DateTime(Ticks + std::clamp(span.Ticks, -Ticks, MaxValue.Ticks - Ticks));
}
