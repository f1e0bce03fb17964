#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <variant>
#include <vector>

#include "Engine/Core/Enum.h"
#include "Utilities/Text/NumberFormat.h"

// One value for a placeholder, copied: a number, text, bool ("True"), enum (its name), or anything with
// `ToString(format)` or `ToString()`, such as DateTime and VariableText.
class FormatArgument {
 public:
  template <class T>
  FormatArgument(const T& argument) : value(Hold(argument)) {}

  void AppendTo(std::string& out, std::string_view format) const;

 private:
  using SelfFormatting = std::function<std::string(std::string_view format)>;

  template <class T>
  static auto Hold(const T& argument) {
    if constexpr (std::is_same_v<T, bool>) {
      return std::string(argument ? "True" : "False");
    } else if constexpr (std::is_same_v<T, char>) {
      return std::string(1, argument);
    } else if constexpr (std::is_integral_v<T>) {
      return static_cast<int64_t>(argument);
    } else if constexpr (std::is_floating_point_v<T>) {
      return argument;
    } else if constexpr (std::is_enum_v<T>) {
      return std::string(engine::EnumName(argument));
    } else if constexpr (std::is_convertible_v<T, std::string_view>) {
      return std::string(argument);
    } else if constexpr (requires { argument.ToString(std::string_view()); }) {
      return SelfFormatting([argument](std::string_view format) { return argument.ToString(format); });
    } else {
      return std::string(argument.ToString());
    }
  }

  std::variant<int64_t, float, double, std::string, SelfFormatting> value;
};

// Fills placeholders {index[,width][:format]}: "{0}", "{1:00}", "{0:0.##%}", "{0,-42}", "{0:HH:mm}"; "{{" and "}}" are
// braces. NumberFormat.h and DateTime.h list the formats. Patterns come from translators, so one that is malformed or
// asks for a missing argument is no error: it shows itself.
std::string FormatList(std::string_view pattern, std::span<const FormatArgument> arguments);

template <class... Arguments>
std::string Format(std::string_view pattern, const Arguments&... arguments) {
  return FormatList(pattern, std::array<FormatArgument, sizeof...(Arguments)>{FormatArgument(arguments)...});
}

using NamedArguments = std::vector<std::pair<std::string, FormatArgument>>;

namespace Extensions_String {

// The same with placeholders by name: FormatDic("{@gold:N0}", {{"gold", 1200}}).
std::string FormatDic(std::string_view str, const NamedArguments& args);

}  // namespace Extensions_String
