#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "Engine/Core/Math.h"
#include "Utilities/Notification/Refresher.h"

namespace engine {
template <class T>
class Class;
}

struct ColorPaletteData {
  std::string code;
  engine::Color color;

  static void Describe(engine::Class<ColorPaletteData>& c);
};

// The interface's colours by code, from assets/text/colorpalette.json, so that a colour is changed in one place. The
// codes also serve as colours in templates and in <color=…> tags.
namespace ColorPalette {

inline Refresher OnChanged;

const std::vector<ColorPaletteData>& colors();  // Loaded on first use.
bool ContainsCode(std::string_view code);
engine::Color GetColor(std::string_view code);  // Magenta, which nobody overlooks, for an unknown code.
void Reload();
void OnAnyColorChanged();

namespace ColorPaletteLoader {

std::string RawColorPaletteString();  // Empty when the file is missing.
std::vector<ColorPaletteData> LoadPalette();

}  // namespace ColorPaletteLoader

}  // namespace ColorPalette
