#pragma once

#include <cstdint>
#include <string>
#include <string_view>

// Numbers as text, the same in every language: '.' before decimals, ',' between thousands.
//
//   (none), G   1234.5         N2   1,234.50       F0   1235       D3   007       P1   12.5 %       X2   0A
//   custom      0 a digit, # a digit unless it is a leading or trailing zero, ',' thousands, '%' times 100, anything
//               else itself; "+0;-0;0" gives positive, negative and zero their own patterns.
//
// A float counts as 7 significant digits and a double as 15, so 0.1f * 3 reads "0.3". Halves round away from zero.
void AppendNumber(std::string& out, int64_t number, std::string_view format = {});
void AppendNumber(std::string& out, float number, std::string_view format = {});
void AppendNumber(std::string& out, double number, std::string_view format = {});
inline void AppendNumber(std::string& out, int number, std::string_view format = {}) {
  AppendNumber(out, int64_t{number}, format);
}

template <class Number>
std::string FormatNumber(Number number, std::string_view format = {}) {
  std::string text;
  AppendNumber(text, number, format);
  return text;
}
