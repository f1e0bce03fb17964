/*
 * Formats numbers through a decimal form, Digits, that integers and reals are both turned into.
 * AppendDigits then chooses: a format that StandardFormat can parse goes to AppendStandard, and
 * any other is a custom pattern for AppendCustom. All scaling and rounding happens on the decimal
 * digits, before a sign or digit is written. Hexadecimal integers and non-finite reals bypass
 * Digits.
 */
#include "Utilities/Text/NumberFormat.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <optional>

namespace {

// A number as decimal digits, so that scaling and rounding add no binary error: 0.d₁d₂… × 10^point.
class Digits {
 public:
  explicit Digits(int64_t number) : negative(number < 0), precision(19) {
    // Negating as unsigned keeps the smallest int64_t valid, whose magnitude has no positive
    // int64_t.
    const uint64_t magnitude = negative ? 0 - static_cast<uint64_t>(number) : static_cast<uint64_t>(number);
    point = count = static_cast<int>(std::to_chars(digits, std::end(digits), magnitude).ptr - digits);
    Trim();
  }

  // `significant` must be at least 2, or to_chars writes no '.' and the offsets below are wrong.
  // With 7, 1234.5 is written as 1.234500e+03, which gives the digits 12345 after Trim and a
  // `point` of 4.
  Digits(double number, int significant) : negative(number < 0), precision(significant), count(significant) {
    char text[32];  // "d.ddde+xx"
    char* end = std::to_chars(text, std::end(text), std::abs(number), std::chars_format::scientific, count - 1).ptr;
    digits[0] = text[0];
    std::copy_n(text + 2, count - 1, digits + 1);
    const char* exponent = text + count + 2;
    // from_chars accepts a '-' but not a '+', so the plus sign is stepped over.
    std::from_chars(exponent + (*exponent == '+'), end, point);
    ++point;
    Trim();
  }

  bool IsZero() const { return count == 0; }
  int WholeDigits() const { return std::max(point, 0); }
  int Decimals() const { return std::max(count - point, 0); }
  int Exponent() const { return IsZero() ? 0 : point - 1; }

  // The digit that stands for 10^power.
  char At(int power) const {
    const int index = point - 1 - power;
    return index >= 0 && index < count ? digits[index] : '0';
  }

  void Shift(int powers) {
    // Zero keeps its point at 0; otherwise WholeDigits would report places for it, and 0 as a
    // percentage would read 00.00 %.
    if (!IsZero()) point += powers;
  }

  void Round(int decimals) {
    // The number of leading digits that survive. For 0.125 and 2 decimals it is 2, and the third
    // digit, 5, rounds 12 up to 13. At 0 the first digit decides alone, so 0.5 becomes 1; below 0
    // the number is too small to round up.
    const int keep = point + decimals;
    if (keep >= count) return;
    const bool up = keep >= 0 && digits[keep] >= '5';
    count = std::max(keep, 0);
    if (up) Increment();
    Trim();
  }

  bool negative;
  int precision;

 private:
  // Nines that carry are dropped, since At gives '0' for positions past the end. If all were
  // nines, a single 1 remains one power higher: 9.99 becomes 10.
  void Increment() {
    while (count > 0 && digits[count - 1] == '9') --count;
    if (count > 0) {
      ++digits[count - 1];
      return;
    }
    digits[count++] = '1';
    ++point;
  }

  // Restores the one form of zero: no digits, point 0, no sign. This is why -0.001 with two
  // decimals reads 0.00.
  void Trim() {
    while (count > 0 && digits[count - 1] == '0') --count;
    if (count > 0) return;
    point = 0;
    negative = false;
  }

  char digits[20];
  int count = 0;
  int point = 0;
};

void AppendWholeDigit(std::string& out, const Digits& number, int power, bool grouped) {
  out += number.At(power);
  if (grouped && power > 0 && power % 3 == 0) out += ',';
}

// Rounding comes before the sign, because it can turn a negative number into zero.
void AppendFixed(std::string& out, Digits number, int decimals, bool grouped = false, int minimumDigits = 1) {
  number.Round(decimals);
  if (number.negative) out += '-';
  for (int power = std::max(number.WholeDigits(), minimumDigits) - 1; power >= 0; --power) {
    AppendWholeDigit(out, number, power, grouped);
  }
  if (decimals > 0) out += '.';
  for (int power = -1; power >= -decimals; --power) out += number.At(power);
}

// Rounding can carry into a new power of ten, so the exponent is read again afterwards. With 3
// digits, 1234567 becomes 1.23E+06, while 1234.5 with 7 stays in plain notation.
void AppendGeneral(std::string& out, Digits number, int significant) {
  number.Round(significant - 1 - number.Exponent());
  const int exponent = number.Exponent();
  if (exponent > -5 && exponent < significant) return AppendFixed(out, number, number.Decimals());

  number.Shift(-exponent);
  AppendFixed(out, number, number.Decimals());
  out += exponent < 0 ? "E-" : "E+";
  AppendNumber(out, std::abs(exponent), "D2");
}

// A letter and up to two digits, such as "N0".
struct StandardFormat {
  char letter = 'G';
  std::optional<int> digits;

  static std::optional<StandardFormat> Parse(std::string_view format) {
    if (format.empty()) return StandardFormat{};
    // Clearing this bit turns a lower-case ASCII letter into its capital.
    StandardFormat standard{.letter = static_cast<char>(format[0] & ~0x20)};
    // Whatever is rejected here or in the loop is treated as a custom pattern, not as an error.
    if (format.size() > 3 || std::string_view("DFGNPRX").find(standard.letter) == std::string_view::npos) return {};
    for (const char digit : format.substr(1)) {
      if (digit < '0' || digit > '9') return {};
      standard.digits = standard.digits.value_or(0) * 10 + (digit - '0');
    }
    return standard;
  }
};

void AppendStandard(std::string& out, Digits number, StandardFormat format) {
  switch (format.letter) {
    case 'D': return AppendFixed(out, number, 0, false, std::max(format.digits.value_or(1), 1));
    case 'F': return AppendFixed(out, number, format.digits.value_or(2));
    case 'N': return AppendFixed(out, number, format.digits.value_or(2), true);
    case 'P':
      number.Shift(2);
      AppendFixed(out, number, format.digits.value_or(2), true);
      out += " %";
      return;
    // Takes G and R, and also X for a real number. A digit count of 0 means the precision of the
    // type.
    default: return AppendGeneral(out, number, format.digits.value_or(0) > 0 ? *format.digits : number.precision);
  }
}

// Calls `visit(character, isLiteral)` for each character of a custom pattern, resolving quotes and backslashes.
template <class Visit>
void Scan(std::string_view pattern, Visit visit) {
  // Holds the quote character that is open, or 0. Inside quotes, the other kind of quote and a
  // backslash are ordinary literals.
  char quote = 0;
  for (size_t i = 0; i < pattern.size(); ++i) {
    const char character = pattern[i];
    if (quote ? character == quote : character == '\'' || character == '"') {
      quote = quote ? 0 : character;
    } else if (!quote && character == '\\' && i + 1 < pattern.size()) {
      visit(pattern[++i], true);
    } else {
      visit(character, quote != 0);
    }
  }
}

// What a custom section asks for, counted before anything is written, because the first place must
// know how many follow it.
struct CustomLayout {
  int wholePlaces = 0, minimumWhole = 0, decimalPlaces = 0, minimumDecimals = 0, shift = 0;
  bool grouped = false;

  explicit CustomLayout(std::string_view pattern) {
    bool inDecimals = false, commaSeen = false;
    Scan(pattern, [&](char character, bool isLiteral) {
      if (isLiteral) return;
      if (character == '%') shift += 2;
      if (character == '.') inDecimals = true;
      if (character == ',' && wholePlaces > 0) commaSeen = true;
      if (character != '0' && character != '#') return;
      if (inDecimals) {
        ++decimalPlaces;
        // Every decimal up to the last '0' is mandatory, so 0.#0 shows two.
        if (character == '0') minimumDecimals = decimalPlaces;
        return;
      }
      ++wholePlaces;
      // A comma groups when it has a place on both sides: "#,0" does, "0," does not.
      grouped = commaSeen;
      // Once a '0' is seen, later whole places count as mandatory too.
      if (character == '0' || minimumWhole > 0) ++minimumWhole;
    });
  }

  Digits Fit(Digits number) const {
    // Scaling goes first, so that 0.1234 in "0.0%" is rounded as 12.34 and gives 12.3%.
    number.Shift(shift);
    number.Round(decimalPlaces);
    return number;
  }
};

// Walks the section again, replacing places with digits and copying other characters. `wholeLeft`
// counts the whole digits still to write and `placesLeft` the places still to come. For 12345 in
// "0-0" the first place writes 1234 and the second 5, giving 1234-5.
void AppendSection(std::string& out, Digits number, std::string_view pattern) {
  const CustomLayout layout(pattern);
  number = layout.Fit(number);
  const int decimals = std::max(number.Decimals(), layout.minimumDecimals);
  int wholeLeft = std::max(number.WholeDigits(), layout.minimumWhole);
  int placesLeft = layout.wholePlaces;
  int decimalsWritten = 0;
  bool inDecimals = false;
  // The first place takes all the digits that have none of their own.
  const auto fillPlaces = [&] {
    while (wholeLeft > placesLeft) AppendWholeDigit(out, number, --wholeLeft, layout.grouped);
  };

  if (number.negative) out += '-';
  Scan(pattern, [&](char character, bool isLiteral) {
    if (isLiteral || std::string_view("0#.,").find(character) == std::string_view::npos) {
      out += character;
    } else if (character == '.' && !inDecimals) {
      inDecimals = true;
      // For a section such as ".00", which has no whole places, the whole digits are written here.
      fillPlaces();
      if (decimals > 0) out += '.';
    } else if (character == '0' || character == '#') {
      if (!inDecimals) --placesLeft;
      fillPlaces();
      if (inDecimals && decimalsWritten < decimals) out += number.At(-++decimalsWritten);
    }
  });
}

// A section that is missing and one that is empty both come back empty, and AppendCustom treats
// them alike.
std::string_view Section(std::string_view pattern, int index) {
  for (; index > 0; --index) {
    const size_t end = pattern.find(';');
    if (end == std::string_view::npos) return {};
    pattern.remove_prefix(end + 1);
  }
  return pattern.substr(0, pattern.find(';'));
}

void AppendCustom(std::string& out, Digits number, std::string_view pattern) {
  std::string_view section = Section(pattern, 0);
  if (number.negative && !Section(pattern, 1).empty()) {
    section = Section(pattern, 1);
    // The negative section brings its own sign, so the automatic one is turned off.
    number.negative = false;
  }
  // Zero is judged after scaling and rounding: 0.004 in "0.00;-0.00;none" gives none. The fitted
  // copy serves for this test alone; AppendSection fits the number itself, and doing so twice
  // would apply '%' twice.
  if (!CustomLayout(section).Fit(number).IsZero()) return AppendSection(out, number, section);
  AppendSection(out, Digits(0), Section(pattern, Section(pattern, 2).empty() ? 0 : 2));
}

void AppendDigits(std::string& out, const Digits& number, std::string_view format) {
  if (const auto standard = StandardFormat::Parse(format)) return AppendStandard(out, number, *standard);
  AppendCustom(out, number, format);
}

// Recursion writes the high digits first and pads with zeros: 10 with two digits calls itself with
// 0, then adds A, giving 0A.
void AppendHexadecimal(std::string& out, uint64_t number, int minimumDigits, bool upperCase) {
  if (number > 15 || minimumDigits > 1) AppendHexadecimal(out, number >> 4, minimumDigits - 1, upperCase);
  out += (upperCase ? "0123456789ABCDEF" : "0123456789abcdef")[number & 15];
}

// Infinity and NaN have no digits to take apart, so they ignore the format.
void AppendReal(std::string& out, double number, int significant, std::string_view format) {
  if (std::isfinite(number)) return AppendDigits(out, Digits(number, significant), format);
  out += std::isnan(number) ? "NaN" : number < 0 ? "-Infinity" : "Infinity";
}

}  // namespace

void AppendNumber(std::string& out, int64_t number, std::string_view format) {
  const auto standard = StandardFormat::Parse(format);
  if (!standard || standard->letter != 'X') return AppendDigits(out, Digits(number), format);
  // Negative numbers show their two's complement in 64 bits, so -1 gives sixteen F, also when it
  // came in as an int. The case of the letter in the format sets that of the digits.
  AppendHexadecimal(out, static_cast<uint64_t>(number), standard->digits.value_or(1), format[0] == 'X');
}

// The float is widened to double on the way; cutting at 7 digits hides the tail this exposes, as
// in 0.100000001 for 0.1f.
void AppendNumber(std::string& out, float number, std::string_view format) { AppendReal(out, number, 7, format); }

void AppendNumber(std::string& out, double number, std::string_view format) { AppendReal(out, number, 15, format); }
