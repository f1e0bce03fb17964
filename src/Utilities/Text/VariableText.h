#pragma once

#include <optional>
#include <string>
#include <string_view>

// A number that shows beside itself what the next level adds: "10<color=green>(+2)</color>". Both take the format
// of the placeholder that they fill.
struct VariableText {
  std::string defaultAddValueFormat = "<color=green>({0})</color>";
  double value = 0;
  std::optional<double> addValue;
  std::string valueFormat;  // Wraps each of the two numbers, unless empty.

  std::string ToString(std::string_view format = {}) const;
};
