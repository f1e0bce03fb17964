/*
 * Words durations and dates for display. The three duration functions share Word, which finds the
 * largest unit that is at least 1 and fills the matching pattern; they differ in where the pattern
 * comes from, a fixed clock layout or a text looked up by code.
 */
#include "Utilities/Time/TimeText.h"

#include <span>

#include "Utilities/AppServices.h"
#include "Utilities/Text/Format.h"

namespace {

struct Wording {
  std::string_view clock, longCode, shortCode;
};

// By the largest unit that is not zero.
constexpr Wording kWordings[] = {
    {"{0}D {1}:{2:00}:{3:00}", "long_days", "short_days"},
    {"{0}:{1:00}:{2:00}", "long_hours", "short_hours"},
    {"{0}:{1:00}", "long_minutes", "short_minutes"},
    {"{0:F0}", "long_seconds", "short_seconds"},
    {"0", "long_zero", "short_zero"},
};

// Fills the pattern that `patternOf` picks with the units from the largest one down.
std::string Word(TimeSpan span, std::string_view (*patternOf)(const Wording&)) {
  const int units[] = {span.Days(), span.Hours(), span.Minutes(), span.Seconds()};
  // Also the row in kWordings. For 65 seconds the units are 0, 0, 1, 5, so it stops at 2 and
  // "{0}:{1:00}" gets 1 and 5: "1:05". If no unit reaches 1 it ends at 4, the row for zero, with
  // no arguments left.
  size_t largest = 0;
  while (largest < std::size(units) && units[largest] < 1) ++largest;
  const FormatArgument arguments[] = {units[0], units[1], units[2], units[3]};
  return FormatList(patternOf(kWordings[largest]), std::span(arguments).subspan(largest));
}

}  // namespace

std::string Extension_TimeSpan::ToString_shortFormat(TimeSpan timeSpan) {
  return Word(timeSpan, [](const Wording& wording) { return wording.clock; });
}

std::string Extension_TimeSpan::ToString_longLanguage(TimeSpan timeSpan) {
  return Word(timeSpan, [](const Wording& wording) { return AppServices::Text("timeSpan", wording.longCode); });
}

std::string Extension_TimeSpan::ToString_ShortLanguage(TimeSpan timeSpan) {
  return Word(timeSpan, [](const Wording& wording) { return AppServices::Text("timeSpan", wording.shortCode); });
}

DateTime Extensions_DateTime::StartOfWeek(DateTime dt, DayOfWeek startOfWeek) {
  // Adding 7 keeps the remainder from going negative: from a Sunday (0) back to Monday (1) is (0 -
  // 1 + 7) % 7 = 6 days.
  const int daysBack = (static_cast<int>(dt.DayOfWeek()) - static_cast<int>(startOfWeek) + 7) % 7;
  return dt.AddDays(-daysBack).Date();
}

std::string Extensions_DateTime::ToString_Language_Full(DateTime dateTime) {
  const std::string_view pattern = AppServices::Text("dateTime", "full");
  // The mark of a missing text is full of pattern letters.
  return pattern.starts_with("!!") ? std::string(pattern) : dateTime.ToString(pattern);
}
