#pragma once

#include <string>
#include <string_view>
#include <vector>

// Texts are UTF-8; a character is a code point.
namespace Extensions_String {

bool IsLetterOrDigit(std::string_view str);  // In any script. True for the empty text.
bool IsDigit(std::string_view str);          // In any script. False for the empty text.
int CountCharacters(std::string_view str, char32_t ch);

std::string_view Trim(std::string_view str);
std::string_view WithoutByteOrderMark(std::string_view str);
std::string ToUpper(std::string_view str);                             // Of a to z only.
std::vector<std::string> Split(std::string_view str, char separator);  // Empty pieces are kept.
std::string Join(const std::vector<std::string>& pieces, std::string_view separator);
std::string Replace(std::string_view str, std::string_view from, std::string_view to);

}  // namespace Extensions_String

namespace Extensions_Int {

std::string ToRoman(int number);  // Empty for zero and below.

}  // namespace Extensions_Int

namespace DebugHelper {

// In lines of 1,000 characters, because a phone's log cuts off longer ones.
void LogLongMessage(std::string_view message);

}  // namespace DebugHelper
