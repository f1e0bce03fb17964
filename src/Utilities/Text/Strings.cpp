/*
 * Helpers for UTF-8 text and Roman numerals. Questions about characters go through decoded code
 * points, while trimming, splitting, replacing and upper-casing compare raw bytes. Trim and
 * WithoutByteOrderMark return views into the caller's text, which must outlive them; the other
 * functions that return text build new strings.
 */
#include "Utilities/Text/Strings.h"

#include <algorithm>
#include <clocale>
#include <cwctype>
#include <utility>

#include "Engine/Core/Log.h"
#include "Engine/Core/Utf8.h"

namespace Utf8 = engine::Utf8;

namespace {

// Every script keeps its ten digits in a row, so the zeros describe them all.
constexpr char32_t kZeros[] = {0x0030, 0x0660, 0x06F0, 0x07C0, 0x0966, 0x09E6, 0x0A66, 0x0AE6, 0x0B66, 0x0BE6,
                               0x0C66, 0x0CE6, 0x0D66, 0x0DE6, 0x0E50, 0x0ED0, 0x0F20, 0x1040, 0x1090, 0x17E0,
                               0x1810, 0x1946, 0x19D0, 0x1A80, 0x1A90, 0x1B50, 0x1BB0, 0x1C40, 0x1C50, 0xA620,
                               0xA8D0, 0xA900, 0xA9D0, 0xA9F0, 0xAA50, 0xABF0, 0xFF10};

bool IsDecimalDigit(char32_t character) {
  // The subtraction is unsigned, so a character below the zero wraps to a huge number and one
  // comparison checks both ends. 0x0669 - 0x0660 is 9: a digit.
  return std::ranges::any_of(kZeros, [character](char32_t zero) { return character - zero < 10; });
}

bool IsAlphanumeric(char32_t character) {
  // Made at the first call and kept. Where the system lacks this locale it stays null, and the
  // current C locale decides instead.
  static const locale_t unicode = newlocale(LC_CTYPE_MASK, "C.UTF-8", nullptr);
  return unicode ? iswalnum_l(character, unicode) : std::iswalnum(character);
}

}  // namespace

bool Extensions_String::IsLetterOrDigit(std::string_view str) {
  return std::ranges::all_of(Utf8::Decode(str), IsAlphanumeric);
}

bool Extensions_String::IsDigit(std::string_view str) {
  return !str.empty() && std::ranges::all_of(Utf8::Decode(str), IsDecimalDigit);
}

int Extensions_String::CountCharacters(std::string_view str, char32_t ch) {
  return static_cast<int>(std::ranges::count(Utf8::Decode(str), ch));
}

std::string_view Extensions_String::Trim(std::string_view str) {
  constexpr std::string_view kWhiteSpace = " \t\r\n\v\f";
  // For blank text the search gives npos, which min turns into the full size. The next search then
  // gives npos too, and npos + 1 is 0, so the result is empty.
  str.remove_prefix(std::min(str.find_first_not_of(kWhiteSpace), str.size()));
  return str.substr(0, str.find_last_not_of(kWhiteSpace) + 1);
}

std::string_view Extensions_String::WithoutByteOrderMark(std::string_view str) {
  constexpr std::string_view kMark = "\xEF\xBB\xBF";
  return str.starts_with(kMark) ? str.substr(kMark.size()) : str;
}

std::string Extensions_String::ToUpper(std::string_view str) {
  std::string upper(str);
  for (char& character : upper) {
    // The bytes of longer UTF-8 sequences lie above this range, so they stay whole.
    if (character >= 'a' && character <= 'z') character -= 'a' - 'A';
  }
  return upper;
}

std::vector<std::string> Extensions_String::Split(std::string_view str, char separator) {
  std::vector<std::string> pieces;
  for (size_t end; (end = str.find(separator)) != std::string_view::npos; str.remove_prefix(end + 1)) {
    pieces.emplace_back(str.substr(0, end));
  }
  pieces.emplace_back(str);
  return pieces;
}

std::string Extensions_String::Join(const std::vector<std::string>& pieces, std::string_view separator) {
  std::string text;
  for (const std::string& piece : pieces) {
    if (&piece != &pieces.front()) text += separator;
    text += piece;
  }
  return text;
}

std::string Extensions_String::Replace(std::string_view str, std::string_view from, std::string_view to) {
  std::string text;
  // An empty `from` would match at 0 without end. The search resumes behind the match, so `to` is
  // not searched itself: "aaa" with "aa" replaced by "b" gives "ba".
  for (size_t at; !from.empty() && (at = str.find(from)) != std::string_view::npos;
       str.remove_prefix(at + from.size())) {
    text.append(str.substr(0, at)).append(to);
  }
  return text.append(str);
}

std::string Extensions_Int::ToRoman(int number) {
  constexpr std::pair<int, std::string_view> kNumerals[] = {
      {1000, "M"}, {900, "CM"}, {500, "D"}, {400, "CD"}, {100, "C"}, {90, "XC"}, {50, "L"},
      {40, "XL"},  {10, "X"},   {9, "IX"},  {5, "V"},    {4, "IV"},  {1, "I"}};
  std::string text;
  // Largest value first, with pairs such as CM as entries of their own: 1994 gives M, CM, XC, IV.
  for (const auto& [value, numeral] : kNumerals) {
    for (; number >= value; number -= value) text += numeral;
  }
  return text;
}

void DebugHelper::LogLongMessage(std::string_view message) {
  constexpr size_t kLineLength = 1000;
  // The test comes last so that an empty message still logs one line.
  do {
    const std::string_view line = Utf8::Substring(message, 0, kLineLength);
    engine::LogInfo(line);
    message.remove_prefix(line.size());
  } while (!message.empty());
}
