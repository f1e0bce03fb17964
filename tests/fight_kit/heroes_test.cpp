// The first heroes' skills and the first boss's, with the rows and templates that are shipped.
#include "Engine/Draw/LineRenderer.h"
#include "Scenes/fight/control/fight_actorcomp_control.h"
#include "Scenes/fight/core/Shapes.h"
#include "Scenes/fight/skills/fight_skill.h"
#include "Scenes/fight/skills/kit/Field.h"
#include "arena/SkillArena.h"

class FirstSkills : public SkillArena {
 protected:
  // Against monsters that outlast all of it.
  void Begin(engine::NameMap<float> bonuses = {}, std::string_view setup = "") {
    StartWith(std::move(bonuses), Concat("against=60 ", setup));
  }
  auto* Cook(std::string_view id, float x) { return Idle(Hero(id, x)); }
  auto* Jelly(float x) {
    auto* jelly = Idle(Monster("monster_000_small", x));
    jelly->control->PlayStatus(status::Idle_Fight);
    return jelly;
  }
  // One that cannot be critical.
  static void Strike(fight_actor_animate* hero, fight_actor* by, float damage) {
    // The attacker's first default skill only serves as the source of the hit. The damage is the
    // caller's number, so the sums in the tests do not hang on the skill's own values.
    fight_skill* attack = by->skill->default_skills[0];
    attack->TakeSnapshot(1);
    hero->OnHit(attack->skillactions[0]->subactions[0].get(), by, {.raw_damage = damage, .canCritical = false});
  }
};

TEST_F(FirstSkills, TheLidCoversThePartyAndSendsBackACappedShare) {
  Begin();
  auto *pottle = Cook("hero_000", -6), *peppo = Cook("hero_001", 0);
  auto *near = Jelly(1), *far = Jelly(6);
  Perform(pottle, "hero_000_active_000");
  Strike(peppo, near, 20);
  RunFrames(5);
  EXPECT_EQ(Lost(peppo), 0);
  // Half of the 20 goes back to the striker.
  EXPECT_NEAR(Lost(near), 10, 0.01f);

  Strike(peppo, near, 5000);
  RunFrames(1);
  // Half of 5000 would be 2500, so the cap of 0.3 of the covered hero's full health decides. It
  // holds for each reflection by itself, as the earlier 10 are not counted against it.
  EXPECT_NEAR(Lost(near), 10 + 0.3f * peppo->hpHandler->hp_max(), 0.01f);
  EXPECT_EQ(Lost(far), 0);

  RunFor(5);
  EXPECT_FALSE(peppo->isInvincible());
  EXPECT_THAT(Objects("hero_000_active"), IsEmpty());
  EXPECT_EQ(peppo->onStatusEffectFinished.ListenerCount(), 0u);
  // Its sums are closed: the first that it opened on this hero, and those after each reflection.
  for (int id = 0; id < 5; ++id) {
    // A hit of 1 comes before each look, because a sum that was still open would have grown by it
    // and no longer be 0.
    Strike(peppo, near, 1);
    EXPECT_EQ(peppo->GetCurrentAccumulatedDamage(id), 0);
  }
}

TEST_F(FirstSkills, HeirloomsAddHasteUnderTheLidAndDefenceAfterIt) {
  Begin({{"collection_s3_01_000.hero_000.additionalBuffTime", 1},
         {"collection_s3_01_000.hero_000.bloodBuffAmount", 0.2f},
         {"collection_s3_01_000.hero_000.damageReductionTime", 2},
         {"collection_s3_01_000.hero_000.damageReductionAmount", 0.3f}});
  auto *pottle = Cook("hero_000", -6), *peppo = Cook("hero_001", 0);
  Perform(pottle, "hero_000_active_000");
  EXPECT_TRUE(peppo->Has(StatusEffectType::Blood));
  // The defence is looked for at 3 s, when it must not be there yet, and at 4 s, when both heroes
  // must have it. By 5 s the lid's objects are gone as well.
  RunFor(3);
  EXPECT_FALSE(peppo->Has(StatusEffectType::Hero000_S3_IncreaseDefense)) << "the haste's end is not the lid's";
  RunFor(1);
  EXPECT_TRUE(pottle->Has(StatusEffectType::Hero000_S3_IncreaseDefense));
  EXPECT_TRUE(peppo->Has(StatusEffectType::Hero000_S3_IncreaseDefense));
  RunFor(1);
  EXPECT_THAT(Objects("hero_000_active"), IsEmpty());
}

TEST_F(FirstSkills, ALidWithNobodyToCoverEndsAtOnce) {
  Heroes({0});
  for (const char* control : {"hero_000_active_invincibleAndBuff", "hero_000_active_reflect"}) {
    const bool reflects = std::string_view(control).ends_with("reflect");
    Cast(control, reflects ? R"("durationField": 5, "reflectRateField": 1)" : R"("durationField": 5)",
         {.level = R"("skill_cast_target_type": "Point")"});
    // Both controls are given 5 s, so an empty arena after a single frame means that they ended by
    // themselves and did not run out.
    RunFrames(1);
    EXPECT_THAT(Objects(), IsEmpty()) << control;
  }
}

TEST_F(FirstSkills, ThePeppercornLeavesAStreakOnlyOverADistance) {
  // The shooter stands at -6: over 2 units to -4 there is no streak, over 6 units to 0 there is
  // one, which stops at the near edge of the target's hurt shape and not at its middle.
  for (const float x : {-4.0f, 0.0f}) {
    Begin();
    auto* peppo = Cook("hero_001", -6);
    const auto* jelly = Jelly(x);
    Perform(peppo, "hero_001_default_000");
    const auto trails = Objects("trail");
    ASSERT_THAT(trails, SizeIs(x == 0 ? 1 : 0));
    if (x == 0) EXPECT_FLOAT_EQ(trails[0]->Get<engine::LineRenderer>()->points.back().x, HurtShape(jelly).Left());
  }
}

TEST_F(FirstSkills, ThePeppercornPiercesSoManyAndItsTargetTakesBothHits) {
  const struct {
    float rate, most;
    std::vector<float> shares;  // before the target, the target, behind it
  } cases[] = {{0, 0, {0, 1, 0}}, {0.3f, 0, {0, 1, 0}}, {0.3f, 2, {0.3f, 1.3f, 0}}, {0.3f, 3, {0.3f, 1.3f, 0.3f}}};
  // The count includes the target: with 2, the one in front and the target are pierced, and the
  // target's 0.3 comes on top of its full hit, which makes 1.3. It takes a count of 3 to reach the
  // one behind. A count of 0 pierces nobody, whatever the rate.
  for (const auto& [rate, most, shares] : cases) {
    SCOPED_TRACE(Concat(rate, " for ", most));
    Begin({{"collection_s1_01_000.hero_001.penetrateDamageRate", rate},
           {"collection_s1_01_000.hero_001.penetrateTargetMaxCounts", most},
           {"collection_epilogue_02_003.hero_001.debuffDuration", 9}});
    auto* peppo = Cook("hero_001", -6);
    auto* target = Jelly(0);
    Perform(peppo, "hero_001_default_000");
    // These two appear only after the shot has been performed, so that it is aimed at the one at 0
    // and not at the nearer one at -3.
    auto *before = Jelly(-3), *behind = Jelly(3);
    RunFor(2);
    const float power = peppo->stat->AttackPower();
    EXPECT_THAT((std::vector{Lost(before) / power, Lost(target) / power, Lost(behind) / power}),
                Pointwise(FloatNear(0.01f), shares));
    // The debuff goes by the rate alone: at 0.3 with a count of 0 the one in front loses nothing
    // and still has it. Its 9 s outlast the 2 s of the run.
    EXPECT_EQ(before->Has(StatusEffectType::EpilogueCollection_02_003_Debuff), rate > 0);
    EXPECT_THAT(Objects("hero_001_default"), IsEmpty());
  }
}

TEST_F(FirstSkills, TwoShotsInTheAirKeepTheirOwnTargets) {
  Begin();
  auto* peppo = Cook("hero_001", -6);
  auto* first = Jelly(1);
  Perform(peppo, "hero_001_default_000");
  // Nearer than the first and added between the shots, so the second shot picks it. If the shots
  // shared one target, one of the two would lose nothing.
  auto* second = Jelly(-2);
  Perform(peppo, "hero_001_default_000");
  RunFor(1);
  EXPECT_GT(Lost(first), 0);
  EXPECT_GT(Lost(second), 0);
}

TEST_F(FirstSkills, TheShowerDealsWhatItsTextSaysAtEveryRankAndTheWeaponAddsItsCloud) {
  const std::pair<const char*, float> cases[] = {
      {"rank=1", 1}, {"rank=15", 1}, {"rank=60", 1}, {"rank=1 weapon=99", 1.3f}};
  for (const auto& [setup, factor] : cases) {
    SCOPED_TRACE(setup);
    Begin({{"collection_epilogue_02_003.hero_001.damageBuffRate", 0.2f}}, Concat("heroes=hero_001 ", setup));
    // Taken from the party and not made by Cook, since the rank and the weapon in the setup string
    // belong to the party's hero.
    auto* peppo = Idle(Fight().actors->GetMainHeroes()[0]);
    auto *inside = Jelly(5), *outside = Jelly(9);
    Perform(peppo, "hero_001_active_000", 4);
    RunFor(7);
    // Dividing by the skill's own raw damage takes the rank out, so three ranks share the factor
    // 1. The 1.2 is the bonus of 0.2 from Begin, and with the weapon it becomes 1.2 * 1.3 = 1.56.
    EXPECT_NEAR(Lost(inside) / peppo->skill->active_skill->raw_damage(0), 1.2f * factor, 0.01f);
    EXPECT_EQ(Lost(outside), 0);
    EXPECT_THAT(Objects("hero_001_a"), IsEmpty());
  }
}

TEST_F(FirstSkills, TheLeafSplashesTheNeighboursOfWhomItHits) {
  Begin();
  auto* minty = Cook("hero_002", -5);
  auto *hit = Jelly(0), *beside = Jelly(1), *far = Jelly(4);
  Perform(minty, "hero_002_default_000");
  RunFor(1);
  const float raw = minty->skill->default_skills[0]->raw_damage(0);
  // The neighbour 1 unit away takes half, and the one 4 units away nothing. Its loss is not
  // divided, as zero needs no scale.
  EXPECT_THAT((std::vector{Lost(hit) / raw, Lost(beside) / raw, Lost(far)}),
              Pointwise(FloatNear(0.01f), {1.0f, 0.5f, 0.0f}));
}

TEST_F(FirstSkills, TheBedHoldsWithoutAGapWhileMandrakesFightAndThenAllIsGone) {
  Begin({{"collection_weapon_01_000.hero_002.weakenDebuffAmount", -0.2f}});
  auto* minty = Cook("hero_002", -5);
  auto *held = Jelly(4), *free = Jelly(-1);
  Perform(minty, "hero_002_active_000", 4);
  const Actors mandrakes = Fight().actors->GetHeroesOfLayer(HeroLayer::Minion);
  ASSERT_THAT(mandrakes, SizeIs(2));
  EXPECT_NEAR(mandrakes[0]->Position().x, 4, 2.5f);
  EXPECT_FLOAT_EQ(mandrakes[0]->stat->AttackPower(), 0.25f * minty->stat->AttackPower());
  EXPECT_TRUE(held->Has(StatusEffectType::Hero002_Entangle_Weaken));
  EXPECT_FALSE(free->isEntangled);
  // The condition waited for is the failure: a single frame without the hold within 5 s would make
  // RunUntil true. One look at the end would miss a gap between two renewals.
  EXPECT_FALSE(RunUntil([&] { return !held->isEntangled; }, 5));

  RunFor(3);
  EXPECT_FALSE(held->isEntangled);
  EXPECT_GT(Lost(held), 1.2f * minty->skill->active_skill->raw_damage(0) + minty->stat->AttackPower());
  EXPECT_EQ(Fight().actors->GetHeroesCount(HeroLayer::Minion), 0);
  EXPECT_THAT(Objects("hero_002_active"), IsEmpty());
}

TEST_F(FirstSkills, TheStompReachesEverybodyWhenItsSignGoes) {
  Heroes({0, -4});
  auto* boss = Idle(Monster("monster_000_boss", 6));
  boss->control->PlayStatus(status::Idle_Fight);
  boss->skill->CastRuntimeSkill(boss->skill->GetSkill("monster_000_boss_auto_001"), nullptr);
  // The sign must show on both heroes before the clock starts, since the warning time is counted
  // from the frame noted next.
  ASSERT_TRUE(RunUntil([&] { return Objects("warn_brace").size() >= 2; }, 0.2f)) << "a shield for each";
  const int warned = frame;
  ASSERT_TRUE(RunUntil([&] { return Objects("warn_brace").empty(); }, 3));
  EXPECT_TRUE(RunUntil([&] { return !Hits().empty(); }, 0.1f));
  EXPECT_THAT(Hits(), UnorderedElementsAre(HitOn(0), HitOn(1)));
  // Frames times step gives seconds, so the heroes have more than 1.5 s between the first sight of
  // the sign and the blow.
  EXPECT_GT((frame - warned) * step, 1.5f);
}
