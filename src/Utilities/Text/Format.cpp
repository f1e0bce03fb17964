/*
 * Expands placeholders in text patterns. Fill walks the pattern once and hands each placeholder to
 * AppendPlaceholder, which splits it into key, width and format and asks a `find` callback for the
 * argument. FormatList and FormatDic differ in that callback alone. Any failure makes Fill drop
 * what it has built and return the pattern unchanged.
 */
#include "Utilities/Text/Format.h"

#include <charconv>
#include <cstdlib>
#include <optional>

#include "Engine/Core/Utf8.h"
#include "Utilities/Text/Strings.h"

namespace {

constexpr int kWidestColumn = 1000;

// The whole text must be a number: "12a", "+5" and "" all give none.
std::optional<int> ParseWhole(std::string_view text) {
  int number = 0;
  const auto [end, error] = std::from_chars(text.begin(), text.end(), number);
  if (error != std::errc() || end != text.end()) return {};
  return number;
}

// Takes what follows the first `separator` off `text`.
std::optional<std::string_view> CutTail(std::string_view& text, char separator) {
  const size_t at = text.find(separator);
  if (at == std::string_view::npos) return {};
  const std::string_view tail = text.substr(at + 1);
  text = text.substr(0, at);
  return tail;
}

// `find` answers the argument that an index or a name stands for, or none.
template <class Find>
bool AppendPlaceholder(std::string& out, std::string_view placeholder, const Find& find) {
  // The format is cut off before the width, so the comma in {0:#,0} stays in the format.
  const std::string_view format = CutTail(placeholder, ':').value_or("");
  const std::optional<int> width = ParseWhole(Extensions_String::Trim(CutTail(placeholder, ',').value_or("0")));
  const FormatArgument* argument = find(Extensions_String::Trim(placeholder));
  // The bounds limit the padding a pattern can ask for and keep INT_MIN away from std::abs.
  // Nothing has been appended yet.
  if (!argument || !width || *width < -kWidestColumn || *width > kWidestColumn) return false;

  const size_t start = out.size();
  argument->AppendTo(out, format);
  if (*width == 0) return true;
  const int padding = std::abs(*width) - static_cast<int>(engine::Utf8::Length(std::string_view(out).substr(start)));
  // Spaces go in front for a positive width and behind for a negative one: 42 in {0,5} gets three
  // in front. Longer values are not cut.
  if (padding > 0) out.insert(*width > 0 ? start : out.size(), padding, ' ');
  return true;
}

template <class Find>
std::string Fill(std::string_view pattern, const Find& find) {
  std::string out;
  for (size_t i = 0; i < pattern.size(); ++i) {
    const char character = pattern[i];
    if (character != '{' && character != '}') {
      out += character;
    } else if (i + 1 < pattern.size() && pattern[i + 1] == character) {
      out += pattern[++i];
    } else {
      const size_t end = pattern.find('}', i);
      // Catches a lone '}', where `end` is `i` itself, and a '{' that is never closed.
      if (end == i || end == std::string_view::npos) return std::string(pattern);
      if (!AppendPlaceholder(out, pattern.substr(i + 1, end - i - 1), find)) return std::string(pattern);
      i = end;
    }
  }
  return out;
}

}  // namespace

void FormatArgument::AppendTo(std::string& out, std::string_view format) const {
  std::visit(
      [&]<class T>(const T& held) {
        if constexpr (std::is_same_v<T, std::string>) {
          out += held;
        } else if constexpr (std::is_same_v<T, SelfFormatting>) {
          out += held(format);
        } else {
          AppendNumber(out, held, format);
        }
      },
      value);
}

std::string FormatList(std::string_view pattern, std::span<const FormatArgument> arguments) {
  return Fill(pattern, [&](std::string_view key) {
    // As a size_t, -1 is the largest value, so a key that is no number fails the same bounds check
    // as an index that is too high.
    const size_t index = ParseWhole(key).value_or(-1);
    return index < arguments.size() ? &arguments[index] : nullptr;
  });
}

std::string Extensions_String::FormatDic(std::string_view str, const NamedArguments& args) {
  return Fill(str, [&](std::string_view key) -> const FormatArgument* {
    // A name needs its '@'. Other keys fall through to the position in `args`, so {0} is the first
    // pair.
    for (const auto& [name, argument] : args) {
      if (key.starts_with('@') && key.substr(1) == name) return &argument;
    }
    const size_t index = ParseWhole(key).value_or(-1);
    return index < args.size() ? &args[index].second : nullptr;
  });
}
