/*
 * Turns dotted text into a Version and back; numbers that the text leaves out keep their -1, which
 * ToString skips.
 */
#include "Utilities/Text/Version.h"

#include <charconv>

std::optional<Version> Version::Parse(std::string_view text) {
  Version version;
  const char *at = text.data(), *end = at + text.size();
  for (size_t i = 0; i < version.numbers.size(); ++i) {
    const auto [stop, error] = std::from_chars(at, end, version.numbers[i]);
    // from_chars accepts a minus sign, but a negative number would pass for a missing one.
    if (error != std::errc() || version.numbers[i] < 0) return {};
    if (stop == end) return i > 0 ? std::optional(version) : std::nullopt;
    if (*stop != '.') return {};
    at = stop + 1;
  }
  // Reached when a dot follows the fourth number.
  return {};
}

std::string Version::ToString() const {
  std::string text;
  for (const int number : numbers) {
    if (number >= 0) text += (text.empty() ? "" : ".") + std::to_string(number);
  }
  return text;
}
