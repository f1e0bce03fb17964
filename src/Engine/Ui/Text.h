#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "Engine/Ui/Graphic.h"
#include "Engine/Ui/TextLayout.h"

namespace engine {

struct Sprite;

// Words in a rectangle, with the tags of TextStyle. They wrap, then shrink, and only then run over the edge.
// Setting what it already has costs one comparison; letters are placed when somebody looks.
class Text : public Graphic {
 public:
  static void Describe(Class<Text>& c);
  Text() { takesTouches = false; }

  const std::string& GetText() const { return text; }
  void SetText(std::string_view value);
  // Without its tags: what the player reads.
  std::string PlainText();

  const Font& GetFont() const;
  // None: whatever Font::Default() is.
  void SetFont(const Font* value);
  float FontSize() const { return size; }
  void SetFontSize(float value);
  bool IsBold() const { return bold; }
  void SetTags(bool value);
  float Rim() const { return rim; }
  // The width of the rim round every letter; 0 for none.
  void SetRim(float width);

  // On one line, and wrapped at a width; both unshrunk and with the padding.
  float PreferredWidth() override;
  float PreferredHeight(float width) override;
  float PreferredHeight() { return PreferredHeight(GetRectTransform().Size().x); }
  // The same for another text in this one's style.
  Vec2 Measure(std::string_view other, float width = TextLayout::kUnbounded) const;
  // How many characters, tags not counted, lie inside the rectangle.
  int VisibleCharacterCount();
  // Even at its smallest it runs over the edge, or breaks inside a word.
  bool IsCut();

  // Of its smallest letter, as it is shown now.
  float SmallestSize();

  // As it is shown now.
  const TextLayout& Layout();
  // The line before that character, in the node's space, and the other way round.
  Rect CaretAt(int character);
  int CaretNear(Vec2 localPoint);

  void Draw(Batch& batch, const Placement& place, float pixelsPerUnit) override;
  void FieldsChanged() override;

  Color rimColor = kBlack;
  // Set while a picture is taken only to be measured: every letter is drawn in this. A clear one leaves just the rims.
  static inline const Color* inkOfAll = nullptr;

 private:
  struct Piece {
    const Sprite* sprite;
    Rect area;  // from the pen
    Vec2 pen;
    int letter;
  };

  TextStyle Style() const;
  void Restyled();
  void MakeRoom();
  void ReadLetters();
  void BreakAt(float width, float scale);
  bool Overflows(Vec2 room) const;
  Vec2 StartOf(const TextLayout::Line& line) const;
  void MakePieces(std::vector<Piece>& made, float pixelsPerUnit, float rimWidth) const;
  void DrawPieces(Batch& batch, const Placement& place, const std::vector<Piece>& run, Color plain, bool tagged) const;

  std::string text;
  const Font* font = nullptr;
  float size = 22;
  float smallest = 0.7f;  // the share of its size down to which it shrinks; 1 keeps it as it is
  float lineHeight = 1.2f;
  float rim = 0;
  bool bold = false, italic = false, tags = true, wrap = true;
  Alignment align{{0, 0.5f}};
  Insets padding;

  // Each step is kept until something before it changes.
  TextLayout layout;
  const Font* readIn = nullptr;  // none: the letters are stale
  float brokenAt = -1;
  std::optional<Rect> fittedTo;
  float piecesFor = 0;  // pixels per unit
  std::vector<Piece> pieces, rimPieces;
};

}  // namespace engine
