/*
 * Strikes fighters through OnHit with chosen options and compares the damage it returns with the
 * traces it leaves: health, floating numbers, flashes, sounds, statistics and status effects. The
 * attacks are skill parts borrowed from a figure, because whether a blow is a default attack or a
 * skill decides criticals, leeching and several bonuses. Later tests turn to bonuses that answer
 * to blows, deaths or time, and to effects that are refused or overlap.
 */
#include "App/Main.h"
#include "App/Main_Options.h"
#include "Presentation/Skins/KervoSkinManager_Fight.h"
#include "Presentation/Skins/skin_prefab.h"
#include "Scenes/fight/ui/statistics/fight_statistics.h"
#include "Utilities/AppServices.h"
#include "Utilities/Prefabs/PrefabVarietyPooler.h"
#include "fight_actors/Fighters.h"

using Effect = StatusEffectType;
using testing::Contains;
using testing::StartsWith;

namespace {

size_t NumbersShown() {
  return fight_manager::ins->prefabVarietyPooler->GetNode().GetAllBelow<fight_marker_damageText>().size();
}

}  // namespace

TEST_F(Fighters, AHitsFlagsDecideWhatItTakesShowsAndCounts) {
  using Sum = DamageAccumulator::AccumulateType;
  // The counted column is the InvincibleIgnore sum, which books a hit even when invincibility
  // stops it: the invincible row loses 0 but counts 4. A critical doubles 4 to 8. A negative hit
  // is booked as -4, yet neither heals nor shows a number.
  const struct {
    const char* story;
    HitOption hit;
    bool invincible, critical, bySkill;
    float lost, counted;
    bool shown;
  } cases[] = {
      {"plain", {.raw_damage = 4}, false, false, false, 4, 4, true},
      {"critical", {.raw_damage = 4}, false, true, false, 8, 8, true},
      {"a skill is never critical", {.raw_damage = 4}, false, true, true, 4, 4, true},
      {"nor what forbids it", {.raw_damage = 4, .canCritical = false}, false, true, false, 4, 4, true},
      {"nor true damage", {.raw_damage = 4, .isTrueDamage = true}, false, true, false, 4, 4, true},
      {"invincible", {.raw_damage = 4, .isTrueDamage = true}, true, false, false, 0, 4, false},
      {"through invincibility", {.raw_damage = 4, .ignoreInvincible = true}, true, false, false, 4, 4, true},
      {"negative", {.raw_damage = -4}, false, false, false, 0, -4, false},
  };
  auto* hero = Cook();
  for (const auto& c : cases) {
    SCOPED_TRACE(c.story);
    auto* jelly = Jelly();
    // One hero serves every row, so the previous row's coefficient has to go first. The bool then
    // becomes a chance of 1 or 0, which leaves nothing to luck.
    hero->ClearStatCoeff(CoeffName::Critical);
    hero->AddStatCoeff(CoeffName::Critical, c.critical);
    if (c.invincible) Afflict(jelly, Effect::Invincible);
    const int all = jelly->BeginAccumulateDamage(Sum::InvincibleIgnore);
    const int felt = jelly->BeginAccumulateDamage(Sum::InvincibleApply);
    const float health = jelly->hpNow();
    // Numbers from earlier rows may still be up, so a row is judged by the difference, 1 or 0.
    const size_t numbers = NumbersShown();

    EXPECT_FLOAT_EQ(jelly->OnHit(c.bySkill ? SkillOf(hero) : DefaultAttackOf(hero), hero, c.hit).finalDamage, c.lost);
    EXPECT_FLOAT_EQ(jelly->hpNow(), health - c.lost);
    EXPECT_EQ(NumbersShown() - numbers, c.shown);
    EXPECT_EQ(jelly->EndAccumulateDamage(all), c.counted);
    // The InvincibleApply sum stays at 0 while the target is invincible, even for the hit that
    // goes through and costs 4.
    EXPECT_EQ(jelly->EndAccumulateDamage(felt), c.invincible ? 0 : c.counted);
  }
}

TEST_F(Fighters, AHitOnTheUndyingShowsButTakesNothing) {
  auto* jelly = Jelly();
  auto* hero = Cook();
  // The flag belongs to the character's data, not to this one figure, so it has to be put back. An
  // ASSERT before the reset could return early and leave it set.
  bool& undying = const_cast<data_character_element*>(jelly->data_character())->undying;
  undying = true;
  EXPECT_EQ(jelly->OnHit(DefaultAttackOf(hero), hero, {.raw_damage = 1e6}).finalDamage, 0);
  undying = false;
  EXPECT_EQ(NumbersShown(), 1u);
  EXPECT_FALSE(jelly->isDead);
}

TEST_F(Fighters, ABlowFlashesSoundsAndIsBookedEvenWithoutNumbers) {
  auto* hero = Start("heroes=hero_000").actors->GetMainHeroes()[0]->AsHero();
  auto* jelly = Jelly();
  std::vector<std::string> sounds;
  // The old hook is kept and put back right after the blow, because the lambda writes to a vector
  // that dies with the test.
  const auto play = std::exchange(AppServices::Hooks().playSfx, [&](auto name) { sounds.emplace_back(name); });
  Main::ins()->options->Set_fight_text(false);

  const float health = jelly->hpNow();
  jelly->OnHit(DefaultAttackOf(hero), hero, {.raw_damage = 1e6});
  AppServices::Hooks().playSfx = play;
  EXPECT_GT(jelly->skinManager()->skin_prefab()->glow.fight_whiteVelocity, 0);
  EXPECT_THAT(sounds, Contains(StartsWith("fight/public/common_hit_")));
  EXPECT_EQ(NumbersShown(), 0u);
  // What is booked is the health that was there to lose, not the 1e6 of the blow.
  EXPECT_FLOAT_EQ(Fight().statistics->GetHeroDefaultAttackDamageAmount(hero->data_hero()), health);
}

TEST_F(Fighters, ACookWhoIsStruckAgainAndAgainShowsTheirFaceInBetween) {
  auto* cook = Cook();
  auto* jelly = Jelly();
  const auto isWhite = [&] { return cook->skinManager()->skin_prefab()->glow.fight_whiteVelocity > 0; };
  const auto strike = [&] { cook->OnHit(DefaultAttackOf(jelly), jelly, {.raw_damage = 1}); };
  strike();
  EXPECT_TRUE(isWhite());
  // The second strike has to land just after the white has gone, when a new flash is still held
  // back; 0.75 seconds later a strike may flash again.
  ASSERT_TRUE(RunUntil([&] { return !isWhite(); }, 0.5f));
  strike();
  EXPECT_FALSE(isWhite());
  RunFor(0.75f);
  strike();
  EXPECT_TRUE(isWhite());
}

TEST_F(Fighters, AFigureRecoilsFromABlowWithoutGivingGround) {
  auto* hero = Cook(7);
  auto* jelly = Jelly(5);
  // The hero stands at 7, right of the target, so the skin is knocked left of 5 while Position()
  // stays exactly 5.
  jelly->OnHit(DefaultAttackOf(hero), hero, {.raw_damage = 1, .playHitFx = true});
  RunFrames(2);
  EXPECT_LT(jelly->skinObj()->WorldPosition().x, 4.9f);
  EXPECT_EQ(jelly->Position().x, 5);
  RunFor(0.5f);
  EXPECT_FLOAT_EQ(jelly->skinObj()->WorldPosition().x, 5);
}

TEST_F(Fighters, NothingHitsInAPause) {
  auto* hero = Cook();
  auto* jelly = Jelly();
  Fight().OnClick_Pause();
  // A rawDamage of 0 instead of 1e6 means that the hit was dropped altogether, not merely reduced.
  EXPECT_EQ(jelly->OnHit(DefaultAttackOf(hero), hero, {.raw_damage = 1e6}).rawDamage, 0);
  EXPECT_FALSE(jelly->isDead);
}

TEST_F(Fighters, OnlyDefaultAttacksLeechLife) {
  auto* hero = Cook();
  auto* jelly = Jelly();
  // Leaves room to heal. Of the three hits just the last one leeches: 4 * 0.5 = 2, so 10 becomes
  // 12; if all three did, it would be 16.
  hero->hpHandler->hp_now = 10;
  Afflict(hero, Effect::Leech_Default, 5, {{"Leech_Default", 0.5f}});
  jelly->OnHit(SkillOf(hero), hero, {.raw_damage = 4});
  jelly->OnHit(DefaultAttackOf(hero), hero, {.raw_damage = 4, .canLeechLife = false});
  jelly->OnHit(DefaultAttackOf(hero), hero, {.raw_damage = 4});
  EXPECT_FLOAT_EQ(hero->hpNow(), 12);
}

TEST_F(Fighters, HeirloomsChangeTheBlowsBetweenHeroesAndBosses) {
  StartWith({{"collection_s2_02_000.global.bossDamageBonus", 0.5f},
             {"collection_s3_02_000.global.increaseDamageAmount", 1},
             {"collection_s3_02_001.global.bossDefaultAttackDecreaseRate", 0.5f},
             {"collection_epilogue_02_007.global.damageReductionRate", 0.25f},
             {"collection_s3_02_002.global.onDefaultAttackedRageRate", 0.3f},
             {"collection_s3_02_002.global.onDefaultAttackedRageDuration", 4}});
  auto* hero = Cook();
  auto *boss = Boss(), *jelly = Jelly();
  const auto strike = [](fight_actor_animate* target, fight_skill_subaction* with, bool isTrueDamage = false) {
    return target->OnHit(with, with->caster(), {.raw_damage = 8, .isTrueDamage = isTrueDamage}).attackDamage;
  };

  // The boss bonus makes 8 into 8 * 1.5 = 12 and leaves the jelly's 8 alone. Once the boss is
  // entangled, increaseDamageAmount adds a whole share more, 12 * 2 = 24. True damage passes by
  // both and stays 8.
  EXPECT_EQ(strike(jelly, SkillOf(hero)), 8);
  EXPECT_EQ(strike(boss, SkillOf(hero)), 12);
  Afflict(boss, Effect::Entangle);
  EXPECT_EQ(strike(boss, SkillOf(hero)), 24);
  EXPECT_EQ(strike(boss, SkillOf(hero), true), 8);

  // Heroes take a quarter less, 8 * 0.75 = 6. A boss's default attack is halved on top of that, 6
  // * 0.5 = 3, and it alone of these three blows sets off the rage.
  EXPECT_EQ(strike(hero, DefaultAttackOf(jelly)), 6);
  EXPECT_EQ(strike(hero, SkillOf(boss)), 6);
  EXPECT_FALSE(hero->Has(Effect::S3Collection_02_002_Buff));
  EXPECT_EQ(strike(hero, DefaultAttackOf(boss)), 3);
  EXPECT_FLOAT_EQ(hero->GetStatCoeff(CoeffName::S3Collection_02_002_defaultAttackDamageBuff), 0.3f);
}

TEST_F(Fighters, OneHeroAFightIsSavedAndTheFallenStrengthenTheRest) {
  StartWith({{"collection_weapon_02_000.global.lifeSaveHPRate", 0.25f},
             {"collection_weapon_02_000.global.lifeSaveShieldAmount", 0.5f},
             {"collection_weapon_02_000.global.lifeSaveShieldDuration", 3},
             {"collection_s2_02_000.global.heroDamageBuffOnKilled", 0.125f}});
  auto *gone = Cook(), *saved = Cook(), *late = Cook();
  fight_skill_subaction* bite = DefaultAttackOf(Jelly());

  // A suicide is not rescued and doesn't use up the rescue, nor does the later hit on the body. So
  // the next hero in the loop is saved, and the third finds the rescue spent. The order of the
  // loop matters.
  gone->Suicide();
  for (auto* hero : {gone, saved, late}) hero->OnHit(bite, nullptr, {.raw_damage = 1000});
  EXPECT_TRUE(gone->isDead && late->isDead);
  EXPECT_FALSE(saved->isDead);
  EXPECT_NEAR(saved->hpNow(), saved->stat->HPMax() / 4, 0.01);
  EXPECT_FLOAT_EQ(saved->hpHandler->shield_total_amount(), saved->stat->HPMax() / 2);
  // Two heroes have fallen, one before and one after the rescue: 2 * 0.125 = 0.25.
  EXPECT_EQ(saved->GetStatCoeff(CoeffName::S2Collection_DamageBuff), 0.25f);
}

TEST_F(Fighters, MiningGivesAShieldAndAHealEveryTenSecondsWhoseSurplusBecomesShield) {
  StartWith({{"miningLv.shield", 0.25f},
             {"miningLv.hpRegen", 0.125f},
             {"collection_s3_02_004.global.healEffectivenessBuffRate", 1},
             {"collection_s3_02_004.global.convertOverhealToShieldRate", 0.5f}});
  // A coarse step that binary floats hold exactly, so many steps add up to whole seconds without
  // drift.
  step = 0.25f;
  HPHandler& health = *Cook()->hpHandler;
  const float full = health.hp_max();
  health.hp_now = full * 0.625f;

  RunFor(9.5f);
  EXPECT_FLOAT_EQ(health.hp_now, full * 0.625f);
  RunFor(1);
  // The heal of 0.125 is doubled by the effectiveness bonus of 1, so 0.625 + 0.25 = 0.875 of full
  // health.
  EXPECT_FLOAT_EQ(health.hp_now, full * 0.875f);
  EXPECT_FLOAT_EQ(health.shield_total_amount(), full / 4);
  RunFor(10);
  // The second heal reaches 1.125; half of the surplus 0.125 becomes shield, which is full / 16.
  // The mining shield is still one quarter, so it doesn't pile up with each round.
  EXPECT_FLOAT_EQ(health.shield_total_amount(), full / 4 + full / 16);
}

TEST_F(Fighters, SomeEffectsAreRefused) {
  auto* jelly = Jelly();
  Afflict(jelly, Effect::Invincible);
  // AddStatusEffect answers -1 for a refusal and an id from 0 up otherwise. Invincibility keeps
  // out the stun but not the entangling.
  EXPECT_EQ(Afflict(jelly, Effect::Stun), -1);
  EXPECT_GE(Afflict(jelly, Effect::Entangle), 0);
  EXPECT_EQ(Afflict(Boss(), Effect::Taunt), -1);
  // Boss() would wake it with Idle_Fight; made directly, it still sleeps and refuses the slow.
  EXPECT_EQ(Afflict(Monster("monster_000_boss", 3), Effect::Slow), -1) << "asleep";

  auto* hero = Cook();
  Afflict(hero, Effect::Cream_Protect_Buff);
  hero->OnHitDOT(DefaultAttackOf(jelly), jelly, {1, 2});
  EXPECT_FALSE(hero->dotHandler->dotExists());
}

TEST_F(Fighters, CrowdControlLastsUntilItsLastEffectEnds) {
  auto* jelly = Jelly(5);
  // Each effect is put on twice, for 1 and for 2 seconds. At 1.5 seconds the short ones have ended
  // and must not free the jelly while the long ones last; at 2.5 all are gone.
  for (const float seconds : {1.0f, 2.0f}) {
    for (const Effect type : {Effect::Stun, Effect::Entangle, Effect::Freeze}) Afflict(jelly, type, seconds);
  }
  RunFor(1.5f);
  jelly->SetDirection(1);
  EXPECT_TRUE(jelly->isStunned);
  EXPECT_EQ(jelly->moveSpeed(), 0);
  // The turn asked for above is ignored while the jelly is held, so it still faces left.
  EXPECT_EQ(jelly->direction_x(), -1);

  RunFor(1);
  jelly->SetDirection(1);
  EXPECT_FALSE(jelly->isStunned);
  EXPECT_GT(jelly->moveSpeed(), 0);
  EXPECT_EQ(jelly->direction_x(), 1);
}
