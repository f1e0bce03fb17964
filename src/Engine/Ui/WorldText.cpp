#include "Engine/Ui/WorldText.h"

#include "Engine/Describe/Describe.h"
#include "Engine/Draw/Batch.h"
#include "Engine/Platform/Window.h"
#include "Engine/Tree/Node.h"
#include "Engine/Ui/Font.h"
#include "Engine/Ui/Measures.h"

namespace engine {
namespace {

// The node's scale is left out of the letters' sharpness, or a number that pops would fill the atlas with sizes.
constexpr float kRoomToGrow = 1.25f;

}  // namespace

DESCRIBE(WorldText, Renderer, text, size, rim, rimColor, unitsPerMetre, SetText);

void WorldText::SetText(std::string_view value) {
  if (text == value) return;
  text = value;
  readIn = nullptr;
}

void WorldText::SetFontSize(float value) {
  if (std::exchange(size, value) != value) readIn = nullptr;
}

void WorldText::Submit(Batch& batch) {
  if (text.empty() || size <= 0 || color.a <= 0) return;
  if (readIn != &Font::Default()) {
    readIn = &Font::Default();
    layout.Read(text, {.font = readIn, .size = size, .bold = true, .tags = false});
    layout.Break(TextLayout::kUnbounded);
  }
  // The rim lies under the whole letter, so it fades first, or it would show through as mud.
  const float alpha = color.a * fade;
  if (rim > 0) DrawLetters(batch, rim, rimColor.WithAlpha(rimColor.a * alpha * alpha));
  DrawLetters(batch, 0, color.WithAlpha(alpha));
}

void WorldText::DrawLetters(Batch& batch, float rimWidth, Color tint) const {
  const Placement place = Placement(GetNode().WorldMatrix()).Scaled(1 / unitsPerMetre, 1 / unitsPerMetre);
  const float pixelsPerEm = size * kRoomToGrow * static_cast<float>(Window::RenderSize().height) / kDesignSize.y;
  const Ink ink(tint);
  for (const TextLayout::Line& line : layout.Lines()) {
    for (int i = line.first; i < line.end; ++i) {
      const TextLayout::Letter& letter = layout.Letters()[i];
      const auto [sprite, area] = letter.glyph->Picture(pixelsPerEm, rimWidth / size);
      const Vec2 pen(letter.x - line.width / 2, layout.Size().y / 2 - line.baseline);
      if (sprite) batch.Quad(*sprite, place.Inner(pen, {size, 0}, {0, size}), area, ink);
    }
  }
}

}  // namespace engine
