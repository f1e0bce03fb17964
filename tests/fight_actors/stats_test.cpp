/*
 * Checks how coefficients combine into an actor's numbers, first on a bare coefficient table and
 * then through the stats of real heroes and monsters. Stat cases are ratios to the same actor's
 * plain number, so they hold whatever the data tables say. The tests after them compare fights
 * with and without the player's bonuses, and look at what happens to numbers already in use when
 * the floor or the caster changes.
 */
#include "Scenes/fight/actors/Companions.h"
#include "Scenes/fight/core/CompanionManagers.h"
#include "Scenes/fight/core/StatSets.h"
#include "fight_actors/Fighters.h"

using enum CoeffName;

TEST(Coefficients, CombineByTheirRuleAndGoBackWhenEntriesLeave) {
  // Damage buffs multiply, 1.5 * 2 = 3, and defences multiply what is left, 0.5 * 0.5 = 0.25.
  // Defences over 1 stop at 0: the bare product of -0.5 and -1 would let 0.5 through. Criticals
  // add up. Of the two speed entries, the buff keeps the largest and the debuff the smallest. The
  // neutral 0 takes no part in that, or the buff row would give 0 and not -0.2.
  const struct {
    CoeffName name;
    float first, second, without, both;
  } cases[] = {{DamageBuff, 0.5f, 1, 1, 3},
               {Defense_All, 0.5f, 0.5f, 1, 0.25f},
               {Defense_Skill, 1.5f, 2, 1, 0},
               {Critical, 0.25f, 0.5f, 0, 0.75f},
               {MoveSpeedBuff, -0.2f, -0.5f, 0, -0.2f},
               {MoveSpeedDebuff, 0.3f, 0.1f, 0, 0.1f}};
  for (const auto& c : cases) {
    SCOPED_TRACE(fight_statinfo_coeffs::TextOf(c.name));
    fight_statinfo_coeffs coeffs;
    const int plain = coeffs.AddCoeff(c.name, c.first);
    // The Rage entry borrows the plain entry's id, so the two must be kept apart by their source.
    // The 99 is replaced by the next line, because source and id are the same.
    coeffs.AddCoeff(c.name, StatusEffectType::Rage, plain, 99);
    coeffs.AddCoeff(c.name, StatusEffectType::Rage, plain, c.second);
    EXPECT_FLOAT_EQ(coeffs.GetStatCoeff(c.name), c.both);
    coeffs.RemoveCoeff(c.name, plain);
    coeffs.RemoveCoeff(c.name, StatusEffectType::Rage, plain);
    // Compared exactly: no rounding residue may stay behind once the entries have gone.
    EXPECT_EQ(coeffs.GetStatCoeff(c.name), c.without);
  }
}

TEST(Coefficients, AnUnknownNameInATableIsSaidOnce) {
  LogCapture log;
  EXPECT_EQ(fight_statinfo_coeffs::Named("BaseDefense_Overwrite"), Defense_Base_Overwrite);
  EXPECT_FALSE(fight_statinfo_coeffs::Named("Appetite"));
  // The warning is remembered beyond the call, so the name has to be one that nothing asked for
  // earlier.
  EXPECT_TRUE(log.Has("Appetite"));
  log.Clear();
  fight_statinfo_coeffs::Named("Appetite");
  EXPECT_EQ(log.Text(), "");
}

namespace {

struct StatCase {
  const char* story;
  // The number under test, as a pointer to the method that computes it.
  float (fight_stat::*stat)() const;
  std::vector<std::pair<CoeffName, float>> entries;
  float timesThePlain;
  bool withTheFlow = false;
};

// Each case on the same actor, against its number without any entry.
void ExpectStats(fight_actor& actor, const std::vector<StatCase>& cases) {
  for (const StatCase& c : cases) {
    actor.statinfo_coeffs.Reset();
    // Read after the reset and before the case's entries, as this is the number they are measured
    // against. It is also the divisor, so it must not be 0.
    const float plain = (*actor.stat.*c.stat)();
    // Set for each case, false included, or a case with the flow would pass it on to the next.
    actor.actor_variables.Set(s3_choco_movespeed_direction, c.withTheFlow);
    for (const auto& [name, value] : c.entries) actor.AddStatCoeff(name, value);
    EXPECT_NEAR((*actor.stat.*c.stat)() / plain, c.timesThePlain, 1e-5) << c.story;
  }
}

// Both entries are there in either direction, and the actor variable picks one: 1 + 1 = 2 with the
// flow, 1 - 0.75 = 0.25 against it.
const std::vector<std::pair<CoeffName, float>> kChocolate{{S3ChocoMovespeedBuffFactor, 1},
                                                          {S3ChocoMovespeedDebuffFactor, -0.75f}};

}  // namespace

TEST_F(Fighters, BuffsMoveAHerosNumbers) {
  using S = fight_stat;
  auto* hero = Cook();
  const float base = hero->stat->DefenseBase();
  // Defense is the share of damage that gets through, so lower is better: an overwrite of 0.9
  // leaves 0.1, while 0.01 would leave more than the hero's own and is ignored. Of different slows
  // the worst counts alone, but stacked attack slows add up before the buff: (1 - 0.5) * 1.5 =
  // 0.75.
  ExpectStats(*hero,
              {{"buffs multiply", &S::AttackPower, {{DamageBuff, 1}, {Hero003_Shield_DamageBuff, 0.5f}}, 3},
               {"the worst slow", &S::MoveSpeed, {{MoveSpeedDebuff, -0.3f}, {MazeIcebossMoveSpeedDebuff, -0.5f}}, 0.5f},
               {"against the chocolate", &S::MoveSpeed, kChocolate, 0.25f},
               {"with the chocolate", &S::MoveSpeed, kChocolate, 2, true},
               {"stacked slows",
                &S::AttackSpeed,
                {{S2bossAttackSpeedDebuff, -0.25f}, {S2bossAttackSpeedDebuff, -0.25f}, {AttackSpeedBuff, 0.5f}},
                0.75f},
               {"a better base defence", &S::Defense, {{Defense_Base_Overwrite, 0.9f}}, 0.1f / base},
               {"a worse one", &S::Defense, {{Defense_Base_Overwrite, 0.01f}}, 1},
               {"no hit ever heals", &S::Defense, {{Hero006_Taunt_DefenseBuff, 2}}, 0},
               {"hardening", &S::Hardening, {{Defense_Default, 0.25f}, {Defense_Skill, 0.5f}}, 0.75f}});

  hero->statinfo_coeffs.Reset();
  const float speed = hero->moveSpeed();
  hero->AddStatCoeff(MoveSpeedDebuff, -0.5f);
  Afflict(hero, StatusEffectType::Cream_Protect_Buff);
  // The protection lifts a slow that was already there, and the speed is back to the full number.
  EXPECT_EQ(hero->moveSpeed(), speed);
}

TEST_F(Fighters, BuffsMoveAMonstersNumbers) {
  using S = fight_stat;
  ExpectStats(*Jelly(),
              {{"buffs multiply", &S::AttackPower, {{DamageBuff, 1}, {S3Boss000DoctorDamageBuff, 0.5f}}, 3},
               {"weakened", &S::Defense, {{Hero002_Entangle_Weaken, -0.5f}, {Defense_All, -1}}, 3},
               {"against the chocolate", &S::MoveSpeed, kChocolate, 0.25f},
               {"with the chocolate", &S::MoveSpeed, kChocolate, 2, true},
               {"slow and quick", &S::AttackSpeed, {{AttackSpeedDebuff, -0.5f}, {AttackSpeedBuff, 0.5f}}, 0.75f}});
}

TEST_F(Fighters, ThePlayersBonusesReachHeroesAndBosses) {
  const fight_stat* plain = Cook()->stat.get();
  // Copied out now, because the actor behind the pointer belongs to the fight that StartWith
  // replaces.
  const float power = plain->AttackPower(), speed = plain->MoveSpeed(), bossHealth = Boss()->hpNow();

  StartWith({{"miningLv.moveSpeed", 0.5f},
             {"miningLv.attackSpeed", 0.25f},
             {"miningLv.critical", 0.7f},
             {"collection_epilogue_02_007.global.meleeMovespeedBuff", 1},
             {"collection_s3_02_003.global.hpBonusDamageBuffRate", 1},
             {"collection_s3_02_003.global.hpBonusThreshold", 0.5f},
             {"collection_s1_02_000.global.all_defaultAttackBuffAmount", 0.5f},
             {"collection_epilogue_02_006.global.additionalSkillDamageEffectiveness", 0.25f},
             {"collection_s3_02_001.global.bossHpReductionRate", 0.25f}});
  auto* hero = Cook();
  // The two bonuses multiply: 1.5 * 2 = 3.
  EXPECT_FLOAT_EQ(hero->moveSpeed(), speed * 3);
  EXPECT_FLOAT_EQ(hero->stat->AttackSpeed(), 1.25f);
  EXPECT_FLOAT_EQ(Boss()->hpNow(), bossHealth * 0.75f);
  hero->AddStatCoeff(Critical, 0.5f);
  // 0.7 + 0.5 would be 1.2; a probability stops at 1.
  EXPECT_EQ(hero->stat->CriticalProbability(), 1);

  EXPECT_FLOAT_EQ(hero->stat->AttackPower(), power * 2);
  // At full health the bonus doubled the power. 0.4 is below the threshold of 0.5, so it falls
  // away, and what remains is 2 * 1.5 = 3 for a default attack and 2 * 1.25 = 2.5 for a skill.
  hero->hpHandler->hp_now *= 0.4f;
  EXPECT_FLOAT_EQ(hero->CalculateRawDamage(2, true), power * 3);
  EXPECT_FLOAT_EQ(hero->CalculateRawDamage(2, false), power * 2.5f);
}

TEST_F(Fighters, AMonsterKeepsItsShareOfHealthWhenTheFloorGrowsAndItsHealthWhenItShrinks) {
  auto* jelly = Jelly();
  auto* trouble = Spawn<fight_actor_inanimate_worldeffect>(R"({"fight_actorcomp_control_empty": {},
      "fight_actor_inanimate_worldeffect": {"worldeffectCode": "worldeffect_countable_000"}})");
  // Entered by hand, so that a change of floor finds the effect and renews its stats.
  Fight().worldeffect->worldEffects.emplace_back(trouble);
  const float full = jelly->hpNow(), power = trouble->stat->AttackPower();
  jelly->hpHandler->hp_now = full / 2;

  Fight().SetFloorLv(40);
  const float grown = jelly->hpNow();
  EXPECT_GT(grown, full);
  // Half of the old maximum becomes half of the new one.
  EXPECT_FLOAT_EQ(grown, jelly->stat->HPMax() / 2);
  EXPECT_GT(trouble->stat->AttackPower(), power);

  Fight().SetFloorLv(39);
  // Going down a floor leaves the health as it was, though the share is then no longer one half.
  EXPECT_EQ(jelly->hpNow(), grown);
}

TEST_F(Fighters, ASkillObjectKeepsTheNumbersThatItsCasterHad) {
  auto* hero = Cook();
  hero->AddStatCoeff(DamageBuff, 1);
  const float power = hero->stat->AttackPower();

  auto* shot = Written(R"({"fight_actor_inanimate_skill": {}, "fight_actorcomp_control_empty": {}})")
                   ->Instantiate(Fight().GetNode(), Template::Start::Asleep)
                   .Get<fight_actor_inanimate_skill>();
  shot->SetSubactionFrom(SkillOf(hero));
  shot->Initialize(fight_actor::InitializeData(hero));
  // A buff that the caster gains after the shot was set up must not reach it.
  hero->AddStatCoeff(DamageBuff, 1);
  EXPECT_EQ(shot->stat->AttackPower(), power);
  EXPECT_EQ(shot->spawner(), hero);
}
