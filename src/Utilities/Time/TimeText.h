#pragma once

#include <string>

#include "Utilities/Time/DateTime.h"

// Durations as the player reads them. Anything under a second, negative durations too, reads as zero.
namespace Extension_TimeSpan {

std::string ToString_shortFormat(TimeSpan timeSpan);    // "1D 2:03:04", "1:05", "59": the same in every language.
std::string ToString_longLanguage(TimeSpan timeSpan);   // Every unit from the largest down.
std::string ToString_ShortLanguage(TimeSpan timeSpan);  // The largest unit alone.

}  // namespace Extension_TimeSpan

namespace Extensions_DateTime {

// Midnight of the latest day, that of `dt` included, which is a `startOfWeek`.
DateTime StartOfWeek(DateTime dt, DayOfWeek startOfWeek);
std::string ToString_Language_Full(DateTime dateTime);

}  // namespace Extensions_DateTime
