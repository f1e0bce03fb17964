#include <gtest/gtest.h>

#include "Engine/Assets/Template.h"
#include "Engine/Draw/Batch.h"
#include "Engine/Draw/SpriteRenderer.h"
#include "Engine/Scenery/SceneryRenderer.h"
#include "support/Frames.h"
#include "support/Pictures.h"

using namespace engine;

namespace {

SceneryRenderer& Show(std::string_view name, float hour = 12) {
  auto& renderer = Spawn<SceneryRenderer>();
  renderer.scenery = Scenery::Load(name);
  renderer.hour = hour;
  return renderer;
}

Picture Look(float cameraX = 0, PixelSize size = {320, 180}, float height = 7.2f) {
  Camera& camera = SpawnCamera(height);
  camera.GetNode().SetLocalPosition({cameraX, 0, 0});
  return Shoot(camera, size);
}

// Of a colour channel, on average, from 0 to 255.
float Difference(const Picture& a, const Picture& b) {
  float sum = 0;
  for (size_t i = 0; i < a.pixels.size(); ++i) sum += std::abs(a.pixels[i] - b.pixels[i]);
  return sum / (a.pixels.size() * 0.75f);
}

TEST(Scenery, APlaceLooksLikeThePictureThatTheBuildComposesOfIt) {
  for (const std::string number : {"002", "006"}) {
    auto& still = Spawn<SpriteRenderer>();
    still.sprite = Sprite::Load("illust/stage/" + number);
    const Picture composed = Look();
    still.GetNode().Destroy();

    SceneryRenderer& place = Show("stage_" + number);
    EXPECT_LT(Difference(Look(), composed), 1.5f) << number;
    place.GetNode().Destroy();
  }
}

TEST(Scenery, APlaceLeavesNoGapAtAnyShapeOfScreenOrPlaceOfCamera) {
  Show("town");
  for (const auto& [size, height, x] : {std::tuple{PixelSize{420, 180}, 7.2f, -40.f}, {{320, 240}, 9.6f, 20.48f}}) {
    const Picture picture = Look(x, size, height);
    for (int column = 0; column < size.width; ++column) {
      ASSERT_GT(picture.At(column, 0).b, 0.2f) << "no sky at " << x << ", column " << column;
      ASSERT_LT(picture.At(column, size.height - 1).b, 0.7f) << "no street at " << x << ", column " << column;
    }
  }
}

TEST(Scenery, LayersFollowTheCameraByTheirDepthAndDriftByThemselves) {
  Scenery scenery;
  for (const float depth : {0.f, 0.25f, 1.f}) {
    scenery.layers.push_back({.depth = depth, .drift = -10, .tiles = {Sprite::Load("ui/lock")}, .reach = 50});
  }
  scenery.layers.push_back({.at = {2000, 0}, .depth = 1, .tiles = {Sprite::Load("ui/lock")}, .reach = 50});
  Spawn<SceneryRenderer>().scenery = &scenery;
  StepSeconds(2);

  Camera& camera = SpawnCamera(7.2f);
  camera.GetNode().SetLocalPosition({4, 0, 0});
  Batch batch;
  batch.Begin(camera.WorldToClip(16 / 9.f));
  World::Root().GetBelow<SceneryRenderer>()->Submit(batch);

  ASSERT_EQ(batch.QuadCount(), 3) << "the last one is out of sight";
  for (int quad = 0; const float x : {3.8f, 2.8f, -0.2f}) {
    const auto corners = batch.Vertices().subspan(4 * quad++, 4);
    EXPECT_NEAR((corners[0].position.x + corners[2].position.x) / 2, x, 0.001f);
  }
}

TEST(Scenery, LooksTheSameInsideAnInterfaceAsInTheWorld) {
  SceneryRenderer& inWorld = Show("town");
  const Picture expected = Look(10);
  inWorld.GetNode().Destroy();

  const auto screen = Template::FromText("screen", R"({"Canvas": {}, "CanvasScaler": {},
      "/backdrop": {"SceneryRenderer": {"scenery": "town", "scroll": 1000, "unitsPerMetre": 1}}})");
  Node& canvas = screen->Instantiate(World::Root());
  World::Step(0);
  EXPECT_LT(Difference(Shoot(*canvas.Get<Camera>(), {320, 180}), expected), 0.5f);
  canvas.Destroy();
}

TEST(Scenery, TheNightIsDarkButForItsLamps) {
  SceneryRenderer& town = Show("town", 22);
  const auto brightness = [] {
    const Picture picture = Look();
    float sum = 0, most = 0;
    for (size_t i = 0; i < picture.pixels.size(); i += 4)
      sum += picture.pixels[i], most = std::max<float>(most, picture.pixels[i]);
    return std::pair{sum / (picture.pixels.size() / 4), most};
  };
  const auto [night, lamp] = brightness();
  town.hour = 24 + 12;
  EXPECT_LT(night, brightness().first / 2);
  EXPECT_GT(lamp, 240);
}

TEST(Scenery, AThingHasLooksAndTwoSidesAndPiecesThatCanBeHidden) {
  const Picture nothing = Look(0, {80, 80}, 4);
  SceneryRenderer& bench = Show("furniture.back.wood.bench");
  const auto look = [] { return Look(0, {80, 80}, 4); };
  const Picture whole = look();

  bench.look = 1;
  EXPECT_GT(Difference(look(), whole), 0.5f);

  bench.look = 0;
  bench.side = SceneryRenderer::Side::Back;
  EXPECT_GT(Difference(look(), whole), 0);
  bench.changes = {{.layer = "bench_0", .hidden = true}};
  EXPECT_EQ(Difference(look(), nothing), 0);

  bench.changes.clear();
  Show("furniture.back.wood.bench").side = SceneryRenderer::Side::Front;
  EXPECT_EQ(Difference(look(), whole), 0);
}

}  // namespace
