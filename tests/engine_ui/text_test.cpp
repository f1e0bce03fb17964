/*
 * Tests how text is read, broken into lines, shrunk and counted, and what fonts do when something
 * is missing. Reading turns marked-up text into letters with their own size and colour; breaking
 * then divides those letters into lines for a given width, so it has to come second. Some tests
 * use the layout on its own, others go through a text node whose rectangle sets the width.
 */
#include "Engine/Ui/Text.h"

#include "Engine/Core/Utf8.h"
#include "Engine/Ui/Font.h"
#include "support/Interface.h"
#include "support/LogCapture.h"

using namespace engine;
using Texts = InterfaceTest;

namespace {

// The lines at 20 units, parted by "|". A Hangul syllable or Chinese character is about as wide as that.
std::string Broken(std::string_view text, float width) {
  TextLayout layout;
  layout.Read(text, {.font = &Font::Default(), .size = 20});
  layout.Break(width);
  std::string lines;
  for (const TextLayout::Line& line : layout.Lines()) {
    if (line.first > 0) lines += '|';
    // Spaces and line breaks stay at the end of their line, so joining the parts gives back all
    // the letters; tags are already gone.
    for (int i = line.first; i < line.end; ++i) Utf8::Append(lines, layout.Letters()[i].character);
  }
  return lines;
}

}  // namespace

TEST(TextLayout, EachLanguageBreaksWhereItsReadersExpect) {
  // 85 holds four wide characters of 20. Korean breaks at spaces, Chinese between characters,
  // though a comma may not start a line nor an opening bracket end one. A closing line break
  // leaves an empty last line, and width 0 still puts one letter on each line.
  EXPECT_EQ(Broken("soup of the day", 85), "soup of |the day");
  EXPECT_EQ(Broken("soup in 6 s.", 85), "soup in |6 s.");
  EXPECT_EQ(Broken("a try-me-now pie 2-5", 85), "a try-|me-now |pie 2-5");
  EXPECT_EQ(Broken("오늘 국물은 맛있다", 85), "오늘 |국물은 |맛있다");
  EXPECT_EQ(Broken("今天的湯真好喝", 85), "今天的湯|真好喝");
  EXPECT_EQ(Broken("今天的湯，好喝", 85), "今天的|湯，好喝");
  EXPECT_EQ(Broken("今天的「湯」", 85), "今天的|「湯」");
  EXPECT_EQ(Broken("a\n\nb\n", 85), "a\n|\n|b\n|");
  EXPECT_EQ(Broken("가나다", 0), "가|나|다");
}

TEST(TextLayout, OnlyWellFormedTagsOfOursVanish) {
  // A closing tag without a partner vanishes too. Unknown tags, bad values and unfinished tags
  // stay as text, and a broken byte becomes the replacement character.
  const std::pair<std::string_view, std::string_view> cases[] = {
      {"<b><i>a</i></b><size=30><color=#ff0000>b</color></size>", "ab"},
      {"</b></color>a<b>", "a"},
      {"1 < 2 > 0 <u>", "1 < 2 > 0 <u>"},
      {"<size=big><size=-1><color=nothing><b", "<size=big><size=-1><color=nothing><b"},
      {"\xff<", "\uFFFD<"},
  };
  for (const auto& [text, shown] : cases) EXPECT_EQ(Broken(text, TextLayout::kUnbounded), shown);
}

TEST(TextLayout, ClosingATagBringsBackTheOuterOne) {
  TextLayout layout;
  layout.Read("<color=#ff0000><size=40>a<color=#0000ff><size=10>b</size></color>c</size></color>d",
              {.font = &Font::Default(), .size = 20});
  layout.Break(TextLayout::kUnbounded);
  const auto letters = layout.Letters();
  EXPECT_EQ(letters[1].color, (Color{0, 0, 1, 1}));
  // Closing blue returns to the outer red, and likewise size 10 to 40, rather than to the
  // defaults.
  EXPECT_EQ(letters[2].color, (Color{1, 0, 0, 1}));
  EXPECT_EQ(letters[2].size, 40);
  EXPECT_FALSE(letters[3].tinted);
  // The tallest letter sets the height of the line: 40 * 1.2.
  EXPECT_FLOAT_EQ(layout.Size().y, 48);
}

TEST_F(Texts, ShrinkBeforeAWordIsCutAndGrowBackWhenThereIsRoom) {
  Show(R"("/label": {"at": [0, 0, 100, 60], "Text": {"size": 26, "text": "Adventure"}})");
  Text& label = The<Text>("label");
  ASSERT_GT(label.PreferredWidth(), 100);
  EXPECT_EQ(label.Layout().Lines().size(), 1u);
  // The lower bound makes sure that the text shrinks no further than it has to.
  EXPECT_THAT(label.Layout().Size().x, testing::AllOf(testing::Gt(90), testing::Le(100)));

  label.GetRectTransform().SetSize({200, 60});
  EXPECT_EQ(label.Layout().Scale(), 1);
}

TEST_F(Texts, CountTheCharactersInsideTheirRectangle) {
  Show(R"("/lines": {"at": [0, 0, 65, 50], "Text": {"size": 20, "smallest": 1, "text": "<b>今天的湯</b>真好喝呀"}},
          "/line": {"at": [0, 0, 45, 50], "Text": {"size": 20, "smallest": 1, "wrap": false, "text": "今天的湯"}})");
  // Three characters of 20 fit into 65 and two lines of 24 into 50, which gives 6 of the 8; tags
  // are not counted.
  EXPECT_EQ(The<Text>("lines").VisibleCharacterCount(), 6);
  EXPECT_EQ(The<Text>("line").VisibleCharacterCount(), 2);
}

TEST(Font, WhatIsNoFontGivesNoneAndWhatOursLacksComesFromTheSystem) {
  LogCapture log;
  EXPECT_FALSE(Font::Load("fonts/absent"));
  EXPECT_TRUE(log.Has("fonts/absent-700.ttf"));
  // The length is given because the bytes contain zeros, at which a plain C string would end.
  EXPECT_FALSE(Font::FromBytes("broken", std::string("\0\1\0\0\0\x10", 6)));

  const Font& font = Font::Default();
  // The second is the last Unicode code point, which no font draws, so the first must have come
  // from somewhere other than the same last resort.
  EXPECT_NE(&font.Find(0x9F49, false), &font.Find(0x10FFFF, false));
  EXPECT_TRUE(font.Find(0x9F49, false).Picture(40).sprite);
}
