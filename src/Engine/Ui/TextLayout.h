#pragma once

#include <limits>
#include <span>
#include <string_view>
#include <vector>

#include "Engine/Core/Math.h"

namespace engine {

class Font;
class Glyph;

struct TextStyle {
  const Font* font = nullptr;
  float size = 22;
  float lineHeight = 1.2f;  // times the largest size on the line
  bool bold = false;
  bool italic = false;
  bool tags = true;  // <b>, <i>, <size=N>, <color=name or #RRGGBBAA>; anything else between < and > is shown
};

// Turns a text into letters and the letters into lines. It draws nothing and keeps its memory from text to text.
// Korean and Latin lines break between words, Chinese ones between characters but never before a comma or full stop.
class TextLayout {
 public:
  static constexpr float kUnbounded = std::numeric_limits<float>::infinity();

  struct Letter {
    const Glyph* glyph;
    char32_t character;
    uint32_t byte;  // where it begins in the text
    float size;
    float advance;  // at scale 1
    float x;        // from the start of its line, scaled
    Color color;    // of its tag
    bool tinted, italic;
  };
  struct Line {
    int first, end;               // its letters, with the blanks and the line feed that close it
    float width;                  // without them
    float top, baseline, bottom;  // downward from the top of the text
  };

  void Reserve(size_t letterCount);
  void Read(std::string_view text, const TextStyle& style);
  // `scale` multiplies every size.
  void Break(float width, float scale = 1);

  std::span<const Letter> Letters() const { return letters; }
  std::span<const Line> Lines() const { return lines; }
  Vec2 Size() const { return size; }
  float Scale() const { return scale; }
  // True when a word was too long for a line of its own.
  bool CutAWord() const { return cutAWord; }

 private:
  int EndOfLine(int first, float width);
  void AddLine(int first, int end);

  TextStyle style;
  std::vector<Letter> letters;
  std::vector<Line> lines;
  Vec2 size{};
  float scale = 1;
  bool cutAWord = false;
};

}  // namespace engine
