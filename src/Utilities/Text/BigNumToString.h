#pragma once

#include <cstdint>
#include <string>

// The one way in which amounts are shown: 999, 1.23a, 45.67b … 1.00z, 1.00aa, or 1.23e4 when the player chose
// scientific notation. Digits are cut off, never rounded up, so a price never looks affordable when it is not.
namespace BigNumToString {

std::string ToString_BigNum(int num);
std::string ToString_BigNum(int64_t num);
std::string ToString_BigNum(float num);
std::string ToString_BigNum(double num);

// 1 is "a", 26 "z", 27 "aa".
std::string ToBase26(int myNumber);

}  // namespace BigNumToString
