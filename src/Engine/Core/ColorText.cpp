/*
 * Turns colour text into channels and back. ParseColor cuts the text at '@', sends the part before
 * it to FromHex or FromName, and lets the number after it replace the alpha. Plain names are kept
 * as hex digits, so they pass through FromHex too. Text that cannot be read gives none, not a
 * default colour.
 */
#include "Engine/Core/ColorText.h"

#include <charconv>
#include <cstdio>
#include <utility>

namespace engine {
namespace {

ColorNames& Palette() {
  static ColorNames names;
  return names;
}

std::optional<Color> FromHex(std::string_view digits) {
  if (digits.size() != 3 && digits.size() != 6 && digits.size() != 8) return {};
  // Three digits give one to a channel, six or eight give two; alpha stays 1 unless eight are
  // given.
  const size_t step = digits.size() == 3 ? 1 : 2;
  float channels[4] = {1, 1, 1, 1};
  for (size_t i = 0; i < digits.size() / step; ++i) {
    const char* first = digits.data() + i * step;
    unsigned value = 0;
    // Reading stops at the first character that is no hex digit, so "1g" ends one short and the
    // whole colour is refused.
    if (std::from_chars(first, first + step, value, 16).ptr != first + step) return {};
    channels[i] = static_cast<float>(value) / (step == 1 ? 15.0f : 255.0f);
  }
  return Color{channels[0], channels[1], channels[2], channels[3]};
}

std::optional<Color> FromName(std::string_view name) {
  static constexpr std::pair<std::string_view, std::string_view> kPlain[] = {
      {"white", "fff"},     {"black", "000"},   {"clear", "00000000"}, {"red", "f00"},     {"green", "1d7434"},
      {"blue", "00f"},      {"yellow", "ff0"},  {"cyan", "0ff"},       {"magenta", "f0f"}, {"orange", "ffa500"},
      {"purple", "800080"}, {"grey", "808080"}, {"lime", "0f0"},       {"brown", "a52a2a"}};
  // An empty std::function would throw when called. The palette goes first, so it can redefine a
  // plain name.
  if (Palette()) {
    if (const auto color = Palette()(name)) return color;
  }
  for (const auto& [plain, hex] : kPlain) {
    if (plain == name) return FromHex(hex);
  }
  return {};
}

}  // namespace

std::optional<Color> ParseColor(std::string_view text) {
  const size_t at = text.find('@');
  const std::string_view hue = text.substr(0, at);
  const auto color = hue.starts_with('#') ? FromHex(hue.substr(1)) : FromName(hue);
  if (!color || at == text.npos) return color;

  float alpha = 0;
  const char* end = text.data() + text.size();
  const auto [stop, error] = std::from_chars(text.data() + at + 1, end, alpha);
  if (error != std::errc() || stop != end) return {};
  return color->WithAlpha(Clamp01(alpha));
}

std::string ToHex(Color color) {
  const auto byte = [](float channel) { return static_cast<int>(std::lround(Clamp01(channel) * 255)); };
  char text[16];
  std::snprintf(text, sizeof text, "#%02X%02X%02X%02X", byte(color.r), byte(color.g), byte(color.b), byte(color.a));
  return text;
}

void SetColorNames(ColorNames names) { Palette() = std::move(names); }

}  // namespace engine
