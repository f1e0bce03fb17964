/*
 * Checks that a part cut from a tagged line is valid on its own. Positions count visible
 * characters only, and tags that cover the part are opened and closed within it.
 */
#include <gtest/gtest.h>

#include "Engine/Core/ColorText.h"
#include "Utilities/Palette/ColorPalette.h"
#include "Utilities/Text/TaggedString.h"

namespace {

// Where two tags overlap a part, each run closes its own tags. Unknown, wrongly nested or unclosed
// tags stay visible text and are counted, so cutting "<b>a" after two characters gives "<b".
TEST(RichText, APartOfALineHasItsTagsOpenedAndClosed) {
  const struct {
    const char* line;
    const char* visible;
    int start, length;
    const char* part;
  } cases[] = {
      {"a<b>bc</b>d", "abcd", 1, 2, "<b>bc</b>"},
      {"a<b>bc</b>d", "abcd", 2, 2, "<b>c</b>d"},
      {"a<b>bc</b>d", "abcd", 4, 0, ""},
      {"감자<i>수프</i>", "감자수프", 1, 2, "자<i>수</i>"},
      {"<color=red>a<size=20>b</size></color>", "ab", 0, 2, "<color=red>a</color><size=20><color=red>b</color></size>"},
      {"a<br>b<", "a<br>b<", 1, 3, "<br"},
      {"<b>a<i>b</b></i>", "<b>a<i>b</b></i>", 0, 2, "<b"},
      {"<b>open", "<b>open", 3, 4, "open"},
      {"shut</b>", "shut</b>", 0, 4, "shut"},
  };
  TaggedString text;
  for (const auto& [line, visible, start, length, part] : cases) {
    text.SetText(line);
    EXPECT_EQ(text.RawString(), visible);
    EXPECT_EQ(text.Substring(start, length), part) << line;
    EXPECT_EQ(TaggedString(text.ToString()).RawString(), visible);
    // Starting at the end with length 0 is allowed; reaching one character past it throws.
    EXPECT_THROW(text.Substring(0, text.RawStringLength() + 1), std::out_of_range);
  }
}

TEST(RichText, APaletteCodeIsResolvedInPartsOfALineToo) {
  const std::string opening = "<color=" + engine::ToHex(ColorPalette::GetColor("text_red")) + ">";
  const TaggedString text("<color=text_red>hot</color>");
  EXPECT_EQ(text.ToString(), opening + "hot</color>");
  EXPECT_EQ(text.Substring(0, 1), opening + "h</color>");
}

}  // namespace
