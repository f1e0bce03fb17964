/*
 * Converts between int64_t and base 36 text with to_chars and from_chars. Decode and Compare first
 * pass their input through Sanitize, and CompareClean relies on that trimmed upper-case form.
 * Decode judges the range on the text itself, before it parses a number.
 */
#include "Utilities/Text/Base36Converter.h"

#include <charconv>
#include <stdexcept>

#include "Utilities/Text/Strings.h"

namespace {

constexpr std::string_view kAlphabet = "0123456789ABCDEFGHIJKLMNOPQRSTUVWXYZ";
constexpr std::string_view kSmallest = "-1Y2P0IJ32E8E8";
constexpr std::string_view kLargest = "1Y2P0IJ32E8E7";

std::string_view Abs(std::string_view value) { return value.substr(value.starts_with('-')); }

std::string Sanitize(std::string_view value) {
  if (value.empty()) throw std::invalid_argument("An empty string was passed.");
  const std::string clean = Extensions_String::ToUpper(Extensions_String::Trim(value));
  if (Abs(clean).find_first_not_of(kAlphabet) != std::string_view::npos) {
    throw std::invalid_argument("Invalid value: \"" + clean + "\".");
  }
  return clean;
}

// With equal signs the longer text counts as the greater magnitude; at equal length plain text
// order serves, as ASCII puts digits before capitals. A minus sign turns the result round: -5
// against -7 gives -1.
int CompareClean(std::string_view a, std::string_view b) {
  if (a == b) return 0;
  const bool negative = a.starts_with('-');
  if (negative != b.starts_with('-')) return negative ? 1 : -1;
  const bool smallerMagnitude = a.size() != b.size() ? a.size() < b.size() : a < b;
  return smallerMagnitude != negative ? 1 : -1;
}

}  // namespace

std::string Base36Converter::Encode(int64_t value) {
  // The longest result is kSmallest with its 14 characters.
  char text[16];
  return Extensions_String::ToUpper(std::string_view(text, std::to_chars(text, std::end(text), value, 36).ptr));
}

int64_t Base36Converter::Decode(std::string_view value) {
  const std::string clean = Sanitize(value);
  // Must precede from_chars, which leaves `number` at 0 when the value is out of range.
  if (WouldOverflow(clean)) {
    const char* side = clean.starts_with('-') ? "less than long.MinValue." : "greater than long.MaxValue.";
    throw std::invalid_argument("Value \"" + clean + "\" would overflow since it's " + side);
  }
  int64_t number = 0;
  std::from_chars(clean.data(), clean.data() + clean.size(), number, 36);
  return number;
}

int Base36Converter::Compare(std::string_view valueA, std::string_view valueB) {
  return CompareClean(Sanitize(valueA), Sanitize(valueB));
}

bool Base36Converter::WouldOverflow(std::string_view value) {
  return CompareClean(value, kSmallest) > 0 || CompareClean(value, kLargest) < 0;
}
