#include "Utilities/Text/BigNumToString.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <limits>
#include <string_view>

#include "Utilities/AppServices.h"
#include "Utilities/Text/NumberFormat.h"

namespace {

// `leading` holds the first digits of a whole number of `length` digits; the others are zeros or never shown.
std::string Shorten(bool negative, std::string_view leading, int length) {
  std::string text = negative ? "-" : "";
  const auto appendDigits = [&](size_t from, size_t to) {
    for (size_t i = from; i < to; ++i) text += i < leading.size() ? leading[i] : '0';
  };

  const bool scientific = AppServices::ScientificNotation();
  if (length <= (scientific ? 4 : 3)) {
    appendDigits(0, length);
    return text;
  }
  const int groups = (length - 1) / 3;
  const int whole = scientific ? 1 : length - 3 * groups;
  appendDigits(0, whole);
  text += '.';
  appendDigits(whole, whole + 2);
  return text + (scientific ? "e" + FormatNumber(length - 1) : BigNumToString::ToBase26(groups));
}

// `options` say how many digits of the type count.
template <class Real, class... Options>
std::string ShortenReal(Real number, Options... options) {
  constexpr Real kLargest = std::numeric_limits<Real>::max();
  const Real whole = std::isnan(number) ? 0 : std::floor(std::clamp(number, -kLargest, kLargest));
  char text[32];  // "d.ddde+xx"
  char* end = std::to_chars(text, std::end(text), std::abs(whole), std::chars_format::scientific, options...).ptr;
  end = std::remove(text, end, '.');
  const char* mark = std::find(text, end, 'e');
  int exponent = 0;
  std::from_chars(mark + 2, end, exponent);
  return Shorten(whole < 0, std::string_view(text, mark), exponent + 1);
}

}  // namespace

std::string BigNumToString::ToString_BigNum(int num) { return ToString_BigNum(int64_t{num}); }

std::string BigNumToString::ToString_BigNum(int64_t num) {
  char text[24];
  const std::string_view digits(text + (num < 0), std::to_chars(text, std::end(text), num).ptr);
  return Shorten(num < 0, digits, static_cast<int>(digits.size()));
}

std::string BigNumToString::ToString_BigNum(float num) { return ShortenReal(num); }

// 15 significant digits, so that 1e23, which a double holds as 9.99…e22, reads as it was meant.
std::string BigNumToString::ToString_BigNum(double num) { return ShortenReal(num, 14); }

std::string BigNumToString::ToBase26(int myNumber) {
  std::string letters;
  for (int rest = myNumber; rest > 0; rest = (rest - 1) / 26) {
    letters.insert(letters.begin(), static_cast<char>('a' + (rest - 1) % 26));
  }
  return letters;
}
