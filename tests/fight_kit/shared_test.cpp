/*
 * Casts the shared skill controls, which are projectiles, areas, beams and status carriers, with
 * fields given as JSON text, and checks whom they reach and when they end. Cast puts a control on
 * a base template, the test runs time, and the recorded hits and live objects give the answer.
 * Skill objects and their visual effects are looked up apart, because an effect may outlast the
 * object that made it. Where a loop needs a fresh fight, it calls Start first.
 */
#include "Engine/Draw/LineRenderer.h"
#include "Presentation/Effects/FxLineElement.h"
#include "Scenes/fight/skills/fight_skill.h"
#include "Scenes/fight/skills/shared/Area.h"
#include "Scenes/fight/skills/warnings/RedGround.h"
#include "arena/SkillArena.h"

using Shots = SkillArena;

TEST_F(Shots, StopAtWhatTheirFieldsSay) {
  // Flying left from x 5, at the hero at -5, past the one at 0.
  const struct {
    const char* fields;
    std::vector<int> struck;
  } cases[] = {
      {R"("projectileSpeed": 10)", {0}},
      {R"("projectileSpeed": 300)", {0}},
      {R"("projectileSpeed": 300, "splitMove": false, "max_move_distance": 4)", {}},
      {R"("hitTargetOnly": true)", {1}},
      {R"("max_move_distance": 3)", {}},
      {R"("fixTargetPosition": true)", {}},
      {R"("target_teammates": true)", {}},
  };
  for (const auto& [fields, struck] : cases) {
    SCOPED_TRACE(fields);
    Start();
    Heroes({0, -5});
    Cast("shared_projectile", fields,
         {.base = "shot", .at = {5, 1}, .level = R"("targetConditionData": {"target_condition": "furthest"})"});
    RunFor(2);
    std::vector<int> heroes;
    for (const Hit& hit : Hits()) heroes.push_back(hit.hero);
    EXPECT_EQ(heroes, struck);
    EXPECT_THAT(Objects(), IsEmpty());
  }
}

TEST_F(Shots, OneThatTouchesTheGroundBurstsWithoutAHit) {
  Heroes({0});
  Cast("shared_projectile", R"("dieIfGrounded": true, "EffectDeathPrefab": "prefabs/effect/public/blast")",
       {.base = "shot", .at = {0, 0.1f}});
  RunFrames(1);
  EXPECT_THAT(Hits(), IsEmpty());
  EXPECT_THAT(Objects(), IsEmpty());
  // The blast is an effect of its own and stays after the shot has gone.
  EXPECT_THAT(Objects("blast"), SizeIs(1));
}

TEST_F(Shots, AHomingOneRisesThenFindsItsTargetAndIsGoneWithIt) {
  const auto heroes = Heroes({-4}, true);
  Cast("shared_projectile_launchandwait", "", {.base = "homing_shot"});
  RunFor(0.5f);
  // During the first half second it only climbs, so x has not moved at all.
  EXPECT_NEAR(Objects()[0]->WorldPosition().y, 4, 0.01f);
  EXPECT_EQ(Objects()[0]->WorldPosition().x, 0);
  RunFor(2);
  EXPECT_THAT(Hits(), ElementsAre(HitOn(0)));

  Cast("shared_projectile_launchandwait", "", {.base = "homing_shot"});
  Kill(heroes[0]);
  RunFrames(1);
  EXPECT_THAT(Objects(), IsEmpty());
}

TEST_F(Shots, AHomingOneDoesNotTurnInAPause) {
  const auto placeAfter = [&](int pausedFrames) {
    Start();
    Heroes({-8});
    Cast("shared_projectile_launchandwait", "", {.base = "homing_shot"});
    // 34 frames are just over half a second, so the pause falls where the climb is over and the
    // turn towards the target has begun.
    RunFrames(34);
    Fight().OnClick_Pause();
    RunFrames(pausedFrames);
    Fight().OnClick_Resume();
    RunFrames(5);
    return Objects().at(0)->WorldPosition().x;
  };
  // 60 paused frames against none: had it turned during the pause, the 5 frames after it would
  // lead elsewhere.
  EXPECT_FLOAT_EQ(placeAfter(60), placeAfter(0));
}

TEST_F(Shots, AHomingOneFliesTheSameWayInSlowMotion) {
  const auto placeAfter = [&](int frames, float timeScale) {
    Start();
    Heroes({-8});
    Cast("shared_projectile_launchandwait", "", {.base = "homing_shot"});
    RunFrames(34);
    Fight().time->SetTimescale(timeScale);
    RunFrames(frames);
    return Objects().at(0)->WorldPosition().x;
  };
  // 240 frames at a tenth of the speed are as much fight time as 24 at full speed. The paths may
  // differ a little, since the turn is made in smaller steps.
  EXPECT_NEAR(placeAfter(240, 0.1f), placeAfter(24, 1), 0.1f);
}

TEST(AreaTicks, AreTheSameAtAnyFrameRateAndNoneFallsOnTheEnd) {
  const struct {
    float duration, term;
    int afterTheFirst;
  } cases[] = {{3, 1, 2}, {2.5f, 1, 2}, {5, 0.5f, 9}, {0.9f, 0.3f, 2}, {3, 0, 0}, {0, 1, 0}};
  // The first tick is not in these counts. 3 s by 1 s gives ticks at 1 and 2, and none at 3, where
  // the area ends. 0.9 by 0.3 is a case where rounding could let one slip in at the end. A term or
  // a duration of 0 adds nothing.
  for (const auto& [duration, term, afterTheFirst] : cases) {
    for (const float step : {1 / 60.0f, 1 / 30.0f, 0.4f, 1.3f, 5.0f}) {
      int count = 0;
      // One call may return several ticks: a step of 5 s covers the whole duration at once and
      // must still give the full count.
      for (AreaTicks ticks(duration, term); !ticks.IsOver();) count += ticks.Count(step);
      EXPECT_EQ(count, afterTheFirst) << duration << " s by " << term << " in steps of " << step;
    }
  }
}

using Areas = SkillArena;

TEST_F(Areas, ShareTheirDamageAmongTheTicksAndReachOnlyTheirBand) {
  const std::pair<const char*, size_t> cases[] = {{R"("durationField": 3, "effect_term": 1)", 3},
                                                  {R"("durationField": 3, "effect_term": 0)", 1},
                                                  {R"("durationField": 0.2, "effect_term": 1)", 1}};
  for (const auto& [fields, ticks] : cases) {
    SCOPED_TRACE(fields);
    Start();
    Heroes({1, 5});
    Cast("shared_AOE", Concat(R"("widthField": 4, )", fields), {.base = "area"});
    RunFor(4);
    EXPECT_THAT(Hits(), AllOf(SizeIs(ticks), Each(HitOn(0))));
    // The ticks together deal one attack power: with three of them each hit has a third, and a
    // lone tick has all of it.
    EXPECT_THAT(Hits(), Each(Field(&Hit::raw, FloatEq(Caster()->stat->AttackPower() / ticks))));
    EXPECT_THAT(Objects(), IsEmpty());
  }
}

TEST_F(Areas, AnEndlessOneAfflictsAndBurnsTheWholeFieldUntilItsCasterIsStunned) {
  const auto heroes = Heroes({-9});
  Cast("shared_AOE", R"("widthField": -1, "durationField": -1, "AOEEffectPrefab": "prefabs/effect/public/boss_rain",
       "statusEffectData": {"effType": "Slow", "durationField": 1, "statsDict": {"MoveSpeedDebuff": -0.5, "AttackSpeedDebuff": 0}},
       "applyDot": true, "dotDamagePerHitEffectivenessField": 1, "dotDamageDurationField": 1)",
       {.base = "area"});
  RunFor(5);
  // The slow lasts 1 s and is still there after 5, so the area keeps renewing it. The value stays
  // at -0.5, so the renewals do not add up.
  EXPECT_EQ(heroes[0]->GetStatCoeff(CoeffName::MoveSpeedDebuff), -0.5f);
  EXPECT_TRUE(heroes[0]->dotHandler->dotExists());
  EXPECT_THAT(Objects("boss_rain"), SizeIs(1));

  Afflict(Caster(), StatusEffectType::Stun, 1);
  RunFrames(1);
  EXPECT_THAT(Objects(), IsEmpty());
  // The object goes within a frame of the stun, while its rain is given time to fade.
  RunFor(2);
  EXPECT_THAT(Objects("boss_rain"), IsEmpty());
}

TEST_F(Areas, KeepTheirGroundRedUntilTheLastTickOrUntilTheyEnd) {
  Heroes({0});
  const auto isRedAfter = [&](float seconds) {
    // Time runs on from the previous check, so 2.3 and then 0.4 look at 2.3 s and 2.7 s after the
    // cast.
    RunFor(seconds);
    return !RedGround::Showing().empty();
  };
  const auto cast = [&] {
    Cast("shared_AOE", R"("widthField": 4, "durationField": 2, "delayStartSeconds": 1, "warns": true)",
         {.base = "area"});
  };
  cast();
  EXPECT_TRUE(isRedAfter(2.3f));
  EXPECT_FALSE(isRedAfter(0.4f));
  // Four hits in the 2 s after a start at 1 s fit ticks at 1, 1.5, 2 and 2.5 s. The red is thus
  // gone after the last tick, although the area would last until 3 s.
  EXPECT_THAT(Hits(), SizeIs(4));

  cast();
  EXPECT_TRUE(isRedAfter(1.2f));
  Afflict(Caster(), StatusEffectType::Stun, 1);
  EXPECT_FALSE(isRedAfter(0.1f));
}

TEST_F(Areas, OneWhoseCasterDiedEndsEvenIfThatCopyIsBackAsSomebodyElse) {
  Heroes({0});
  Cast("shared_AOE", R"("widthField": 2, "durationField": -1)", {.base = "area"});
  fight_actor_animate* const first = Caster();
  Kill(first);
  first->GetNode().SetActive(false);
  // Caster() takes the same copy again, now alive, so the area cannot tell from the pointer alone
  // that its own caster is dead.
  ASSERT_EQ(Caster(), first);
  RunFrames(2);
  EXPECT_THAT(Objects(), IsEmpty());
}

using Beams = SkillArena;

TEST_F(Beams, FollowTheirTargetAndEndWithTheirCastersPowerToAct) {
  const std::pair<const char*, std::function<void()>> endings[] = {
      {"stunned", [&] { Afflict(Caster(), StatusEffectType::Stun, 1); }},
      {"dead", [&] { Kill(Caster()); }},
      {"cancelled", [&] { Caster()->skill->OnSkillCancelled(nullptr); }},
      {"taken away", [&] { Objects("boss_beam")[0]->SetActive(false); }},
      {"run out", [&] { RunFor(1.5f); }},
  };
  for (const auto& [name, end] : endings) {
    SCOPED_TRACE(name);
    Start();
    auto* hero = Heroes({0})[0];
    Cast("shared_beam", R"("lineEndFollowTarget": true, "lineSecondsField": 2)", {.base = "beam"});
    Place(hero, -4);
    RunFor(1);
    const Node& line = *Objects("boss_beam").at(0);
    EXPECT_NEAR(line.WorldPosition().x, 9, 0.5f);
    // The hero stood at 0 when the beam was cast and has been moved since, so an end at -4 shows
    // that the line follows him.
    EXPECT_NEAR(line.Get<FxLineElement>()->lineEndPos().x, -4, 0.01f);

    end();
    RunFrames(1);
    EXPECT_THAT(Objects(), IsEmpty());
    EXPECT_THAT(Objects("boss_beam"), IsEmpty());
  }
}

TEST_F(Beams, APlainLineTravelsOutAndEndsByItselfWhateverStunsItsCaster) {
  Heroes({-3});
  Cast("shared_beam_old", R"("lineEndGotoTargetTime": 1, "lineBeginGotoTargetTime": 1)", {.base = "line_beam"});
  Afflict(Caster(), StatusEffectType::Stun, 5);
  const auto* line = Fight().GetNode().GetBelow<engine::LineRenderer>();
  ASSERT_NE(line, nullptr);
  RunFor(0.5f);
  // Halfway through its 1 s the end of the line is halfway from 9 to -3, which is 3.
  EXPECT_NEAR(line->points.back().x, 3, 0.3f);
  RunFor(1.9f);
  EXPECT_NEAR(line->points.front().x, -3, 0.1f);
  EXPECT_THAT(Objects(), SizeIs(1));
  RunFor(0.2f);
  EXPECT_THAT(Objects(), IsEmpty());
  // The pointer dates from before the end, and its node is asked whether it has been given back.
  EXPECT_FALSE(line->GetNode().IsTaken());
}

using StatusCarriers = SkillArena;

TEST_F(StatusCarriers, LandAtOnceOrAfterTheirDelayUnlessTheCasterIsStopped) {
  auto* hero = Heroes({0})[0];
  const auto cast = [&](std::string_view fields) {
    // Clears what the previous cast left, or its stun of 9 s would pass for the new one.
    hero->RemoveEveryStatusEffects();
    Cast("shared_statuseffect", Concat(R"("statusEffectData": {"durationField": 9})", fields), {.base = "status"});
  };
  cast("");
  EXPECT_TRUE(hero->isStunned);

  cast(R"(, "delayField": 1, "cancelIfCasterDeadOrStunned": true)");
  // One frame short of the delay of 1 s, which takes 64.
  RunFrames(63);
  EXPECT_FALSE(hero->isStunned);
  RunFrames(1);
  EXPECT_TRUE(hero->isStunned);

  cast(R"(, "delayField": 1, "cancelIfCasterDeadOrStunned": true)");
  RunFor(0.5f);
  // This stun is over long before the delay is, and the status still never lands: the stop cancels
  // it for good and does not just hold it up.
  Afflict(Caster(), StatusEffectType::Stun, 0.1f);
  RunFor(1);
  EXPECT_FALSE(hero->isStunned);
}
