/*
 * Loads the palette from its JSON file on first use, keeps it in `loaded` and answers lookups by
 * searching that list. Find serves the palette's own queries and is also given to the engine as
 * its source of colour names, so parsing can come back here in the middle of a load.
 */
#include "Utilities/Palette/ColorPalette.h"

#include <optional>

#include "Engine/Assets/AssetCheck.h"
#include "Engine/Assets/Resources.h"
#include "Engine/Core/ColorText.h"
#include "Engine/Describe/Describe.h"

using engine::Color;

namespace {

constexpr std::string_view kPath = "text/colorpalette.json";
constexpr Color kMagenta{1, 0, 1, 1};

std::optional<std::vector<ColorPaletteData>> loaded;

// Codes must match exactly, and the first entry wins when a code appears twice.
std::optional<Color> Find(std::string_view code) {
  for (const ColorPaletteData& entry : ColorPalette::colors()) {
    if (entry.code == code) return entry.color;
  }
  return {};
}

// The comma gives the call a value to initialise a constant with, so that the registration runs
// during static initialisation.
[[maybe_unused]] const bool namesColors = (engine::SetColorNames(Find), true);
const engine::AssetCheck check(
    "palette", [] { ColorPalette::colors(); }, -20);

}  // namespace

void ColorPaletteData::Describe(engine::Class<ColorPaletteData>& c) { MEMBERS(code, color); }

const std::vector<ColorPaletteData>& ColorPalette::colors() {
  if (loaded) return *loaded;
  loaded.emplace();  // Reading a colour may look a name up, which must not start another load.
  // Until this returns, lookups see the empty list, so one palette entry cannot take its colour
  // from another by code.
  loaded = ColorPaletteLoader::LoadPalette();
  return *loaded;
}

bool ColorPalette::ContainsCode(std::string_view code) { return Find(code).has_value(); }

Color ColorPalette::GetColor(std::string_view code) { return Find(code).value_or(kMagenta); }

// Ends the references that colors() gave out before.
void ColorPalette::Reload() {
  loaded.reset();
  colors();
  OnAnyColorChanged();
}

void ColorPalette::OnAnyColorChanged() { OnChanged.Invoke(); }

std::string ColorPalette::ColorPaletteLoader::RawColorPaletteString() {
  return engine::Resources::Read(kPath).value_or("");
}

std::vector<ColorPaletteData> ColorPalette::ColorPaletteLoader::LoadPalette() {
  std::vector<ColorPaletteData> palette;
  const std::string text = RawColorPaletteString();
  engine::JsonReader reader(engine::Resources::DisplayName(kPath));
  // A missing or empty file counts as an empty palette and skips the parser. A failed parse is
  // logged and drops even the entries read before the error.
  if (text.empty() || engine::ReadJsonText(palette, text, reader)) return palette;
  reader.LogProblems();
  return {};
}
