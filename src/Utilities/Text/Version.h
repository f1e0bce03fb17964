#pragma once

#include <array>
#include <compare>
#include <optional>
#include <string>
#include <string_view>

// Two to four numbers joined by dots. A number that is not there is lower than 0, so 1.2 comes before 1.2.0.
struct Version {
  static std::optional<Version> Parse(std::string_view text);
  std::string ToString() const;
  auto operator<=>(const Version&) const = default;

  std::array<int, 4> numbers{0, 0, -1, -1};
};
