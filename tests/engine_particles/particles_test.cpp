/*
 * Reads effects from JSON text and checks the particles they give, the faults that are refused and
 * the systems that play them. Small helpers wrap the text of a few layers into a whole effect, and
 * a system's quads are read back from a batch as their middles. Effects are measured in hundredths
 * of a world unit. Particles are listed from the oldest to the youngest within a layer, so the
 * last one is the youngest.
 */
#include <glm/geometric.hpp>

#include "Engine/Draw/Batch.h"
#include "Engine/Draw/SpriteRenderer.h"
#include "Engine/Particles/EffectLibrary.h"
#include "Engine/Particles/ParticleSystem.h"
#include "support/Frames.h"
#include "support/LogCapture.h"
#include "support/Pictures.h"

using namespace engine;

namespace {

constexpr Color kRed{1, 0, 0, 1}, kBlue{0, 0, 1, 1};

// The effect "it" among these, whose main colour is red.
const Effect* Read(const std::string& effects) {
  // The returned effects belong to their libraries, so these are kept until the program ends. A
  // deque does not move them when another is added.
  static std::deque<EffectLibrary> libraries;
  const std::string file = R"({"colors": {"main": "#F00", "light": "#FFF"}, "effects": {)" + effects + "}}";
  libraries.emplace_back().AddFile("file", Json::Parse(file).value());
  // Gives null when the effect is missing or has a fault, and the reason is in the log.
  return libraries.back().Get("it");
}

const Effect* OfLayers(const std::string& layers) {
  return Read(R"("it": {"width": 100, "layers": [)" + layers + "]}");
}

ParticleSystem& Playing(const std::string& layers) {
  auto& system = Spawn<ParticleSystem>();
  system.effect = OfLayers(layers);
  system.varies = false;
  system.Play();
  return system;
}

// Submits straight into a batch, without a camera. The middle of a quad is halfway between two
// opposite corners.
std::vector<Vec2> Middles(ParticleSystem& system) {
  Batch batch;
  system.Submit(batch);
  std::vector<Vec2> middles;
  const auto corners = batch.Vertices();
  for (size_t i = 0; i < corners.size(); i += 4)
    middles.emplace_back((corners[i].position + corners[i + 2].position) / 2.0f);
  return middles;
}

// The numbers are those of the player in which the effects were drawn.
TEST(Particles, FlyAsTheirFormulasSay) {
  // The count follows from the times. In the stream after the stop, births come every 0.1 until
  // 1.05, and at 1.33 with a life of 0.55 those from 0.8, 0.9 and 1.0 are left.
  const struct {
    const char *what, *layer;
    double now, stop;
    size_t count;
    Vec2 position, right;  // of the youngest
  } cases[] = {
      {"thrown",
       R"({"count": 3, "apart": 0.1, "life": [1, 2], "angle": [-130, 60], "around": 20, "speed": [200, 600], "drag": 4, "gravity": 400, "along": true, "ease": "out", "size": [40, 30, 0], "vary": 0.3})",
       0.5,
       kForever,
       3,
       {77.02f, 103.80f},
       {15.51f, 28.19f}},
      {"a stream",
       R"({"rate": 10, "delay": 0.2, "life": 0.55, "area": [100, 40], "sides": 30, "sway": [5, 2], "turn": [-20, 20], "spin": [-90, 90], "flip": [1, 3]})",
       3.03,
       kForever,
       6,
       {-12.30f, -9.43f},
       {30.41f, -7.34f}},
      {"a stream after the stop",
       R"({"rate": 10, "life": 0.55, "speed": 100})",
       1.33,
       1.05,
       3,
       {-30.38f, 12.88f},
       {32.00f, 0.00f}},
      {"a row that comes again",
       R"({"count": 4, "row": true, "apart": 0.05, "every": 0.3, "life": 0.4, "area": [200, 0], "stretch": [1, 2], "flat": 0.3, "at": [5, -20]})",
       100.07,
       kForever,
       6,
       {80.00f, -20.00f},
       {33.60f, 0.00f}},
      {"an orbit that leaves",
       R"({"count": 3, "stay": "grow", "life": 0.7, "orbit": [40, 10, 1.5], "size": [20, 30, 20]})",
       2.09,
       2,
       3,
       {12.76f, -9.48f},
       {17.67f, 0.00f}},
      {"sent home",
       R"({"count": 2, "life": 1, "home": 3, "speed": 300, "ease": "in"})",
       0.8,
       kForever,
       2,
       {-6.19f, -155.44f},
       {32.00f, 0.00f}},
      {"at the stop",
       R"({"on": "stop", "delay": 0.1, "life": 0.5, "at": "target", "ease": "snap", "size": [0, 90]})",
       2.2,
       2,
       1,
       {300.00f, 0.00f},
       {53.14f, 0.00f}},
  };
  for (const auto& expected : cases) {
    std::vector<Particle> particles;
    // The state at a moment is worked out directly from now and stop, without stepping through
    // earlier frames.
    AddParticles(OfLayers(expected.layer)->layers[0], 0, {.now = expected.now, .stop = expected.stop}, particles);
    // The row that comes again at 100.07 has all four of the wave from 99.9 and the last two of
    // the wave from 99.6, which makes six.
    ASSERT_EQ(particles.size(), expected.count) << expected.what;
    // The expected values are rounded to two decimals.
    EXPECT_LT(glm::distance(particles.back().position, expected.position), 0.02f) << expected.what;
    EXPECT_LT(glm::distance(particles.back().right, expected.right), 0.02f) << expected.what;
  }
}

// An effect that is like another takes over its fields and layers and replaces what it names
// itself, even the part inside an inherited layer. Inherited layers come first.
TEST(Effects, TakeOverFromOneAnotherAndLendTheirColours) {
  const Effect* effect = Read(R"(
      "piece": {"layers": [{"size": 10, "at": [4, 0], "delay": 1, "color": "main 50"}]},
      "base": {"shake": 1, "sound": "thud", "parts": {"bit": "star"}, "layers": [{"part": "bit"}]},
      "it": {"like": "base", "shake": 2, "colors": {"main": "#00F"}, "parts": {"bit": "leaf"},
             "layers": [{"use": "piece", "scale": 2, "at": [1, 1], "delay": 1}]})");
  ASSERT_TRUE(effect);
  EXPECT_EQ(effect->shake, 2);
  EXPECT_EQ(effect->sound, "thud");
  EXPECT_EQ(effect->layers.at(0).parts[0].sprite->name, "effect/leaf");
  const EffectLayer& used = effect->layers.at(1);
  // The borrowed layer takes the main colour of the effect that uses it, here blue.
  EXPECT_EQ(used.color.At(0), kBlue.WithAlpha(0.5f));
  EXPECT_EQ(used.size.At(0), 20);
  // The scale applies before the shift: 4 * 2 + 1 and 0 * 2 + 1. The delays add up to 2.
  EXPECT_EQ(used.at, Vec2(9, 1));
  EXPECT_EQ(used.delay, 2);
}

TEST(Effects, WithAFaultAreRefusedWithItsPlace) {
  const std::pair<const char*, const char*> cases[] = {
      {R"("other": {})", "No effect \"it\""},
      {"\n\"it\": {\"layers\": [{\"sise\": 3}]}", "file:2: it.sise: is no field"},
      {R"("it": {"like": "it"})", "is like itself"},
      {R"("it": {"layers": [{"use": "it"}, {"use": "it"}]})", "uses itself"},
      {R"("it": {"layers": [{"use": "gone"}]})", "no effect \"gone\""},
      {R"("it": {"layers": [{"part": "gone"}]})", "no part \"gone\""},
      {R"("it": {"layers": [{"color": []}]})", "no colour"},
      {R"("it": {"layers": [{"life": 0}]})", "life must be above 0"},
      {R"("it": {"layers": [{"every": 1e-9}]})", "every is too short"},
      {R"("it": {"layers": [{"on": "stop", "rate": 3}]})", "must end by itself"},
  };
  for (const auto& [text, message] : cases) {
    LogCapture log;
    EXPECT_FALSE(Read(text));
    EXPECT_TRUE(log.Has(message)) << log.Text();
  }
}

TEST(ParticleSystem, LastsUntilStoppedAndThenUntilItsClosingLayersAreGone) {
  ParticleSystem& system = Playing(R"({"rate": 10, "life": 0.3}, {"on": "stop", "delay": 0.5, "life": 0.2})");
  // Births come every 0.1 and live 0.3, so those from 999.8, 999.9 and 1000.0 are there.
  system.Advance(1000.05f);
  EXPECT_TRUE(system.IsEmitting());
  EXPECT_EQ(system.LiveCount(), 3);
  system.Stop();
  // The stream has died out, but the closing layer starts only 0.5 after the stop. The system must
  // count as alive with no particle to show.
  system.Advance(0.4f);
  EXPECT_EQ(system.LiveCount(), 0);
  EXPECT_TRUE(system.IsAlive());
  // Now 0.71 after the stop, just past the closing layer's delay of 0.5 and life of 0.2.
  system.Advance(0.31f);
  EXPECT_FALSE(system.IsAlive());
}

// The first layer's particle stays where it was born, at x 0. The second follows the node to its
// last place, 100 / 10.
TEST(ParticleSystem, LeavesBehindWhatItThrewAndTakesAlongWhatStays) {
  ParticleSystem& system = Playing(R"({"life": 2}, {"stay": "fade"})");
  for (int frame = 0; frame <= 100; ++frame) {
    system.GetNode().SetLocalPosition({frame / 10.0f, 0, 0});
    StepFrames();
  }
  const std::vector<Vec2> middles = Middles(system);
  EXPECT_NEAR(middles.at(0).x, 0, 1e-3f);
  EXPECT_NEAR(middles.at(1).x, 10, 1e-3f);
}

TEST(ParticleSystem, AWiderOneHoldsMoreButAWiderShapeOnlySpreads) {
  ParticleSystem& system = Playing(R"({"count": 2, "row": true, "wide": true, "area": [100, 0]})");
  // Twice the width holds twice the count. The shape scale below leaves it at four.
  system.SetWidth(2);
  EXPECT_EQ(system.LiveCount(), 4);
  system.SetShapeScale({8, 1, 0});
  EXPECT_EQ(system.LiveCount(), 4);
  // Four in a row over 8 units stand at -3, -1, 1 and 3.
  EXPECT_NEAR(Middles(system).back().x, 3, 1e-4f);
}

// The width must act after the turn. Applied before it, a quarter turn would make the picture
// taller instead of wider.
TEST(ParticleSystem, AWidePictureStretchesSidewaysHoweverItIsTurned) {
  const auto extent = [](float width) {
    ParticleSystem& system = Playing(R"({"wide": true, "turn": 90, "size": 100})");
    system.SetWidth(width);
    Batch batch;
    system.Submit(batch);
    // The diagonal between opposite corners gives width and height at once.
    return Vec2(batch.Vertices()[2].position - batch.Vertices()[0].position);
  };
  EXPECT_NEAR(extent(3).x, 3 * extent(1).x, 1e-4f);
  EXPECT_NEAR(extent(3).y, extent(1).y, 1e-4f);
}

TEST(ParticleSystem, AStreamGoesOnEvenlyWhenItsRateChanges) {
  ParticleSystem& system = Playing(R"({"rate": 10, "life": 0.5, "area": [1000, 0]})");
  system.Advance(100.05f);
  const Vec2 youngest = Middles(system).back();
  system.SetRate(20);
  // The area scatters the particles, so the same place means that the same one is still the
  // youngest and none was born by the change.
  EXPECT_EQ(Middles(system).back(), youngest);
  // At 20 a second with a life of 0.5, ten are alive.
  EXPECT_EQ(system.LiveCount(), 10);
}

TEST(ParticleSystem, SurroundsAndFlashesItsFigure) {
  auto& figure = Spawn<SpriteRenderer>();
  figure.sprite = &Sprite::White();
  figure.unitsPerMetre = 4;
  figure.sortingOrder = 7;
  ParticleSystem& system = Playing(R"({"part": "ball", "behind": true, "size": 800, "core": "main", "life": 9},
                                      {"flash": "figure", "color": "#00F", "life": 0.5})");
  system.sortingLayer = SortingLayer::Named("Effect");
  system.SetFigure(&figure.GetNode());
  Camera& camera = SpawnCamera(2);

  StepFrames();
  EXPECT_THAT(Shoot(camera, {20, 20}).At(10, 10), LooksLike(kBlue));
  // Column 2 is beside the figure, where only the ball shows.
  EXPECT_THAT(Shoot(camera, {20, 20}).At(2, 10), LooksLike(kRed));
  system.GetNode().SetActive(false);
  // Hiding the system must also take its flash off the figure.
  EXPECT_THAT(Shoot(camera, {20, 20}).At(10, 10), LooksLike(kWhite));
}

TEST(ParticleSystem, ABeamEndsAtItsTargetWhicheverWayTheNodeFaces) {
  ParticleSystem& system = Playing(R"({"beam": "target", "tile": 100})");
  system.GetNode().SetLocalEuler({0, 180, 0});
  system.SetTarget({0.6f, 0.8f, 0});
  // The target is a place in the world, so turning the node must not mirror it. The beam is 1 unit
  // long, as long as one tile, and its middle is half of (0.6, 0.8).
  EXPECT_LT(glm::distance(Middles(system).at(0), Vec2(0.3f, 0.4f)), 1e-4f);
}

}  // namespace
