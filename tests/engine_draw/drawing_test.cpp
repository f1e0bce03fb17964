/*
 * Draws small scenes and checks single pixels, or the numbers of quads and draw calls of the last
 * picture. Most scenes are built from squares that fill the whole view, so a pixel tells which one
 * lies on top. Pixels are counted from the upper left. The world, the pages, the window size and
 * the ambience are shared state, so tests that change the latter two put them back, and several
 * release the pages.
 */
#include <gtest/gtest.h>

#include <chrono>
#include <deque>
#include <functional>

#include "Engine/Assets/Resources.h"
#include "Engine/Draw/AtlasIndex.h"
#include "Engine/Draw/Batch.h"
#include "Engine/Draw/DebugLines.h"
#include "Engine/Draw/ImagePass.h"
#include "Engine/Draw/LineRenderer.h"
#include "Engine/Draw/Pages.h"
#include "Engine/Draw/RenderTarget.h"
#include "Engine/Draw/SpriteRenderer.h"
#include "Engine/Platform/Window.h"
#include "support/Frames.h"
#include "support/LogCapture.h"
#include "support/Pictures.h"

using namespace engine;

namespace {

constexpr Color kRed{1, 0, 0, 1}, kGreen{0, 1, 0, 1}, kBlue{0, 0, 1, 1};

// The camera of these tests sees 2 x 2 units in 20 x 20 pixels.
Picture Shoot() { return ::Shoot(SpawnCamera(2), {20, 20}); }

// At 2 x 2 units it fills the view exactly, so any pixel shows the topmost square.
SpriteRenderer& Square(Color color, Node& parent = World::Root()) {
  auto& square = parent.AddChild("square").Add<SpriteRenderer>();
  square.sprite = &Sprite::White();
  square.mode = SpriteRenderer::Mode::Stretched;
  square.size = {2, 2};
  square.color = color;
  return square;
}

// 20 x 20 pixels: red at the upper left, green at the upper right, blue below.
const Sprite& Flag() {
  std::vector<uint8_t> pixels;
  for (int i = 0; i < 400; ++i) {
    // The pixels run row by row from the top, so the first 200 are the upper ten rows and i % 20
    // is the column.
    const bool upper = i < 200, left = i % 20 < 10;
    // The four flags are red, green, blue and an alpha that is always full.
    for (const bool on : {upper && left, upper && !left, !upper, true}) pixels.push_back(on ? 255 : 0);
  }
  return *Sprite::Make(20, 20, pixels);
}

// Lets a test write straight into the batch from a lambda, in the turn of an ordinary renderer.
class Custom : public Renderer {
 public:
  explicit Custom(std::function<void(Batch&)> draw, bool subtree = false) : draw(std::move(draw)) {
    // A renderer with this set draws those below it itself, through DrawRenderersOf.
    drawsSubtree = subtree;
  }
  void Submit(Batch& batch) override { draw(batch); }

 private:
  std::function<void(Batch&)> draw;
};

TEST(Drawing, ShowsASpriteUprightAndFromBehindMirrored) {
  SpriteRenderer& flag = Square(kWhite);
  flag.sprite = &Flag();
  EXPECT_THAT(Shoot().At(2, 2), LooksLike(kRed));
  EXPECT_THAT(Shoot().At(2, 17), LooksLike(kBlue));
  // Half a turn about y brings the green right side to the left, and the back must not be left
  // out.
  flag.GetNode().SetLocalEuler({0, 180, 0});
  EXPECT_THAT(Shoot().At(2, 2), LooksLike(kGreen));
}

// Each step sets a stronger rule against the one before. Green wins as the later in the tree, red
// by being nearer, green by the higher order, and red again by the sorting layer.
TEST(Drawing, SortsByLayerThenOrderThenDepthThenTreeOrder) {
  SpriteRenderer &red = Square(kRed), &green = Square(kGreen);
  const auto onTop = [] { return Shoot().At(10, 10); };
  EXPECT_THAT(onTop(), LooksLike(kGreen));
  red.GetNode().SetLocalPosition({0, 0, -1});
  EXPECT_THAT(onTop(), LooksLike(kRed));
  red.sortingOrder = -1;
  EXPECT_THAT(onTop(), LooksLike(kGreen));
  green.sortingLayer = SortingLayer::Named("Background");
  EXPECT_THAT(onTop(), LooksLike(kRed));
  red.SetEnabled(false);
  EXPECT_THAT(onTop(), LooksLike(kGreen));
  // The node's layer decides which cameras see it, unlike the sorting layer, which only decides
  // the order.
  green.GetNode().SetLayer(LayerNamed("unseen"));
  EXPECT_THAT(onTop(), LooksLike(kBlack));
}

TEST(Drawing, PaintsEachRendererInItsOwnWayWithinOneCall) {
  // The pixel checked is red on the flag with blue behind it. Tint multiplies and light adds. A
  // fade of 0.25 leaves a quarter red over three quarters blue, a flash mixes towards its colour
  // by its alpha, and glow adds red to the blue behind.
  const struct {
    const char* what;
    void (*paint)(Renderer&);
    Color expected;
  } cases[] = {
      {"tint",
       [](Renderer& r) {
         r.color = {0.5f, 1, 1, 1};
       },
       {0.5f, 0, 0, 1}},
      {"light",
       [](Renderer& r) {
         r.light = {0, 0.5f, 0, 1};
       },
       {1, 0.5f, 0, 1}},
      {"grey", [](Renderer& r) { r.grey = 1; }, {0.3f, 0.3f, 0.3f, 1}},
      {"fade", [](Renderer& r) { r.fade = 0.25f; }, {0.25f, 0, 0.75f, 1}},
      {"flash", [](Renderer& r) { r.flash = kGreen.WithAlpha(0.75f); }, {0.25f, 0.75f, 0, 1}},
      {"glow", [](Renderer& r) { r.glow = 1; }, {1, 0, 1, 1}},
      {"dissolve", [](Renderer& r) { r.dissolve = 1; }, kBlue},
  };
  for (const auto& [what, paint, expected] : cases) {
    // Removes the squares of the last case, which would otherwise lie in this picture too.
    World::Reset();
    Square(kBlue);
    SpriteRenderer& flag = Square(kWhite);
    flag.sprite = &Flag();
    paint(flag);
    EXPECT_THAT(Shoot().At(2, 2), LooksLike(expected)) << what;
    // The two squares differ in their look and picture, but must still share one draw call.
    EXPECT_EQ(LastDrawCounts().calls, 1) << what;
  }
}

TEST(Drawing, LightsAndFogsOnlyWhatAsksForIt) {
  Ambience::Current() = {.light = {1, 0.5f, 0, 1}, .depthFog = {0, 10, kBlue}};
  SpriteRenderer& square = Square(kWhite);
  // Halfway through a fog that reaches from 0 to 10.
  square.GetNode().SetLocalPosition({0, 0, 5});
  EXPECT_THAT(Shoot().At(10, 10), LooksLike(kWhite));
  square.lighting = Lighting::Scenery;
  // White times the light is (1, 0.5, 0), and half of that mixed with half the blue fog gives the
  // expected colour.
  EXPECT_THAT(Shoot().At(10, 10), LooksLike(Color{0.5f, 0.25f, 0.5f, 1}));
  // The ambience is shared, so later tests would be lit by this one.
  Ambience::Current() = {};
}

// The white square would fill the view if it were drawn on its own as well. The black pixels
// beside the clips show that only the host draws it.
TEST(Drawing, AHostDrawsTheRenderersBelowItWithItsClipAndFade) {
  Node& host = World::Root().AddChild("host");
  SpriteRenderer& inside = Square(kWhite, host);
  inside.sortingOrder = 5;
  const auto draw = [&](Batch& batch) {
    // The outer clip reaches from x -1 to 0.6 with round corners. The inner one cuts below y -0.8,
    // and only what lies in both is drawn.
    batch.PushClip({}, {-1, -1, 1.6f, 2}, 0.6f);
    batch.PushClip({}, {-5, -0.8f, 10, 10});
    batch.SetFade(0.5f);
    DrawRenderersOf(inside.GetNode(), batch);
    // The fade and both clips must be undone before the red quad, which lies outside them at x 0.8
    // and is expected in full colour.
    batch.SetFade(1);
    batch.PopClip();
    batch.PopClip();
    batch.Quad(Sprite::White(), {}, {0.8f, -1, 1, 2}, kRed);
  };
  host.Add<Custom>(draw, true);

  const Picture picture = Shoot();
  EXPECT_THAT(picture.At(8, 10), LooksLike(Color{0.5f, 0.5f, 0.5f, 1}));
  EXPECT_THAT(picture.At(16, 10), LooksLike(kBlack)) << "beside the outer clip";
  EXPECT_THAT(picture.At(8, 19), LooksLike(kBlack)) << "below the inner clip";
  EXPECT_THAT(picture.At(0, 0), LooksLike(kBlack)) << "in the round corner";
  EXPECT_THAT(picture.At(19, 10), LooksLike(kRed));
}

TEST(Drawing, ARendererThatFailsSpoilsNothingAfterIt) {
  Spawn<Custom>([](Batch& batch) {
    // The throw leaves this empty clip behind. If it stayed in force, it would cut away the red
    // square that follows.
    batch.PushClip({}, {});
    throw std::runtime_error("burnt");
  });
  Square(kRed);
  LogCapture log;
  EXPECT_THAT(Shoot().At(10, 10), LooksLike(kRed));
  EXPECT_TRUE(log.Has("burnt"));
}

TEST(Drawing, CamerasTakeTurnsInTheirViewportsAndTargetsCanBeShown) {
  Window::SetSize({40, 20});
  Camera& screen = SpawnCamera(2);
  // The right half of the window, 20 x 20 pixels starting at x 20. The left half stays black.
  screen.viewport = {0.5f, 0, 0.5f, 1};
  Camera& preview = SpawnCamera(2);
  // Draws before the screen camera, so the target is filled when the last square shows it.
  preview.order = -1;
  preview.layers = {"preview"};
  preview.target = std::make_shared<RenderTarget>(PixelSize{20, 20});
  SpriteRenderer& flag = Square(kWhite);
  flag.sprite = &Flag();
  flag.GetNode().SetLayer(LayerNamed("preview"));
  Square(kWhite).sprite = &preview.target->AsSprite();

  const Picture picture = CaptureScreen();
  // The picture is already read, so the size can go back before the checks.
  Window::SetSize({1280, 720});
  EXPECT_THAT(picture.At(5, 5), LooksLike(kBlack));
  EXPECT_THAT(picture.At(22, 2), LooksLike(kRed));
  EXPECT_THAT(picture.At(38, 18), LooksLike(kBlue));
}

TEST(Drawing, PassesTheImageThroughAShaderOrPlainlyWhenThatIsMissing) {
  Square(kWhite).sprite = &Flag();
  Camera& camera = SpawnCamera(2);
  camera.pass = std::make_shared<ImagePass>("shaders/shift.frag");
  // A shift by half the picture brings the green right half to the left.
  camera.pass->SetFloat("shift", 0.5f);
  EXPECT_THAT(::Shoot(camera, {20, 20}).At(2, 2), LooksLike(kGreen));

  LogCapture log;
  // Without its shader the pass hands the picture on unchanged, and the log names the file.
  camera.pass = std::make_shared<ImagePass>("shaders/none.frag");
  EXPECT_THAT(::Shoot(camera, {20, 20}).At(2, 2), LooksLike(kRed));
  EXPECT_TRUE(log.Has("shaders/none.frag"));
}

TEST(Drawing, ABlurredStillSoftensEdgesAndKeepsAreas) {
  // The square reaches from x 0 to 2, so its left edge runs through the middle of the still. There
  // the red must be partial, and 20 pixels further right it must be full.
  Square(kRed).GetNode().SetLocalPosition({1, 0, 0});
  Camera* cameras[] = {&SpawnCamera(1)};
  const Picture still = BlurredStill(cameras)->Read();
  const int middle = still.size.width / 2;
  EXPECT_THAT(still.At(middle + 20, 10), LooksLike(kRed));
  EXPECT_NEAR(still.At(middle, 10).r, 0.6f, 0.2f);
}

// The card brings in a second page after the flag has been drawn, and the flag must outlast that.
// The second round starts with no pages at all and must look the same.
TEST(Drawing, PagesComeBackWhenTheArrayGrowsOrIsReleased) {
  Square(kWhite).sprite = &Flag();
  Shoot();
  SpriteRenderer& card = Square(kWhite);
  card.sprite = Sprite::Load("ui/panel_card");
  card.size = {0.8f, 0.8f};
  for (int round = 0; round < 2; ++round) {
    const Picture picture = Shoot();
    EXPECT_THAT(picture.At(1, 1), LooksLike(kRed));
    EXPECT_GT(picture.At(10, 10).g, 0.8f);
    EXPECT_EQ(LastDrawCounts().calls, 1);
    ReleasePages();
  }
}

// After 200 frames without being seen, the card's page gives up its layer. If it kept it, two
// layers would be in use at the end.
TEST(Drawing, APageLongUnseenGivesItsLayerToAnother) {
  ReleasePages();
  SpriteRenderer& square = Square(kWhite);
  square.sprite = Sprite::Load("ui/panel_card");
  Shoot();
  for (int i = 0; i < 200; ++i) Pages::Get().NextFrame();
  square.sprite = &Flag();
  EXPECT_THAT(Shoot().At(2, 2), LooksLike(kRed));
  EXPECT_EQ(Pages::Get().LayersInUse(), 1);
}

TEST(Drawing, AThreadBringsThePagesThatAFrameInViewLacks) {
  Window::SetRenderSize({16, 9});
  const std::string file = AtlasIndex::Parse(*Resources::Read(AtlasIndex::kFile), AtlasIndex::kFile)->pages[0];
  // Renderers keep pointers to these sprites, and a deque does not move its elements when it grows
  // at the end.
  std::deque<Sprite> sprites;
  const auto show = [&](int count) {
    while (std::ssize(sprites) < count) {
      sprites.push_back(Sprite::White());
      // The same file is added anew for each sprite, so each needs a page of its own to be loaded.
      sprites.back().page = Pages::Get().AddFile(file);
      Square(kWhite).sprite = &sprites.back();
    }
  };
  // Draws frames until the number of quads is exact and that of calls small enough, and gives up
  // after 20 seconds so that a missing page fails the test instead of hanging it.
  const auto drawUntil = [](int quads, int calls) {
    const auto isSo = [&] { return LastDrawCounts().quads == quads && LastDrawCounts().calls <= calls; };
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(20);
    while (!isSo() && std::chrono::steady_clock::now() < end) DrawFrame();
    return isSo();
  };
  show(2);
  // Shoot gets the first two pages in before the frames that do not wait.
  Shoot();
  show(5);
  DrawFrame();
  // DrawFrame leaves out the quads whose pages are not there yet.
  EXPECT_LT(LastDrawCounts().quads, 5);
  EXPECT_TRUE(drawUntil(5, 2));
  // What comes later is there soon, and drawn together with the rest after a while.
  show(8);
  EXPECT_TRUE(drawUntil(8, 3));
  EXPECT_TRUE(drawUntil(8, 2));
  ReleasePages();
  Window::SetRenderSize({});
}

TEST(Drawing, WhatLiesBehindSomethingOpaqueIsNotDrawn) {
  Square(kRed);
  Rect area;
  float fade = 1;
  // Reads area and fade by reference, so the lambda below can change the cover between pictures.
  World::Root().AddChild("cover").Add<Custom>([&](Batch& batch) {
    batch.SetFade(fade);
    batch.HideBehind({}, area);
    batch.Quad(Sprite::White(), {}, area, Ink(kGreen));
  });
  const auto quadsOfTwoCameras = [&](Rect covered, float opacity = 1) {
    area = covered;
    fade = opacity;
    CaptureScreen();
    return LastDrawCounts().quads;
  };
  SpawnCamera(2);
  SpawnCamera(2);
  // The cover of the last camera fills the window, so it hides its own red square and all that the
  // first camera drew.
  EXPECT_EQ(quadsOfTwoCameras({-4, -4, 8, 8}), 1);
  // Something half faded hides nothing, so two quads for each of two cameras remain. The same
  // holds below, where the cover reaches only to x 0.
  EXPECT_EQ(quadsOfTwoCameras({-4, -4, 8, 8}, 0.5f), 4);
  EXPECT_EQ(quadsOfTwoCameras({-4, -4, 4, 8}), 4);
}

TEST(Drawing, PicturesLoadedBehindACoverAreWholeWhenItLifts) {
  Square(kWhite).sprite = &Flag();
  SpriteRenderer& card = Square(kWhite);
  card.sprite = Sprite::Load("ui/panel_card");
  card.size = {0.8f, 0.8f};
  // Both pictures are brought in once and then dropped, so they have to be loaded again behind the
  // cover.
  Shoot();
  ReleasePages();

  LoadPicturesBehind(kBlack);
  while (IsLoadingPictures()) {
    DrawFrame();
    // While pictures load, not even those already there may be drawn.
    ASSERT_EQ(LastDrawCounts().calls, 0);
  }
  EXPECT_EQ(Pages::Get().LayersInUse(), 2);
  const Picture picture = Shoot();
  EXPECT_THAT(picture.At(1, 1), LooksLike(kRed));
  EXPECT_GT(picture.At(10, 10).g, 0.8f);
  ReleasePages();
}

TEST(Drawing, AFileThatIsNoPageIsNamedAndStaysClear) {
  Sprite broken = Sprite::White();
  // A shader's text stands in for a page. Its square stays transparent and the log names the file.
  broken.page = Pages::Get().AddFile("shaders/shift.frag");
  Square(kWhite).sprite = &broken;
  LogCapture log;
  EXPECT_THAT(Shoot().At(10, 10), LooksLike(kBlack));
  EXPECT_TRUE(log.Has("shaders/shift.frag: not a whole page"));
  ReleasePages();
}

TEST(Lines, FollowTheirWidthCurve) {
  auto& line = Spawn<LineRenderer>();
  line.points = {{-1, 0, 0}, {1, 0, 0}};
  // The width grows from 0 at the left to 2 at the right. Pixel row 7 lies 0.25 above the line:
  // inside its half width of about 0.92 at column 18, outside that of about 0.13 at column 2.
  line.widthMultiplier = 2;
  line.widthCurve = Curve::Linear(0, 0, 1, 1);
  line.color = kRed;
  const Picture picture = Shoot();
  EXPECT_THAT(picture.At(18, 7), LooksLike(kRed));
  EXPECT_THAT(picture.At(2, 7), LooksLike(kBlack));
}

TEST(Trails, ShowTheWayBehindAndForgetIt) {
  auto& trail = Spawn<TrailRenderer>();
  trail.widthMultiplier = 0.6f;
  for (const float x : {-1.0f, 0.0f, 1.0f}) {
    trail.GetNode().SetLocalPosition({x, 0, 0});
    StepFrames();
  }
  EXPECT_THAT(Shoot().At(3, 10), LooksLike(kWhite));
  // Just past the time a trail lasts, with the node standing still.
  StepSeconds(trail.time + 0.1f);
  EXPECT_THAT(Shoot().At(3, 10), LooksLike(kBlack));
}

}  // namespace

TEST(DebugLines, ShowOnlyWhileTheyAreOnAndForAsLongAsAsked) {
  Camera& camera = SpawnCamera(0.2f);
  const auto middle = [&] { return ::Shoot(camera, {20, 20}).At(10, 10); };
  const auto cross = [](Color color, float seconds) { DebugLines::Line({-1, 0, 0}, {1, 0, 0}, color, seconds); };
  // Asked for while the lines are off, so it never shows, even though its 10 seconds have not
  // passed.
  cross(kBlue, 10);
  DebugLines::SetOn(true);
  cross(kGreen, 0.5f);
  // With 0 seconds it lasts for the current frame only. Shoot does not move time on, so red shows
  // until StepFrames and then green until its half second is over.
  cross(kRed, 0);
  EXPECT_THAT(middle(), LooksLike(kRed));
  StepFrames();
  EXPECT_THAT(middle(), LooksLike(kGreen));
  StepSeconds(0.5f);
  EXPECT_THAT(middle(), LooksLike(kBlack));
}
