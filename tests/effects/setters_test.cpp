/*
 * Checks the components that fit an effect prefab to a width, a charge or a warning colour. The
 * size setters share one table, in which each row names a prefab, a width and a function that
 * reads one number back from the effect. The charge, spotlight and cannon tests set a target and
 * step the world, mostly beside a FakeFight, since its clock, its phase or its mere presence
 * decides whether the easing moves.
 */
#include "Effects.h"
#include "Engine/Draw/LineRenderer.h"
#include "Engine/Particles/ParticleSystem.h"
#include "Presentation/Effects/FxChargeArea.h"
#include "Presentation/Effects/FxChargeColors.h"
#include "Presentation/Effects/FxComponents.h"
#include "Presentation/Effects/FxSizeSetter.h"

using engine::ParticleSystem;

namespace {

using Reading = float (*)(Node&);
// The path must lead to a node with a particle system, as both lookups are dereferenced; the
// default is the effect's own root.
ParticleSystem& System(Node& node, const char* path = ".") { return *node.Find(path)->Get<ParticleSystem>(); }
float Rate(Node& node) { return System(node).Rate(); }
float Shape(Node& node) { return System(node).ShapeScale().x; }
float Limit(Node& node) { return System(node).SpeedLimit(); }
float SizeX(Node& node) { return System(node).SizeX(); }

TEST(SizeSetters, SizeTheirTemplatesWhateverWasAskedBefore) {
  Spawn<FakeFight>();
  // Rows that repeat a prefab probe its limits. The speed limit of hero_008_default_000 is 1 at
  // width 3, follows the width at 6.5, and stops at 12 for width 9. The size of
  // monster_s1_boss_auto_003 goes in stages instead: 0.5 at 7.9, 0.75 at 8, and 1 at 12.
  const struct {
    const char* path;
    float width;
    Reading read;
    float expected;
    bool timesBase = false;  // expected is a factor on what the template says
  } cases[] = {
      {"debug/aoe", 2, [](Node& n) { return n.Find("area")->LocalScale().y; }, 6},
      {"public/warn_area", 5, Shape, 5},
      {"hero/000/hero_000_reflect", 0.25f, [](Node& n) { return System(n).StartSize(); }, 1.5f},
      {"hero/000/hero_000_reflect", 7, [](Node& n) { return System(n).StartSize(); }, 3},
      {"hero/001/hero_001_active_000", 5, [](Node& n) { return System(n, "arrows").Width(); }, 5},
      {"hero/006/hero_006_active_000", 4, [](Node& n) { return System(n, "circle").Width(); }, 4},
      {"hero/006/hero_006_active_000", 4, [](Node& n) { return System(n, "sparks").Rate(); }, 13},
      {"hero/008/hero_008_active_000", 4, Rate, 0.25f, true},
      {"hero/008/hero_008_active_000", 4, Shape, 4},
      {"hero/008/hero_008_default_000", 3, Limit, 1},
      {"hero/008/hero_008_default_000", 6.5f, Limit, 6.5f},
      {"hero/008/hero_008_default_000", 9, Limit, 12},
      {"monster/009/boss/monster_009_stomp", 6, [](Node& n) { return System(n).BurstCount().low; }, 22},
      {"monster/009/boss/monster_009_stomp", 6, [](Node& n) { return System(n).BurstCount().high; }, 45},
      {"monster/epilogue/paella/spotlight_explosion", 2, Rate, 0.5f, true},
      {"monster/maze/earthboss/stonefall", 2, Rate, 2, true},
      {"monster/s1/boss/monster_s1_boss_auto_003", 7.9f, SizeX, 0.5f},
      {"monster/s1/boss/monster_s1_boss_auto_003", 8, SizeX, 0.75f},
      {"monster/s1/boss/monster_s1_boss_auto_003", 12, SizeX, 1},
      {"monster/s4/boss006/charge_ground", 3, [](Node& n) { return n.Find("floor")->LocalScale().x; }, 1.5f},
      {"monster/s4/boss006/charge_ground", 3, [](Node& n) { return System(n, "aura").Rate(); }, 3, true},
      {"monster/s4/boss006/explosion", 8, Rate, 2, true},
      {"monster/s4/boss006MinionBig/attack", 6, Rate, 2, true},
      {"monster/s4/boss006MinionTentacle/attack", 6, Rate, 2, true},
      {"monster/weapon/003/auto_001", 7, Shape, 7},
      {"object/s3/chocolatearea/chocolate_floor", 1, Rate, 1},
      {"object/s3/chocolatearea/chocolate_floor", 21, Rate, 1, true},
      {"object/s3/chocolatearea/chocolate_floor", 21, Shape, 20},
      {"object/s3/004firefloor/fire_floor", 8, Rate, 0.5f, true},
      {"object/s3/boss000warriorTotem/aura", 0, Rate, 1},
      {"object/s3/boss000warriorTotem/aura", 4, [](Node& n) { return System(n, "spread").SizeX(); }, 4},
      {"object/s4/boss006DamageArea/soup_floor", 0.5f, Shape, 0},
      {"object/s4/boss006DamageArea/soup_floor", 0.5f, Rate, 0.05f, true},
      {"worldeffect/countable/010/worldeffect_countable_010", 9, Rate, 3, true},
      {"worldeffect/countable/010/worldeffect_countable_010", 9, [](Node& n) { return System(n).StartLifetime().low; },
       2, true},
      {"worldeffect/countable/010/worldeffect_countable_010", 9, [](Node& n) { return System(n).StartSpeed().high; },
       2.1f, true},
  };
  for (const auto& [path, width, read, expected, timesBase] : cases) {
    Node& effect = FromEffects(path);
    // Has to be read before a width is set, while the effect still shows its template's value.
    // Rows with an absolute expectation use 1, which leaves their number as it is.
    const float base = timesBase ? read(effect) : 1;
    // Width 0 comes first to spoil the values. A setter that scaled what it found, rather than
    // what the template says, would multiply a rate by 0 here and could not get it back.
    effect.Get<FxSizeSetter>()->SetWidth(0);
    effect.Get<FxSizeSetter>()->SetWidth(width);
    EXPECT_NEAR(read(effect), expected * base, 1e-3f) << path << " at " << width;
  }
}

TEST(ChargeTriangle, SpansItsGroundAndEasesToRedOnTheFightsClock) {
  auto& fight = Spawn<FakeFight>();
  for (const char* path : {"monster/s4/boss006/charge_triarea", "monster/epilogue/paella/charge_triarea"}) {
    Node& node = FromEffects(path);
    auto& triangle = *node.Get<FxChargeTriangle>();
    triangle.startPos = {5, 6, 0};
    triangle.size = 4;
    triangle.centerX = 1;
    triangle.InitializeColor_Transparent();
    triangle.Initialize_GroundFx();
    // The ground is 4 wide around x 1, so it runs from 1 - 2 = -1 to 1 + 2 = 3. The left line ends
    // at -1, while the right bone holds the 3 with its sign turned.
    EXPECT_EQ(triangle.bone_right->LocalPosition().x, -3);
    EXPECT_AT(triangle.line_left->points.at(0), 5, 6, 0) << path;
    EXPECT_AT(triangle.line_left->points.at(1), -1, 0, 0) << path;
    EXPECT_AT(node.Find("ground")->WorldPosition(), 1, 0, 0);

    triangle.Set_TargetColor_Red();
    fight.Pause();
    // Two seconds of world time, but none on the fight's clock, so the line keeps the alpha of 0
    // that it was initialised with.
    Steps(2, 1);
    EXPECT_EQ(triangle.line_left->color.a, 0);
    fight.Pause(false);
    Steps(3, 1);
    // The line and the particles are coloured separately, so both have to be seen to arrive at the
    // red.
    EXPECT_NEAR(triangle.line_left->color.g, triangle.color_red.g, 1e-5f);
    EXPECT_NEAR(System(node, "aura").colorOverLifetime.Evaluate(0).g, triangle.color_red.g, 1e-5f);
  }
}

TEST(ChargeTriangle, ItsEaserReportsOnceAndShrinksOnlyWhileTheFightPlays) {
  auto& fight = Spawn<FakeFight>();
  Node& node = FromEffects("monster/s4/boss006/charge_triarea");
  auto& easer = *node.Get<FxChargeTriangleEaser>();
  int reports = 0;
  // The callback counts its calls, because a report repeated in each step after the arrival would
  // otherwise go unnoticed.
  easer.SetTargetWidth(
      4, [&reports](Node&) { ++reports; }, true);
  StepFrames();
  // At 0.8 the triangle has a fifth of its target of 4: the width is approached over several
  // frames, not set at once.
  EXPECT_NEAR(node.Get<FxChargeTriangle>()->size, 0.8f, 1e-4f);
  StepSeconds(2);
  EXPECT_EQ(reports, 1);

  easer.ShirinkAndStop();
  // Sets the phase alone, so the clock still runs at scale 1 and it is the phase that holds the
  // shrinking back. Pause(false) then sets Playing, and the node goes in the first step.
  fight.state = FightContext::Phase::Other;
  EXPECT_EQ(StepsUntilInactive(node, 0.1f), 0);
  fight.Pause(false);
  EXPECT_EQ(StepsUntilInactive(node, 0.1f), 1);
}

TEST(ChargeTriangle, AColourControllerPaintsItsRenderersFromTheFirstFrameOn) {
  Node& node = FromText(R"({"LineRenderer": {},
      "fx_s4_boss006_charge_triarea_colorController": {"color": "#000", "colorRenderers": ["."]}})");
  // Read before any step: the controller has painted its renderer by the time the node exists, so
  // no frame shows the line in another colour.
  EXPECT_EQ(node.Get<engine::LineRenderer>()->color, engine::kBlack);
  // Writing the field is enough, as the controller passes it on with the next frame.
  node.Get<fx_s4_boss006_charge_triarea_colorController>()->color = engine::kClear;
  StepFrames();
  EXPECT_EQ(node.Get<engine::LineRenderer>()->color, engine::kClear);
}

TEST(Spotlights, FadeTogetherAndLeaveASecondLater) {
  Spawn<FakeFight>();
  auto& group = *FromEffects("monster/epilogue/paella/spotlight_all").Get<fx_epilogue_paella_spotlightall_control>();
  // Starts the right spotlight opaque, so that the alpha of 0 at the end can only come from the
  // fade.
  group.spotlightRight->Set_CurrentAndTargetColor(engine::kWhite);
  group.StopFx();
  // In half-second steps the group is still active after a full second and goes in the third.
  EXPECT_EQ(StepsUntilInactive(group.GetNode(), 0.5f), 3);
  EXPECT_EQ(group.spotlightRight->currentColor.a, 0);
}

TEST(CannonCharge, EasesFromCalmToWarningInAFightOnly) {
  auto& colors =
      *FromEffects("monster/s4/boss005Phase3/cannon_charge").Get<fx_s4_boss005Phase3_mainCannon_charge_colorlerp>();
  const auto& [target, normal, warn] = colors.targetInfos.at(0);
  colors.ResetColorToNormal();
  colors.Set_TargetColor_Warn();
  Steps(1, 1);
  // A whole second without a fight changes nothing, although the target colour is already set.
  EXPECT_EQ(target->color, normal);
  Spawn<FakeFight>();
  Steps(1, 1.0f / 16);
  // A sixteenth of a second covers half the way from normal to warning. The colour that stood
  // still for a second above was therefore waiting for a fight, not easing slowly.
  EXPECT_NEAR(target->color.r, (normal.r + warn.r) / 2, 1e-5f);
}

}  // namespace
