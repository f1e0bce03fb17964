#pragma once

#include <cstdint>
#include <string>
#include <string_view>

// 64-bit integers in the digits 0-9 and A-Z. A text may be in either case and have blanks around it; one that is
// empty, holds anything else or does not fit throws std::invalid_argument.
namespace Base36Converter {

std::string Encode(int64_t value);
int64_t Decode(std::string_view value);

// 1 when `valueA` is the smaller one, -1 when it is the larger, 0 when they are equal.
int Compare(std::string_view valueA, std::string_view valueB);

// For a text that is already trimmed and in upper case.
bool WouldOverflow(std::string_view value);

}  // namespace Base36Converter
