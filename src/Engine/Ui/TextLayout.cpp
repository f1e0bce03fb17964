/*
 * Read walks the text once, takes the tags off into a Markup and leaves one Letter for each
 * character that remains, measured at scale 1. Break then asks EndOfLine where each line stops and
 * has AddLine place its letters, adding up the size on the way. Break leaves the unscaled advances
 * alone, so it may run again with another width or scale without a new Read. After a Read it has
 * to run before the lines are used, since the old ones still index the old letters.
 */
#include "Engine/Ui/TextLayout.h"

#include <array>
#include <charconv>

#include "Engine/Core/ColorText.h"
#include "Engine/Core/Utf8.h"
#include "Engine/Ui/Font.h"

namespace engine {
namespace {

// In bytes, with both brackets. The search for '>' goes no further, so a longer tag is shown as
// text.
constexpr size_t kLongestTag = 48;
constexpr float kLargestSize = 1000;
// A text that was measured for a rectangle still fits it after the rounding of its anchors.
constexpr float kLineSlack = 0.01f;

// The values of the open tags of one kind. Tags nested deeper than it has room for replace the innermost.
template <class T>
class OpenTags {
 public:
  // The depth counts on past the last place, so that each close still undoes one open: after ten
  // opens, nine closes leave one value in force.
  bool Open(T value) {
    values[std::min(depth++, values.size() - 1)] = value;
    return true;
  }
  bool Close() {
    // A close with nothing open still counts as a tag, so a stray "</b>" is not shown.
    if (depth > 0) --depth;
    return true;
  }
  bool Any() const { return depth > 0; }
  T InnermostOr(T otherwise) const { return depth > 0 ? values[std::min(depth, values.size()) - 1] : otherwise; }

 private:
  std::array<T, 8> values;
  size_t depth = 0;
};

struct Markup {
  // False for what is no tag of ours.
  bool Take(std::string_view tag) {
    if (tag == "b") return bold.Open(true);
    if (tag == "i") return italic.Open(true);
    if (tag == "/b") return bold.Close();
    if (tag == "/i") return italic.Close();
    if (tag == "/size") return size.Close();
    if (tag == "/color") return color.Close();
    if (tag.starts_with("size=")) return TakeSize(Unquoted(tag.substr(5)));
    if (!tag.starts_with("color=")) return false;
    const std::optional<Color> named = ParseColor(Unquoted(tag.substr(6)));
    return named && color.Open(*named);
  }

  bool TakeSize(std::string_view text) {
    float number = 0;
    const auto [end, problem] = std::from_chars(text.data(), text.data() + text.size(), number);
    // The number has to use up the whole value: "12px" and "0" are refused and the tag is shown,
    // while "2000" becomes 1000.
    return problem == std::errc() && end == text.data() + text.size() && number > 0 &&
           size.Open(std::min(number, kLargestSize));
  }

  static std::string_view Unquoted(std::string_view text) {
    return text.size() >= 2 && text.front() == '"' && text.back() == '"' ? text.substr(1, text.size() - 2) : text;
  }

  OpenTags<bool> bold, italic;
  OpenTags<float> size;
  OpenTags<Color> color;
};

bool IsDigit(char32_t c) { return c >= '0' && c <= '9'; }
bool IsLatin(char32_t c) { return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z'); }
bool IsBlank(char32_t c) { return c == ' ' || c == '\n' || c == U'　'; }

// Kana and full-width forms count as well. Hangul does not, which leaves Korean to break at its
// blanks.
bool IsChinese(char32_t c) {
  return (c >= 0x2E80 && c <= 0x30FF) || (c >= 0x3400 && c <= 0x9FFF) || (c >= 0xF900 && c <= 0xFAFF) ||
         (c >= 0xFF00 && c <= 0xFFEF) || (c >= 0x20000 && c <= 0x3FFFF);
}

bool MayBreakBetween(char32_t before, char32_t after) {
  constexpr std::u32string_view kNeverFirst = U"，。、！？：；）》」』】～…—”’%,.!?:;)]";
  constexpr std::u32string_view kNeverLast = U"（《「『【“‘([";
  // Blanks stay with the line before them, so a break comes after the last of a run. A hyphen lets
  // go of a Latin letter but not of a digit, which keeps "-5" whole.
  if (IsBlank(after)) return false;
  if (IsBlank(before) || (before == '-' && IsLatin(after))) return true;
  if (!IsChinese(before) && !IsChinese(after)) return false;
  return kNeverFirst.find(after) == kNeverFirst.npos && kNeverLast.find(before) == kNeverLast.npos;
}

// A number keeps its unit: the "s" of "6 s" and of "6(+1) s" never begins a line.
bool IsUnit(std::span<const TextLayout::Letter> letters, size_t at) {
  const auto isLatin = [&](size_t i) { return i < letters.size() && IsLatin(letters[i].character); };
  // A second letter makes it a word: the "s" of "6 sec" may begin a line.
  if (at < 2 || letters[at - 1].character != ' ' || !isLatin(at) || isLatin(at + 1)) return false;
  return IsDigit(letters[at - 2].character) || letters[at - 2].character == ')';
}

}  // namespace

void TextLayout::Reserve(size_t letterCount) {
  constexpr size_t kUsualLines = 4;
  letters.reserve(letterCount);
  lines.reserve(kUsualLines);
}

void TextLayout::Read(std::string_view text, const TextStyle& newStyle) {
  style = newStyle;
  letters.clear();
  Markup markup;
  for (size_t next = 0; next < text.size();) {
    if (style.tags && text[next] == '<') {
      // Counted from the '<': for "<b>" it is 2, so the name is the one byte between and `next`
      // moves on by 3.
      const size_t length = text.substr(next, kLongestTag).find('>');
      if (length != text.npos && markup.Take(text.substr(next + 1, length - 1))) {
        next += length + 1;
        continue;
      }
    }
    // Kept before Utf8::Next moves `next` past the character.
    const auto byte = static_cast<uint32_t>(next);
    const char32_t character = Utf8::Next(text, next);
    const bool isControl = character < ' ';
    const Glyph& glyph = style.font->Find(isControl ? U' ' : character, markup.bold.InnermostOr(style.bold));
    const float letterSize = markup.size.InnermostOr(style.size);
    // The kerning is known once the right-hand glyph is, so it goes into the advance of the letter
    // before, at that letter's size.
    if (!letters.empty()) letters.back().advance += letters.back().glyph->KerningBefore(glyph) * letters.back().size;
    letters.push_back({.glyph = &glyph,
                       .character = character,
                       .byte = byte,
                       .size = letterSize,
                       .advance = isControl && character != '\t' ? 0 : glyph.Advance() * letterSize,
                       .color = markup.color.InnermostOr(kWhite),
                       .tinted = markup.color.Any(),
                       .italic = markup.italic.InnermostOr(style.italic)});
  }
}

void TextLayout::Break(float width, float newScale) {
  scale = newScale;
  size = {};
  cutAWord = false;
  lines.clear();
  const int count = static_cast<int>(letters.size());
  // EndOfLine returns more than `first` even when a single letter is wider than the line; without
  // that this loop would not end.
  for (int first = 0; first < count; first = lines.back().end) AddLine(first, EndOfLine(first, width));
  // An empty text, or one that ends in a line feed, gets a last line without letters: "a\n" makes
  // two.
  if (count == 0 || letters.back().character == '\n') AddLine(count, count);
}

int TextLayout::EndOfLine(int first, float width) {
  float pen = 0;
  int lastChance = first;
  for (int i = first; i < static_cast<int>(letters.size()); ++i) {
    const Letter& letter = letters[i];
    if (letter.character == '\n') return i + 1;
    pen += letter.advance * scale;
    if (i == first || width == kUnbounded) continue;
    // Noted before the width is tested, so that the overflowing letter may itself begin the next
    // line. With letters 10 wide and a width of 50, "abcd efgh" overflows at the "e", where the
    // pen is at 60, and the line ends at 5, after the blank.
    if (MayBreakBetween(letters[i - 1].character, letter.character) && !IsUnit(letters, i)) lastChance = i;
    // Blanks may hang over the edge, as they are not counted in the line's width.
    if (pen <= width + kLineSlack || IsBlank(letter.character)) continue;
    if (lastChance > first) return lastChance;
    cutAWord = true;
    return i;
  }
  return static_cast<int>(letters.size());
}

void TextLayout::AddLine(int first, int end) {
  float pen = 0, width = 0, largest = first == end ? style.size : 0;
  for (Letter& letter : std::span(letters).subspan(first, end - first)) {
    letter.x = pen;
    pen += letter.advance * scale;
    if (!IsBlank(letter.character)) width = pen;
    largest = std::max(largest, letter.size);
  }
  // With a size of 20, a line height of 1.2 and a drop of 0.3, the line is 24 high and its
  // baseline lies 12 + 6 = 18 below its top.
  const float em = largest * scale, height = em * style.lineHeight;
  lines.push_back({first, end, width, size.y, size.y + height / 2 + em * style.font->BaselineDrop(), size.y + height});
  size = {std::max(size.x, width), size.y + height};
}

}  // namespace engine
