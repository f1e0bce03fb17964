/*
 * Listens to the palette's refresher through Observer; each redraw looks `colorCode` up again and
 * sets the result on the node's graphic, if it has one.
 */
#include "Utilities/Palette/ColorPaletteComp.h"

#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Graphic.h"
#include "Utilities/Palette/ColorPalette.h"

REGISTER_CLASS(ColorPaletteComp);

void ColorPaletteComp::Describe(engine::Class<ColorPaletteComp>& c) {
  c.Base<Observer>();
  MEMBERS(colorCode);
  c.Validate(&ColorPaletteComp::CheckCode);
}

Refresher* ColorPaletteComp::refresher() { return &ColorPalette::OnChanged; }

void ColorPaletteComp::OnChanged() {
  // A code that the palette lacks comes out as GetColor's magenta.
  if (auto* graphic = GetNode().Get<engine::Graphic>()) graphic->SetColor(ColorPalette::GetColor(colorCode));
}

// An empty code is left for the screen to set.
std::string ColorPaletteComp::CheckCode() const {
  return colorCode.empty() || ColorPalette::ContainsCode(colorCode) ? "" : "the palette has no \"" + colorCode + "\"";
}
