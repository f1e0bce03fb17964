/*
 * Checks the small display components: curve animation, blinking, ambient light, camera aim and
 * distortion, and scene decorations. Most tests build their nodes from an inline template, step
 * the world by known times, and read the outcome from a renderer's fields or from a small picture
 * that is really drawn.
 */
#include "Effects.h"
#include "Engine/Draw/LineRenderer.h"
#include "Engine/Draw/SpriteRenderer.h"
#include "Engine/Particles/ParticleSystem.h"
#include "Engine/Ui/Image.h"
#include "Presentation/Display/AmbientManager.h"
#include "Presentation/Display/BlinkSprite.h"
#include "Presentation/Display/CameraComponents.h"
#include "Presentation/Display/FloatCurveAnimator.h"
#include "support/Pictures.h"

using engine::Curve;
using engine::SpriteRenderer;

namespace {

TEST(FloatCurveAnimator, ReadsBeforeItMovesAndEndsWhenTheCurveReachesOne) {
  FloatCurveAnimator animator(Curve::Linear(0, 0, 1, 1), 2, 10, 20);
  int finished = 0;
  animator.SetOnFinished([&finished] { ++finished; });
  // From 10 to 20 in 2 seconds: the first update still reads 10, the second reads 15, the third
  // reads 20. The callback comes only with the third, as the count is still 0 before each update.
  for (const float expected : {10, 15, 20}) {
    EXPECT_EQ(finished, 0);
    animator.Update(1);
    EXPECT_FLOAT_EQ(animator.currentValue(), expected);
  }
  EXPECT_EQ(finished, 1);

  // The curve's value decides the end, not the elapsed time: 0.99 keeps working after three times
  // its duration. A duration of 0 is the exception and ends at once, even on a curve that stays at
  // 0.
  FloatCurveAnimator never(Curve::Constant(0.99f), 1, 0, 1), instant(Curve::Constant(0), 0, 0, 1);
  for (int i = 0; i < 3; ++i) never.Update(1);
  instant.Update(0);
  EXPECT_EQ(never.state(), FloatCurveAnimator::State::Working);
  EXPECT_EQ(instant.state(), FloatCurveAnimator::State::Done);
}

TEST(BlinkSprite, HidesForTheEndOfEachPeriodAndLeavesTheSpriteShown) {
  auto& sprite = Spawn<SpriteRenderer>();
  BlinkSprite::AttatchAndWork(sprite.GetNode(), 1)._blinkStayTime = 0.25f;
  // A period of 1 second with a blink of 0.25, stepped in quarters: three steps shown and the
  // fourth hidden, twice over.
  for (const float alpha : {1, 1, 1, 0, 1, 1, 1, 0}) {
    Steps(1, 0.25f);
    EXPECT_EQ(sprite.color.a, alpha);
  }
  // Switched off just while it is hidden, which is the case where a sprite could be left invisible
  // for its next use.
  sprite.GetNode().SetActive(false);
  EXPECT_EQ(sprite.color.a, 1);
  EXPECT_EQ(sprite.GetNode().Get<BlinkSprite>(), nullptr);
}

TEST(AmbientManager, LightsFiguresAndSkyForAsLongAsItsSceneLasts) {
  Node& scene = FromText(R"({
    "AmbientManager": {"cLight": [0.5, 0, 0, 1], "RimColor": "#00F", "RimIntensity": 0.25, "skyColor": "#0F0",
                       "zFogColor": [0.5, 0.5, 0.5, 0.5], "cam": "."},
    "Camera": {"orthographicSize": 1},
    "/figure": {"SpriteRenderer": {"sprite": "white", "mode": "Stretched", "lighting": "Figure"}},
    "/cloud": {"SpriteRenderer": {}, "townBackground_tropical_cloud": {"ambientManager": ".."}}})");
  StepFrames();
  const engine::Picture picture = Shoot(*scene.Get<engine::Camera>(), {20, 20});
  // The white figure takes 0.5 red from cLight and a quarter of the blue rim, hence (0.5, 0,
  // 0.25). The corner pixel lies beside the figure and shows the sky.
  EXPECT_THAT(picture.At(10, 10), LooksLike(Color{0.5f, 0, 0.25f, 1}));
  EXPECT_THAT(picture.At(1, 1), LooksLike(Color{0, 1, 0, 1}));
  EXPECT_FLOAT_EQ(scene.Find("cloud")->Get<SpriteRenderer>()->color.a, 0.65f);
  scene.Destroy();
  // The ambience is shared by the whole process, so a light left behind would tint the scenes that
  // follow.
  EXPECT_EQ(engine::Ambience::Current().figureLight, engine::kWhite);
}

TEST(CameraComponents, AimTheCameraAndBendItsImage) {
  Node& scene = FromText(R"({
    "/camera": {"Camera": {"orthographic": false}, "CameraLookAt": {"cam": ".", "lookAt": "post"}},
    "/post": {"position": [3, 1, 5], "SpriteRenderer": {"sprite": "white", "mode": "Stretched", "size": [1, 20]}}})");
  auto& camera = *scene.GetBelow<engine::Camera>();
  StepFrames();
  // In view coordinates 0.5, 0.5 is the middle of the image, so the camera has turned towards the
  // post. Vec2 drops the depth, which does not matter here.
  EXPECT_AT(Vec3(Vec2(camera.WorldToView({3, 1, 5})), 0), 0.5f, 0.5f, 0);

  const engine::Picture straight = Shoot(camera, {40, 40});
  auto& distort = camera.GetNode().Add<DistortImageEffect>();
  for (const float strength : {0.1f, 0.0f}) {
    distort.distortStrength = strength;
    StepFrames();
    // With strength 0 the picture must equal the straight one pixel for pixel; with 0.1 it must
    // differ.
    EXPECT_EQ(Shoot(camera, {40, 40}).pixels == straight.pixels, strength == 0);
  }
}

TEST(Decorations, AWheelTurnsWhileItsCarsStayUpright) {
  Node& wheel = FromText(R"({"stage_s3_001_building_09": {"wheel": ".", "wheelSpeed": [0, 0, 10]},
                             "/spoke": {"rotation": 45, "/car": {"stage_s3_001_building_09_unit": {}}}})");
  StepFrames(2);
  EXPECT_NEAR(wheel.LocalEuler().z, 30, 0.01f);
  // The car's up is still the world's up, although its spoke is set at 45 degrees and the wheel
  // has turned by another 30.
  EXPECT_AT(wheel.Find("car")->DirectionToWorld({0, 1, 0}), 0, 1, 0);
}

TEST(Decorations, MeltClearAndVanishAsTheirTemplatesSay) {
  Node& node = FromText(R"({"s3JellyShaderTest": {"disolveIntensity": 3},
                            "/hidden": {"active": false, "SpriteRenderer": {}},
                            "/trail": {"TrailRenderer": {}, "ClearTrailRendererOnEnable": {}},
                            "/aid": {"Debug_Destroier": {}}})");
  StepFrames();
  EXPECT_EQ(node.Find("aid"), nullptr);
  // The sprite is reached although its node is inactive, and the intensity of 3 arrives as 1.
  EXPECT_EQ(node.Find("hidden")->Get<SpriteRenderer>()->dissolve, 1);
  const auto& trail = *node.GetBelow<engine::TrailRenderer>();
  EXPECT_EQ(trail.PointCount(), 1);
  node.SetActive(false);
  EXPECT_EQ(trail.PointCount(), 0);
}

TEST(Decorations, ADefendedObjectsClipRaisesItsShieldAndGlow) {
  Node& node = FromText(R"({"s3_018_animator": {"img_HpGlow": "glow", "particle_A_shield": "shield"},
                            "/glow": {"Image": {"color": "white@0"}},
                            "/shield": {"ParticleSystem": {"effect": "shield", "playOnAwake": false}},
                            "ClipPlayer": {"clip": "effect_clips/defend"}})");
  Steps(1, 0.05f);
  // The glow starts at alpha 0, so the half that is read after 0.05 seconds comes from the clip.
  EXPECT_NEAR(node.GetBelow<engine::Image>()->GetColor().a, 0.5f, 1e-4f);
  EXPECT_TRUE(node.GetBelow<engine::ParticleSystem>()->IsEmitting());
  Steps(2, 1);
  EXPECT_FALSE(node.GetBelow<engine::ParticleSystem>()->IsEmitting());
}

}  // namespace
