#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "Engine/Core/Math.h"

namespace engine {

class Typeface;
struct Sprite;

// A glyph drawn at one size. `area` is in ems from the pen on the baseline; a blank has no sprite.
struct GlyphPicture {
  const Sprite* sprite = nullptr;
  Rect area;
};

// One character of one typeface. Its measures are ems, so a text breaks alike on every screen.
class Glyph {
 public:
  Glyph(Typeface* face, unsigned index, float advance) : face(face), index(index), advance(advance) {}

  float Advance() const { return advance; }
  float KerningBefore(const Glyph& next) const;
  // Sharp at `pixelsPerEm` or somewhat more, and fattened by `rim` ems. It joins the atlas when first asked for.
  GlyphPicture Picture(float pixelsPerEm, float rim = 0) const;

 private:
  friend class Typeface;
  struct Drawn {
    int pixels, rimSteps;
    GlyphPicture picture;
  };

  Typeface* face;
  unsigned index;
  float advance;
  char32_t kernedAs = 0;  // its character, when it takes part in kerning
  mutable std::vector<Drawn> drawn;
};

// A family in two weights, with the system's fonts behind it for what players type. Fonts live for the whole run.
class Font {
 public:
  // "fonts/ui" is fonts/ui-700.ttf and fonts/ui-900.ttf. "fonts/ui.zh-CN" is fonts/ui-700.zh-CN.ttf and so on, which
  // hold only what differs from "fonts/ui". A path that ends in ".ttf" is that one file for both weights. None, and a
  // log line, when it cannot be read.
  static const Font* Load(std::string_view path);
  // For a file outside the resource folders.
  static const Font* FromBytes(std::string name, std::string bytes);

  // What texts without a font of their own are set in: "fonts/ui" until another is chosen.
  static const Font& Default();
  static void SetDefault(const Font* font);

  // Never none: a character that no font has shows as the font's empty box.
  const Glyph& Find(char32_t character, bool bold) const;
  // How far the baseline lies below the middle of a line, in ems.
  float BaselineDrop() const;

  std::string name;

 private:
  std::shared_ptr<Typeface> weights[2];
  const Font* whole = nullptr;  // has the characters that this one lacks
};

}  // namespace engine
