/*
 * Checks the arithmetic behind the drawing without looking at a picture: where a batch puts its
 * quads, how a camera converts points, and how index and PNG files are read. A batch collects four
 * vertices for each quad, and the tests turn two opposite corners back into a rectangle. The file
 * tests also feed in broken data and check that it is refused with a message.
 */
#include <glm/common.hpp>
#include <glm/geometric.hpp>

#include "Engine/Draw/AtlasIndex.h"
#include "Engine/Draw/Batch.h"
#include "support/LogCapture.h"
#include "support/Pictures.h"

using namespace engine;

namespace {

// Vertices 0 and 2 of each group of four are opposite corners.
Rect QuadAt(const Batch& batch, int index) {
  return Rect::FromCorners(batch.Vertices()[index * 4].position, batch.Vertices()[index * 4 + 2].position);
}

// 80 x 80 with a shadow that reaches 10 further, and corners of 30 from the shadow's edge.
const Sprite kCard{.size = {80, 80}, .drawn = {-10, -10, 100, 100}, .slice = {30, 30, 30, 30}, .uvHigh = {1, 1}};

TEST(Batch, NineSliceKeepsCornersAndBleedAndShrinksThemWhenItMust) {
  Batch batch;
  // The shadow adds 10 on each side, so the whole spans -10 to 310 by -10 to 110. With corners of
  // 30, the middle quad starts at 20 and is 260 x 60.
  batch.Sliced(kCard, {}, {0, 0, 300, 100}, {});
  ASSERT_EQ(batch.QuadCount(), 9);
  EXPECT_EQ(QuadAt(batch, 0), (Rect{-10, -10, 30, 30}));
  EXPECT_EQ(QuadAt(batch, 4), (Rect{20, 20, 260, 60}));
  // The corner takes 30 of the 100 drawn pixels.
  EXPECT_NEAR(batch.Vertices()[4 * 4].uv.x, 0.3f, 1e-5f);

  // Begin empties the batch, so the count starts again.
  batch.Begin(Mat4(1));
  batch.Sliced(kCard, {}, {0, 0, 10, 100}, {});
  ASSERT_EQ(batch.QuadCount(), 6);
  // With its shadow the card is 30 wide, too little for two corners of 30. Each shrinks to 15 and
  // the middle column vanishes, which leaves six quads. The height has room and keeps its 30.
  EXPECT_EQ(QuadAt(batch, 1), (Rect{5, -10, 15, 30}));
}

TEST(Batch, AFillCutsThePictureInsteadOfSqueezingIt) {
  Batch batch;
  batch.Stretched(kCard, {}, {0, 0, 160, 80}, {}, {0, 0, 0.5f, 1});
  // Stretched to double width, the card and its shadow span 200 from -20. The fill keeps the left
  // 100 of it and the left half of the picture.
  EXPECT_EQ(QuadAt(batch, 0), (Rect{-20, -10, 100, 100}));
  EXPECT_NEAR(batch.Vertices()[2].uv.x, 0.5f, 1e-5f);
  batch.Sliced(kCard, {}, {0, 0, 160, 80}, {}, {0, 0, 0, 1});
  EXPECT_EQ(batch.QuadCount(), 1) << "an empty fill shows not even the shadow";
}

TEST(Batch, TilesScrollAndEndAtTheArea) {
  const Sprite tile{.size = {10, 10}, .drawn = {0, 0, 10, 10}, .uvHigh = {1, 1}};
  Batch batch;
  // A scroll of -0.75 wraps round to 0.25, so the first tile begins a quarter in and shows 7.5. A
  // whole tile follows, and the last 2.5 are cut at the edge of the area.
  batch.Tiled(tile, {}, {0, 0, 20, 10}, {}, {10, 10}, {-0.75f, 0});
  ASSERT_EQ(batch.QuadCount(), 3);
  EXPECT_EQ(QuadAt(batch, 0), (Rect{0, 0, 7.5f, 10}));
  EXPECT_EQ(QuadAt(batch, 2), (Rect{17.5f, 0, 2.5f, 10}));
  // Tiles this small would need a huge number of quads, so a single one is added instead.
  batch.Tiled(tile, {}, {0, 0, 20, 10}, {}, {1e-9f, 1e-9f});
  EXPECT_EQ(batch.QuadCount(), 4);
}

// Takes one point through every conversion and back, for a flat and a perspective camera that is
// moved, turned and limited to part of the window.
TEST(Camera, ConversionsRaysAndTheMatrixAgree) {
  for (const bool flat : {true, false}) {
    Camera& camera = SpawnCamera(8);
    camera.orthographic = flat;
    camera.viewport = {0.25f, 0, 0.5f, 1};
    camera.GetNode().SetLocalPosition({1, 2, -10});
    camera.GetNode().SetLocalEuler({10, -5, 3});
    const Vec3 point(2, 1, 0.5f), screen = camera.WorldToScreen(point);

    EXPECT_LT(glm::distance(camera.ScreenToWorld(screen), point), 1e-4f);
    const Ray ray = camera.ScreenToRay(screen);
    EXPECT_LT(glm::distance(ray.At(ray.HitPlane(point, {0, 0, 1}).value()), point), 1e-3f);
    EXPECT_TRUE(ray.HitBox(point - 0.01f, point + 0.01f));
    EXPECT_FALSE(ray.HitBox(point + Vec3(0.1f, 0, 0), point + Vec3(1, 1, 0)));
    // This plane lies behind the camera, which stands at z -10.
    EXPECT_FALSE(ray.HitPlane({0, 0, -30}, {0, 0, 1}));
    // Clip coordinates divided by w run from -1 to 1, and halving and adding 0.5 makes them view
    // coordinates from 0 to 1.
    const Vec4 clip = camera.WorldToClip(camera.Aspect()) * Vec4(point, 1);
    EXPECT_LT(glm::distance(Vec2(clip) / clip.w / 2.0f + 0.5f, Vec2(camera.WorldToView(point))), 1e-5f);
  }
}

TEST(Camera, ScreenPointsCountFromTheLowerLeft) {
  // Eight units over 720 pixels are 90 pixels each, so y 2 lies 180 above the middle at 360.
  EXPECT_EQ(SpawnCamera(8).WorldToScreen({0, 2, 3}), Vec3(640, 540, 3));
}

const std::string kHead = "pages\t1024\t3\t1\npictures/0.page\n";

TEST(AtlasIndex, TurnsUpperLeftMeasuresIntoThoseOfTheWorld) {
  // The picture covers rows 256 to 512 of 1024 from the top, so its lower edge is at 0.5 from
  // below. The pivot lies 20 below the top of the 60 drawn rows, so 40 of them lie beneath it.
  const auto index = AtlasIndex::Parse(kHead + "card\t0\t0\t256\t512\t256\t100\t60\t10\t20\t10\t1\t2\t3\t4\n", "index");
  const Sprite& card = index.value().sprites.at(0);
  EXPECT_EQ(card.size, Vec2(80, 40));
  EXPECT_EQ(card.DrawnAboutPivot(), (Rect{-10, -40, 100, 60}));
  EXPECT_EQ(card.slice.top, 2);
  EXPECT_EQ(card.uvLow, Vec2(0, 0.5f));
}

TEST(AtlasIndex, SaysWhereABrokenFileIsWrong) {
  // The message must name the line with the fault. The length of 6 keeps the zero bytes that would
  // end a plain C string. In the last case 1020 + 8 passes the page's edge at 1024.
  const std::pair<std::string, const char*> cases[] = {
      {"", "index:1: not an index"},
      {std::string("\x89PNG\0\0", 6), "index:1: not an index"},
      {"pages\t65536\t3\t1\n", "index:1: pages must be 1024"},
      {"pages\t1024\t3\t2000000000\na\n", "index:2: the file is cut short"},
      {kHead + "card\t0\t0\t0\t8", "index:3: a picture is a name and 14 numbers"},
      {kHead + "card\t0\t0\t0\t8\t8\tnan\t8\t0\t0\t0\t0\t0\t0\t0\n", "index:3: a picture is"},
      {kHead + "card\t1\t0\t0\t8\t8\t8\t8\t0\t0\t0\t0\t0\t0\t0\n", "index:3: there is no such page"},
      {kHead + "card\t0\t1020\t0\t8\t8\t8\t8\t0\t0\t0\t0\t0\t0\t0\n", "index:3: the picture lies outside"},
  };
  for (const auto& [text, message] : cases) {
    LogCapture log;
    EXPECT_FALSE(AtlasIndex::Parse(text, "index"));
    EXPECT_TRUE(log.Has(message)) << log.Text();
  }
}

TEST(Sprite, AMissingOneIsLoggedOnceAndAHugeOneIsRefused) {
  LogCapture log;
  EXPECT_FALSE(Sprite::Load("no/such/picture"));
  EXPECT_FALSE(Sprite::Load("no/such/picture"));
  // The second attempt fails as well, but adds no second line.
  EXPECT_EQ(log.Text(), "No picture \"no/such/picture\"\n");
  EXPECT_FALSE(Sprite::MakeFromCoverage(2000, 1, std::vector<uint8_t>(2000)));
}

TEST(Picture, SurvivesPngAndRefusesOneThatIsCutShort) {
  // The second pixel is half transparent, to show that its colour comes back unchanged.
  const Picture picture{{2, 1}, {255, 0, 0, 255, 0, 60, 0, 128}};
  const std::vector<uint8_t> png = picture.ToPng();
  EXPECT_EQ(Picture::FromPng(png, "whole").value().pixels, picture.pixels);

  LogCapture log;
  // The last 20 bytes hold the closing chunk of 12 and the end of the chunk before it.
  EXPECT_FALSE(Picture::FromPng(std::span(png).first(png.size() - 20), "cut.png"));
  EXPECT_TRUE(log.Has("cut.png: not a usable PNG"));
}

}  // namespace
