#pragma once

#include <string>
#include <string_view>

#include "Engine/Draw/Renderer.h"
#include "Engine/Draw/Sprite.h"
#include "Engine/Ui/TextLayout.h"

namespace engine {

// A few bold words centred on a node of the world, sorted and batched like a sprite: damage numbers. It needs no canvas
// and no rectangle, and neither wraps nor reads tags. Its letters take the renderer's `color`.
class WorldText : public Renderer {
 public:
  static void Describe(Class<WorldText>& c);

  const std::string& GetText() const { return text; }
  void SetText(std::string_view value);
  float FontSize() const { return size; }
  void SetFontSize(float value);

  void Submit(Batch& batch) override;
  void FieldsChanged() override { readIn = nullptr; }

  float rim = 0;
  Color rimColor = kBlack;
  float unitsPerMetre = kDesignUnitsPerMetre;  // of `size` and `rim`

 private:
  void DrawLetters(Batch& batch, float rimWidth, Color tint) const;

  std::string text;
  float size = 34;
  TextLayout layout;
  const Font* readIn = nullptr;  // none: the letters are stale
};

}  // namespace engine
