/*
 * Renders small interfaces and judges them by the pixels on the screen and by the number of quads
 * drawn. Capture stores a picture that Pixel and Count then read, so it has to be called again
 * after every change that is to be seen. Coordinates start at the upper left of a 1280 by 720
 * screen. Pure red and blue are used throughout because they are easy to tell apart from blended
 * edges.
 */
#include "Engine/Draw/Sprite.h"
#include "Engine/Ui/Canvas.h"
#include "Engine/Ui/Image.h"
#include "Engine/Ui/Text.h"
#include "support/Interface.h"
#include "support/Pictures.h"

using namespace engine;

namespace {

constexpr Color kRed{1, 0, 0, 1}, kBlue{0, 0, 1, 1};

class InterfacePicture : public InterfaceTest {
 protected:
  void Capture() { picture = CaptureScreen(); }
  Color Pixel(int x, int y) const { return picture.At(x, y); }

  // Compares exactly, so softened edge pixels that mix two colours are left out of the count.
  int Count(Color color) const {
    int count = 0;
    for (int y = 0; y < 720; ++y) {
      for (int x = 0; x < 1280; ++x) count += Pixel(x, y) == color;
    }
    return count;
  }

  Picture picture;
};

}  // namespace

TEST_F(InterfacePicture, LaterNodesCoverEarlierOnesWithinClipAndGroupAlpha) {
  Show(R"("ColorArea": {"color": "#00f"},
          "/frame": {"at": [100, 100, 100, 100], "ClipArea": {"radius": 30}, "/big": {"inset": -50, "ColorArea": {"color": "#f00"}}},
          "/faded": {"at": [300, 100, 50, 50], "CanvasGroup": {"alpha": 0.5}, "/a": {"ColorArea": {"color": "#f00"}},
            "/clear": {"at": [30, 30, 20, 20], "CanvasGroup": {"alpha": 2}, "/a": {"ColorArea": {"color": "#f00"}}}},
          "/after": {"at": [400, 100, 50, 50], "ColorArea": {"color": "#f00"}})");
  Capture();
  EXPECT_THAT(Pixel(150, 105), LooksLike(kRed));
  EXPECT_THAT(Pixel(150, 95), LooksLike(kBlue));
  // Inside the frame's box but cut by its rounding: the corner's centre is at (130, 130), about 38
  // away, and the radius is 30.
  EXPECT_THAT(Pixel(103, 103), LooksLike(kBlue));
  EXPECT_THAT(Pixel(320, 120), LooksLike(Color{0.5f, 0, 0.5f, 1}));
  // Nested group alphas multiply, 0.5 * 2 = 1, so this part is fully red inside a half transparent
  // group.
  EXPECT_THAT(Pixel(340, 140), LooksLike(kRed));
  // Neither the clip nor the alpha of the earlier siblings may carry over to this one.
  EXPECT_THAT(Pixel(420, 120), LooksLike(kRed));
}

TEST_F(InterfacePicture, AnOpaquePictureHidesWhatLiesBehindItOnceItHasOne) {
  Show(R"("ColorArea": {"color": "#f00"}, "/still": {"inset": 0, "OpaqueImage": {}})");
  // Without a sprite the image covers nothing, so the red behind it must still be drawn.
  Capture();
  EXPECT_THAT(Pixel(640, 360), LooksLike(kRed));
  The<Image>("still").SetSprite(&Sprite::White());
  Capture();
  // One quad means that the red area was skipped altogether, not merely painted over.
  EXPECT_EQ(LastDrawCounts().quads, 1);
}

TEST_F(InterfacePicture, AFillGrowsTheWayItIsNamed) {
  using enum Image::Fill;
  // Which of the points near the upper left, upper right, lower right and lower left corner show at 40 %.
  const std::pair<Image::Fill, std::string_view> cases[] = {
      {Right, "x..x"}, {Left, ".xx."}, {Up, "..xx"}, {Down, "xx.."}, {Clockwise, ".xx."}, {Anticlockwise, "x..x"}};
  Show(
      R"("ColorArea": {"color": "#00f"}, "/bar": {"at": [0, 0, 100, 100], "ColorArea": {"color": "#f00", "fillAmount": 0.4}})");
  for (const auto& [fill, expected] : cases) {
    The<Image>("bar").fill = fill;
    Capture();
    std::string shown;
    // The points lie 10 from the edges, well away from the 40 % border. Turning fills start at the
    // top: 40 % is 144 degrees, which takes in the corners at 45 and 135 but not those at 225 and
    // 315.
    for (const auto& [x, y] : {std::pair{10, 10}, {90, 10}, {90, 90}, {10, 90}})
      shown += Pixel(x, y) == kRed ? 'x' : '.';
    EXPECT_EQ(shown, expected) << static_cast<int>(fill);
  }
}

TEST_F(InterfacePicture, ATextStandsInTheWorldWithItsRimAndShowsWhatItIsSetTo) {
  SpawnCamera(7.2f);
  static const auto label = Template::FromText("label", R"({"scale": 0.01, "Canvas": {"space": "World"},
    "Text": {"size": 40, "bold": true, "wrap": false, "smallest": 1, "rim": 4, "rimColor": "#00f"}})");
  Text& text = *label->Instantiate(World::Root()).Get<Text>();
  text.SetText("<color=#ff0000>8</color>");
  Capture();
  // Serves as the measure for the longer text, so the test does not depend on the exact shape of
  // the glyph.
  const int oneDigit = Count(kRed);
  EXPECT_GT(oneDigit, 100);
  EXPECT_GT(Count(kBlue), 100);

  text.SetText("<color=#ff0000>888</color>");
  Capture();
  // Half a digit of tolerance leaves room for edges that fall differently on the pixels, yet two
  // or four digits would fail.
  EXPECT_NEAR(Count(kRed), 3 * oneDigit, oneDigit / 2);
}

TEST_F(InterfacePicture, ALongListIsSeenAndTouchedWhereItShowsAndDrawsLittleElse) {
  static const auto cell = Template::FromText("cell", R"({"size": 100, "ColorArea": {"color": "#f00"}})");
  const std::pair<std::string_view, int> cases[] = {{R"("Column": {}, "size": [100, "fit"])", 100 * 300},
                                                    {R"("Row": {}, "size": ["fit", 100])", 300 * 100},
                                                    {R"("Grid": {"cell": 100}, "height": "fit")", 300 * 300}};
  for (const auto& [list, pixels] : cases) {
    // Removes the cells of the previous case, which would otherwise be counted too.
    World::Reset();
    Show(Concat(R"("/view": {"at": [0, 0, 300, 300], "ClipArea": {}, "/list": {)", list, "}}"));
    // Every third cell and the last hundred are hidden, which leaves 600. Hidden ones take no
    // room, so the red must fill the view without gaps.
    for (int i = 0; i < 1000; ++i) cell->Instantiate(At("list")).SetActive(i % 3 != 0 && i < 900);
    StepFrames();
    Capture();
    EXPECT_EQ(Count(kRed), pixels) << list;
    // Far below the 600 active cells, so those outside the clip must not be drawn.
    EXPECT_LE(LastDrawCounts().quads, 20) << list;
    // This y counts from the bottom: 720 - 570 = 150, the middle of the view.
    EXPECT_TRUE(Input::NodeAt({150, 570})) << list;
  }
}
