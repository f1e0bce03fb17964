/*
 * Compares where nodes end up with places worked out from the keys that describe them. A place is
 * left, top, width and height, counted from the upper left of the screen. Single nodes come first,
 * then groups that keep to a part of the screen, then rows, columns and grids that arrange their
 * children. Several tests change a node afterwards and look again, either after a frame or after
 * an explicit layout pass.
 */
#include "Engine/Ui/LayoutGroup.h"
#include "Engine/Ui/Text.h"
#include "support/Interface.h"
#include "support/LogCapture.h"

using namespace engine;
using Place = std::vector<float>;
using Layout = InterfaceTest;

TEST_F(Layout, ShortKeysPlaceANodeAsOnAPage) {
  // The parent spans 100 to 500 across and 50 to 250 down. A size alone centres the child: 100 +
  // (400 - 100) / 2 + 5 = 255 with the shift. The order of the keys does not matter, but an edge
  // such as "right" overrides the left that "at" gives. The empty row would fit at 8 + 8 = 16, and
  // minSize widens it to 70.
  const std::pair<std::string_view, Place> cases[] = {
      {R"("TouchArea": {})", {100, 50, 400, 200}},
      {R"("at": [10, 20, 30, 40])", {110, 70, 30, 40}},
      {R"("at": [10, 20, 30, 40], "pivot": [1, 0])", {110, 70, 30, 40}},
      {R"("size": [100, 50], "shift": [5, 10])", {255, 135, 100, 50}},
      {R"("right": 10, "bottom": 20, "size": 30)", {460, 200, 30, 30}},
      {R"("inset": [1, 2, 3, 4])", {101, 52, 396, 194}},
      {R"("left": 10, "right": 30, "top": 0, "height": 20)", {110, 50, 360, 20}},
      {R"("at": [10, 20, 192], "Image": {"sprite": "ui/cloche"})", {110, 70, 192, 176}},
      {R"("size": [80, 44], "at": [10, 20])", {110, 70, 80, 44}},
      {R"("size": 56, "at": [0, 0], "right": 0)", {444, 50, 56, 56}},
      {R"("size": "fit", "right": 0, "top": 0, "minSize": [70, 0], "Row": {"padding": 8})", {430, 50, 70, 16}},
  };
  for (const auto& [keys, place] : cases) {
    Show(Concat(R"("/parent": {"at": [100, 50, 400, 200], "/child": {)", keys, "}}"));
    EXPECT_EQ(PlaceOf("child"), place) << keys;
  }
}

TEST_F(Layout, GroupsKeepToTheirCornerOnEveryShapeOfScreen) {
  Show(R"("/corner": {"keep": "bottom right", "/button": {"at": [1180, 620, 80, 80]}},
          "/window": {"keep": "center", "at": [160, 92, 960, 540]})");
  Window::SetSize({1680, 720});
  StepFrames();
  // The button keeps its distance of 20 from the right and lower edges: 1680 - 20 - 80 = 1580.
  EXPECT_EQ(PlaceOf("button"), (Place{1580, 620, 80, 80}));
  EXPECT_EQ(PlaceOf("window"), (Place{360, 92, 960, 540}));

  Window::SetSize({960, 720});
  StepFrames();
  // The narrow screen scales everything by 960 / 1280 = 0.75, margins included: 960 - 15 - 60 =
  // 885.
  EXPECT_EQ(PlaceOf("button"), (Place{885, 645, 60, 60}));
  // The window's centre lay 2 below the middle, now 1.5: 360 + 1.5 - 202.5 = 159.
  EXPECT_EQ(PlaceOf("window"), (Place{120, 159, 720, 405}));
}

TEST_F(Layout, AMistakeInAShortKeyIsToldWithItsLine) {
  LogCapture log;
  Show("\n\"/a\": {\"at\": [1]},\n\"/b\": {\"keep\": \"upper left\"}");
  EXPECT_TRUE(log.Has("canvas:2:") && log.Has("canvas:3:")) << log.Text();
}

TEST_F(Layout, MovingTheNodeMovesTheRectangleAndBothFollowTheirParent) {
  Show(R"("/parent": {"at": [0, 0, 400, 200], "/hidden": {"active": false, "right": 0, "top": 0, "size": 20}},
          "/other": {"at": [500, 0, 100, 100]})");
  auto& hidden = The<RectTransform>("hidden");
  At("hidden").SetLocalPosition(At("hidden").LocalPosition() + Vec3(-5, 0, 0));
  // The position is that of the centre relative to the parent's upper right corner, with y
  // upwards: -10 at first, then -15 after the move.
  EXPECT_EQ(hidden.AnchoredPosition(), Vec2(-15, -10));

  The<RectTransform>("parent").SetOffsets({0, -200}, {600, 0});
  // An inactive node follows as well: 600 - 5 - 20 = 575.
  EXPECT_EQ(PlaceOf("hidden"), (Place{575, 0, 20, 20}));

  At("hidden").SetActive(true);
  At("hidden").SetParent(*canvas);
  // The new parent keeps the anchoring, not the place on the screen: 1280 - 5 - 20 = 1255.
  EXPECT_EQ(PlaceOf("hidden"), (Place{1255, 0, 20, 20}));
}

TEST_F(Layout, ARowSharesSpareRoomAndClosesTheGapOfAHiddenChild) {
  Show(R"("/row": {"at": [0, 0, 300, 60], "Row": {"spacing": 10, "padding": 5},
            "/a": {"size": 40}, "/b": {"grow": 1}, "/c": {"grow": 3}, "/dot": {"loose": true, "at": [1, 1, 5, 5]}})");
  EXPECT_EQ(PlaceOf("a"), (Place{5, 10, 40, 40}));
  // 300 less padding, gaps and the fixed 40 leaves 230, shared 1 to 3 as 57.5 and 172.5. The loose
  // dot takes no part in this.
  EXPECT_EQ(PlaceOf("b"), (Place{55, 5, 57.5, 50}));
  EXPECT_EQ(PlaceOf("c"), (Place{122.5, 5, 172.5, 50}));
  EXPECT_EQ(PlaceOf("dot"), (Place{1, 1, 5, 5}));

  At("b").SetActive(false);
  // An index past the end puts the node last.
  At("a").SetSiblingIndex(9);
  StepFrames();
  // With one gap left, 290 - 40 - 10 = 240 goes to the only growing child.
  EXPECT_EQ(PlaceOf("c"), (Place{5, 5, 240, 50}));
  EXPECT_EQ(PlaceOf("a"), (Place{255, 10, 40, 40}));
}

TEST_F(Layout, ALongerTextPushesEverythingAboveItOpenInOneGo) {
  Show(R"("/list": {"at": [0, 0, 200], "Column": {},
            "/card": {"Row": {"padding": 10}, "/icon": {"size": 20}, "/words": {"Text": {"size": 20, "text": "one"}}},
            "/next": {"height": 30}})");
  // One line of size 20 is 24 high: 24 + 20 of padding + 30 = 74.
  EXPECT_EQ(PlaceOf("list"), (Place{0, 0, 200, 74}));

  The<Text>("words").SetText("mmmmmm mmmmmm mmmmmm");
  // A single pass must carry the change from the text through the card to the list, without a
  // frame in between.
  RectTransform::LayOutNow();
  // Three lines of 24 make 72, so the card grows to 92, and the list to 122.
  EXPECT_EQ(PlaceOf("words"), (Place{30, 10, 160, 72}));
  EXPECT_EQ(PlaceOf("next"), (Place{0, 92, 200, 30}));
  EXPECT_EQ(PlaceOf("list"), (Place{0, 0, 200, 122}));
}

TEST_F(Layout, AGridTakesAsManyColumnsAsFitOrFillsItsRowsSideways) {
  // The last brace closes the grid into which the cells are spliced.
  const std::string cells = R"("/a": {"inset": 0}, "/b": {"inset": 0}, "/c": {"inset": 0}})";
  Show(R"("/grid": {"at": [0, 0, 130], "Grid": {"cell": [50, 40], "spacing": 10}, )" + cells);
  // Two columns need 110 and three 170, so a width of 130 holds two and the third cell starts a
  // new row.
  EXPECT_EQ(PlaceOf("b"), (Place{60, 0, 50, 40}));
  EXPECT_EQ(PlaceOf("c"), (Place{0, 50, 50, 40}));
  EXPECT_EQ(PlaceOf("grid")[3], 90);

  Show(R"("/grid": {"at": [0, 0], "Grid": {"cell": [50, 40], "spacing": 10, "rows": 2}, )" + cells);
  // With a fixed number of rows the cells run down first, so the third opens the second column.
  EXPECT_EQ(PlaceOf("c"), (Place{60, 0, 50, 40}));
  EXPECT_EQ(PlaceOf("grid"), (Place{0, 0, 110, 90}));
}

TEST_F(Layout, AShelfTakesASecondRowBeforeItScrollsAndAPageIsFilled) {
  const std::string cells = R"("/a": {"inset": 0}, "/b": {"inset": 0}, "/c": {"inset": 0}})";
  const auto thirdOnAShelf = [&](std::string_view size) {
    Show(Concat(R"("/strip": {"at": [0, 0, )", size, R"(], "/shelf": {"left": 0, "width": "fit",
                 "Grid": {"cell": [50, 40], "spacing": 10, "shelf": true}, )",
                cells, "}"));
    return PlaceOf("c");
  };
  // Two rows need 90 and do not fit into 60, so the shelf stays at one row and runs past the
  // strip.
  EXPECT_EQ(thirdOnAShelf("120, 60"), (Place{120, 0, 50, 40}));
  // Now two rows fit, and one row of 170 would not fit the width of 120.
  EXPECT_EQ(thirdOnAShelf("120, 100"), (Place{60, 0, 50, 40}));
  // All three fit side by side, so the second row stays unused despite the room.
  EXPECT_EQ(thirdOnAShelf("180, 100"), (Place{120, 0, 50, 40}));

  Show(R"("/page": {"at": [0, 0, 110, 150], "Grid": {"cell": [50, 40], "spacing": 10, "fill": true}, )" + cells);
  // The cells stretch to fill the page: (150 - 10) / 2 = 70 high, so the second row starts at 80.
  EXPECT_EQ(PlaceOf("c"), (Place{0, 80, 50, 70}));
}
