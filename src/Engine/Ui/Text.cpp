/*
 * Turns a string into letters, lines, a fitted size and sprites, and keeps each result until
 * something before it changes. readIn, brokenAt, fittedTo and piecesFor say what each step was
 * last done for; a setter clears the mark of the first step that it touches, and redoing a step
 * clears those after it. Layout() brings the first three up to date, so it has to run before
 * whatever reads fittedTo, such as StartOf and MakePieces.
 */
#include "Engine/Ui/Text.h"

#include <bit>

#include "Engine/Core/Utf8.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Draw/Batch.h"
#include "Engine/Ui/Font.h"

namespace engine {
namespace {

constexpr float kItalicSlant = 0.2f;
constexpr float kSlack = 0.5f;
constexpr int kShrinkSteps = 8;

}  // namespace

DESCRIBE(Text, Graphic, text, font, size, smallest, lineHeight, rim, rimColor, bold, italic, tags, wrap, align, padding,
         SetText);

void Text::SetText(std::string_view value) {
  if (text == value) return;
  text = value;
  MakeRoom();
  Restyled();
}

// Now, so that a list allocates nothing when its cells scroll into sight.
void Text::MakeRoom() {
  // Text never has more characters than bytes, so enough room for the bytes needs no count.
  if (text.size() <= pieces.capacity()) return;
  // Rounded up to a power of two, 100 characters to 128, so that slightly longer texts find room
  // already.
  const size_t count = std::bit_ceil(Utf8::Length(text));
  layout.Reserve(count);
  pieces.reserve(count);
  if (rim > 0) rimPieces.reserve(count);
}

void Text::SetFont(const Font* value) {
  if (std::exchange(font, value) != value) Restyled();
}

void Text::SetFontSize(float value) {
  if (std::exchange(size, value) != value) Restyled();
}

void Text::SetTags(bool value) {
  if (std::exchange(tags, value) != value) Restyled();
}

void Text::SetRim(float width) {
  // A rim moves no letter, so only the pieces are made again: 0 differs from any real scale that
  // Draw is given.
  if (std::exchange(rim, width) != width) piecesFor = 0;
}

void Text::FieldsChanged() { Restyled(); }

void Text::Restyled() {
  readIn = nullptr;
  GetRectTransform().ContentChanged();
}

const Font& Text::GetFont() const { return font ? *font : Font::Default(); }

TextStyle Text::Style() const { return {&GetFont(), size, lineHeight, bold, italic, tags}; }

void Text::ReadLetters() {
  if (readIn == &GetFont()) return;
  readIn = &GetFont();
  layout.Read(text, Style());
  brokenAt = -1;
  fittedTo.reset();
}

void Text::BreakAt(float width, float scale) {
  ReadLetters();
  width = wrap ? std::max(width, 0.f) : TextLayout::kUnbounded;
  if (brokenAt == width && layout.Scale() == scale) return;
  layout.Break(width, scale);
  brokenAt = width;
  // Measuring for PreferredWidth or PreferredHeight comes through here too and overwrites a
  // shrunken layout, so Layout() has to fit it again.
  fittedTo.reset();
}

std::string Text::PlainText() {
  ReadLetters();
  std::string plain;
  for (const TextLayout::Letter& letter : layout.Letters()) Utf8::Append(plain, letter.character);
  return plain;
}

float Text::PreferredWidth() {
  BreakAt(TextLayout::kUnbounded, 1);
  return layout.Size().x + padding.Total().x;
}

float Text::PreferredHeight(float width) {
  BreakAt(width - padding.Total().x, 1);
  return layout.Size().y + padding.Total().y;
}

Vec2 Text::Measure(std::string_view other, float width) const {
  static TextLayout scratch;
  scratch.Read(other, Style());
  scratch.Break(wrap ? width - padding.Total().x : TextLayout::kUnbounded);
  return scratch.Size() + padding.Total();
}

// One line may be taller than a rectangle that was drawn tightly round its letters.
bool Text::Overflows(Vec2 room) const {
  const bool tooTall = layout.Lines().size() > 1 && layout.Size().y > room.y + kSlack;
  return tooTall || layout.CutAWord() || layout.Size().x > room.x + kSlack;
}

const TextLayout& Text::Layout() {
  ReadLetters();
  const Rect area = padding.Shrink(GetRectTransform().LocalRect());
  if (fittedTo == area) return layout;

  BreakAt(area.width, 1);
  for (int step = 1; step <= kShrinkSteps && smallest < 1 && Overflows(area.Size()); ++step) {
    // With smallest at 0.7 the scales are 0.9625, 0.925 and so on down to 0.7, and the first that
    // fits ends the loop. Each is broken anew, since smaller letters wrap elsewhere.
    BreakAt(area.width, Lerp(1.f, smallest, static_cast<float>(step) / kShrinkSteps));
  }
  fittedTo = area;
  piecesFor = 0;
  return layout;
}

bool Text::IsCut() { return !Layout().Letters().empty() && Overflows(fittedTo->Size()); }

float Text::SmallestSize() {
  float smallestLetter = size;
  for (const TextLayout::Letter& letter : Layout().Letters()) {
    if (letter.character > ' ') smallestLetter = std::min(smallestLetter, letter.size);
  }
  return smallestLetter * layout.Scale();
}

int Text::VisibleCharacterCount() {
  int count = 0;
  for (const TextLayout::Line& line : Layout().Lines()) {
    // The first line counts even when it is too tall for the rectangle; later ones count only
    // while their bottom lies inside.
    if (line.first > 0 && line.bottom > fittedTo->height + kSlack) break;
    for (count = line.first; count < line.end; ++count) {
      const TextLayout::Letter& letter = layout.Letters()[count];
      if (!wrap && letter.x + letter.advance * layout.Scale() > fittedTo->width + kSlack) return count;
    }
  }
  return count;
}

// Where the pen starts, on the baseline.
Vec2 Text::StartOf(const TextLayout::Line& line) const {
  const Vec2 spare = fittedTo->Size() - Vec2(line.width, layout.Size().y);
  // Lines are measured down from the top while y goes up, hence the subtraction. In a room 100
  // high, a centred layout of 40 leaves 30 below it, and a baseline at 20 ends up 50 above the
  // lower edge.
  return fittedTo->Min() + spare * align.share + Vec2(0, layout.Size().y - line.baseline);
}

Rect Text::CaretAt(int character) {
  const auto lines = Layout().Lines();
  // Leaving the last line out of the search makes it the answer when no other matches; there must
  // be at least one line. A position equal to a line's end belongs to the next line's start.
  const TextLayout::Line& line =
      *std::find_if(lines.begin(), lines.end() - 1, [character](const auto& each) { return character < each.end; });
  Vec2 pen = StartOf(line);
  if (const int before = std::min(character, line.end) - 1; before >= line.first) {
    pen.x += layout.Letters()[before].x + layout.Letters()[before].advance * layout.Scale();
  }
  return {pen.x, pen.y - (line.bottom - line.baseline), 0, line.bottom - line.top};
}

int Text::CaretNear(Vec2 point) {
  const auto lines = Layout().Lines();
  const TextLayout::Line& line = *std::find_if(lines.begin(), lines.end() - 1, [&](const auto& each) {
    return point.y >= StartOf(each).y - (each.bottom - each.baseline);
  });
  // A wrapped line's end is the next line's start for CaretAt, so the furthest place here is
  // before the line's last letter.
  const int last = &line == &lines.back() ? line.end : line.end - 1;
  for (int i = line.first; i < last; ++i) {
    const TextLayout::Letter& letter = layout.Letters()[i];
    if (point.x < StartOf(line).x + letter.x + letter.advance * layout.Scale() / 2) return i;
  }
  return last;
}

void Text::MakePieces(std::vector<Piece>& made, float pixelsPerUnit, float rimWidth) const {
  for (const TextLayout::Line& line : layout.Lines()) {
    const Vec2 start = StartOf(line);
    for (int i = line.first; i < line.end; ++i) {
      const TextLayout::Letter& letter = layout.Letters()[i];
      const float em = letter.size * layout.Scale();
      const auto [sprite, area] = letter.glyph->Picture(em * pixelsPerUnit, rimWidth / letter.size);
      if (!sprite) continue;
      made.push_back(
          {sprite, {area.x * em, area.y * em, area.width * em, area.height * em}, start + Vec2(letter.x, 0), i});
    }
  }
}

void Text::Draw(Batch& batch, const Placement& place, float pixelsPerUnit) {
  if (text.empty() || color.a <= 0 || size <= 0) return;
  Layout();
  // Has to follow Layout(), which sets piecesFor to 0 when it fits the letters anew.
  if (std::exchange(piecesFor, pixelsPerUnit) != pixelsPerUnit) {
    pieces.clear();
    rimPieces.clear();
    MakePieces(pieces, pixelsPerUnit, 0);
    if (rim > 0) MakePieces(rimPieces, pixelsPerUnit, rim);
  }
  // All rims come first, so that none covers a neighbouring letter.
  if (rim > 0) DrawPieces(batch, place, rimPieces, rimColor.WithAlpha(rimColor.a * color.a), false);
  if (!inkOfAll) {
    DrawPieces(batch, place, pieces, color, true);
  } else if (inkOfAll->a > 0) {
    DrawPieces(batch, place, pieces, inkOfAll->WithAlpha(color.a), false);
  }
}

void Text::DrawPieces(Batch& batch, const Placement& place, const std::vector<Piece>& run, Color plain,
                      bool tagged) const {
  const Ink plainInk(plain);
  for (const Piece& piece : run) {
    const TextLayout::Letter& letter = layout.Letters()[piece.letter];
    // Leans the upward axis: a point 10 above the baseline moves 2 to the right.
    const Placement atPen(place.At(piece.pen), place.x, letter.italic ? place.y + place.x * kItalicSlant : place.y);
    // A tag's colour keeps its own alpha, multiplied by the text's, so fading the text fades it
    // too.
    batch.Quad(*piece.sprite, atPen, piece.area,
               tagged && letter.tinted ? Ink(letter.color.WithAlpha(letter.color.a * plain.a)) : plainInk);
  }
}

}  // namespace engine
