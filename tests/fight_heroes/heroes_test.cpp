// The heroes' own skills, with the shipped rows and templates.
#include <gmock/gmock.h>

#include "Data/Skills/SkillTable.h"
#include "Scenes/fight/actors/HitProcessor.h"
#include "Scenes/fight/actors/Taunter.h"
#include "Scenes/fight/core/Mover.h"
#include "fight_actors/Fighters.h"

namespace {

using Effect = StatusEffectType;

class HeroSkills : public Fighters {
 protected:
  using Chef = fight_actor_animate_character_hero;
  static constexpr float kPlenty = 10000;

  Chef* Join(std::string_view id, float x = 0) { return Idle(Hero(id, x)); }
  fight_actor_animate* Dummy(float x) {
    auto* dummy = Jelly(x);
    dummy->control->PlayStatus(status::Idle_Fight);
    dummy->hpHandler->hp_now = kPlenty;
    return dummy;
  }
  static float Lost(const fight_actor_animate* dummy) { return kPlenty - dummy->hpNow(); }

  // Returns just after it has taken effect.
  void Activate(Chef* hero, float atX = 0) {
    hero->ActiveSkillTargetPos = {atX, 0, 0};
    ASSERT_TRUE(hero->skill->CastSkill(hero->skill->active_skill, nullptr, true));
    RunFor(0.6f);
  }
  void Attack(Chef* hero) {
    ASSERT_TRUE(hero->skill->CastSkill(hero->skill->default_skills[0], nullptr, true));
    RunFor(2);
  }
  static float Waiting(const Chef* hero) { return hero->GetCooltimeLeft(hero->skill->active_skill->skillName()); }

  // Of one cast, to the last of so many monsters that stand in a row before the hero.
  float DamageOf(std::string_view id, bool active, int monsters, float spacing) {
    Chef* hero = Join(id);
    fight_actor_animate* last = nullptr;
    for (int i = 0; i < monsters; ++i) last = Dummy(1.5f + i * spacing);
    active ? Activate(hero, 1.5f) : Attack(hero);
    RunFor(14);
    return Lost(last) / hero->CalculateRawDamage(1, false) / last->stat->Defense();
  }
};

}  // namespace

TEST_F(HeroSkills, DealTheirAttackPowersWithAndWithoutHeirlooms) {
  const struct {
    std::string_view hero;
    bool active;
    float attackPowers;
    Bonuses bonuses = {};
    int monsters = 1;
    float spacing = 0.2f;
  } cases[] = {
      {"hero_003", false, 1},
      {"hero_004", true, 13},
      {"hero_004",
       true,
       13 * 1.5f * 1.2f,
       {{"collection_s1_01_001.hero_004.damageBonusAmount", 0.5f},
        {"collection_epilogue_02_004.hero_004.moreDamageRate", 0.2f}}},
      {"hero_005", true, 3},
      {"hero_005", true, 5, {{"collection_s1_01_002.hero_005.damageEffectiveness", 2}}},
      {"hero_006", false, 1},
      {"hero_006", true, 2},
      {"hero_007", false, 0, {}, 2, 1.5f},
      {"hero_007",
       false,
       0.3f,
       {{"collection_s1_02_000.global.melee_additionalDamageRate", 0.3f},
        {"collection_s1_02_000.global.melee_additionalDamageRange", 3}},
       2,
       1.5f},
      {"hero_008", true, 10},
      {"hero_008",
       true,
       10 * 1.5f * 1.2f,
       {{"collection_weapon_01_002.hero_008.activeDamageBuffAmount", 0.5f},
        {"collection_epilogue_02_005.hero_008.activeDamageBuff", 0.2f},
        {"collection_epilogue_02_005.hero_008.activeDurationBuff", 3}}},
      {"hero_008", false, 1.8f},
      {"hero_008", false, 1.8f * 0.65f, {}, 3},
      {"hero_008", false, 1.8f * 0.3f, {}, 6},
      {"hero_008",
       false,
       1.8f * 0.5f * 1.3f,
       {{"collection_weapon_01_002.hero_008.defaultMinDecayFactor", 0.5f},
        {"collection_epilogue_02_005.hero_008.defaultAttackDamageBuff", 0.3f}},
       6},
      {"hero_008", false, 0, {}, 2, 4.7f},
      {"hero_008", false, 1.8f * 0.825f, {{"collection_s4_02_002.global.rangeBuff", 0.2f}}, 2, 4.7f},
      {"hero_009", false, 1},
      {"hero_009",
       false,
       4,
       {{"collection_weapon_01_003.hero_009.additionalTrueDamageRate", 100},
        {"collection_weapon_01_003.hero_009.additionalTrueDamageMaxAmount", 3}}},
      {"hero_010", false, 0.9f},
  };
  for (const auto& c : cases) {
    StartWith(c.bonuses);
    EXPECT_NEAR(DamageOf(c.hero, c.active, c.monsters, c.spacing), c.attackPowers, 0.01f)
        << c.hero << ", case " << &c - cases;
  }
}

TEST_F(HeroSkills, EveryActiveSkillIsCastByTheAutoBattleAtTheFirstAndLastRank) {
  step = 1.0f / 16;
  for (const std::string_view growth : {"rank=1", "rank=60 weapon=999"}) {
    for (const std::string_view party :
         {"hero_003,hero_004,hero_005,hero_006", "hero_007,hero_008,hero_009,hero_010"}) {
      Start(Concat("heroes=", party, " auto monsters=monster_000_boss against=200 level=150 ", growth));
      RunFor(6);
      for (auto* hero : Fight().actors->GetMainHeroes())
        EXPECT_GT(Waiting(hero->AsHero()), 0) << hero->AsHero()->characterCode << ' ' << growth;
    }
  }
}

TEST_F(HeroSkills, TheCrustCoversThePartyAndItsBuffGoesWithEachShield) {
  StartWith({{"collection_s3_01_001.hero_003.attackIncreaseAmount", 0.1f},
             {"collection_s3_01_001.hero_003.defenseIncreaseAmount", 0.5f}});
  Chef *crumb = Join("hero_003"), *other = Join("hero_001", -6);
  Activate(crumb);
  const float crust = 0.35f * other->hpHandler->hp_max();
  EXPECT_NEAR(other->hpHandler->shield_total_amount(), crust, 0.01f);

  other->DecrementHealth(crust, {});
  EXPECT_NEAR(other->hpHandler->shield_total_amount(), crust / 2, 0.01f);
  EXPECT_TRUE(other->Has(Effect::Hero003_Shield_DamageBuff));
  other->DecrementHealth(crust + 1, {});
  EXPECT_FALSE(other->Has(Effect::Hero003_Shield_DamageBuff));
  EXPECT_TRUE(crumb->Has(Effect::Hero003_Shield_DamageBuff));
  RunFor(4);
  Activate(crumb);
  RunFor(4);
  EXPECT_TRUE(crumb->Has(Effect::Hero003_Shield_DamageBuff)) << "the second crust still holds";
  RunFor(4);
  EXPECT_FALSE(crumb->Has(Effect::Hero003_Shield_DamageBuff));
}

TEST_F(HeroSkills, TheRindGoesToTheChosenAndTheWeakestAndHardensThemAfterwards) {
  StartWith({{"collection_s1_01_003.hero_007.additionalShieldEffectiveness", 0.2f},
             {"collection_s1_01_003.hero_007.shieldAttackBuff", 0.1f}});
  Chef *brie = Join("hero_007"), *chosen = Join("hero_001", -6), *weakest = Join("hero_002", 4);
  const float soft = chosen->stat->Defense();
  Activate(brie, -6);
  EXPECT_NEAR(chosen->hpHandler->shield_total_amount(), 0.5f * chosen->hpHandler->hp_max(), 0.01f);
  EXPECT_NEAR(weakest->hpHandler->shield_total_amount(), 0.2f * weakest->hpHandler->hp_max(), 0.01f);
  EXPECT_FALSE(brie->hpHandler->shild_exists());
  EXPECT_TRUE(weakest->Has(Effect::Hero007_Shield_DamageBuff));
  RunFor(6);
  EXPECT_FALSE(weakest->Has(Effect::Hero007_Shield_DamageBuff));
  EXPECT_LT(chosen->stat->Defense(), soft) << "the share of a blow that gets through";
}

TEST_F(HeroSkills, ForceToSpareShortensPattysWaitUpToItsCap) {
  const auto waitAfterKill = [&](float rate, float cap) {
    StartWith({{"collection_epilogue_02_004.hero_004.moreDamageRate", rate},
               {"collection_epilogue_02_004.hero_004.maxDecrCooltime", cap},
               {"collection_s1_01_001.hero_004.movespeedBuff", 0.3f},
               {"collection_s1_01_001.hero_004.movespeedBuffDuration", 5}});
    Chef* patty = Join("hero_004");
    auto* victim = Dummy(3);
    victim->hpHandler->hp_now = patty->CalculateRawDamage(13, false) * (1 + rate) * victim->stat->Defense() / 3;
    Activate(patty, 3);
    EXPECT_TRUE(patty->Has(Effect::Hero004_Collection_MovespeedBuff));
    return Waiting(patty);
  };
  const float whole = waitAfterKill(0, 10);
  EXPECT_NEAR(whole - waitAfterKill(0.5f, 10), 8, 0.01f);
  EXPECT_NEAR(whole - waitAfterKill(0.5f, 2), 2, 0.01f);
}

TEST_F(HeroSkills, TheSparkJumpsAsOftenAsItMayAndSlowsEachOnceInEveryUse) {
  StartWith({{"collection_s1_01_002.hero_005.additionalTargetCounts", 2},
             {"collection_s1_01_002.hero_005.additionalStunRange", 3}});
  Chef* fizz = Join("hero_005", -5);
  const std::vector row{Dummy(0), Dummy(2.5f), Dummy(5), Dummy(7.5f)};
  for (int use = 0; use < 2; ++use) {
    Activate(fizz, 0);
    RunFor(4.5f);
    std::vector<int> slows;
    for (const auto* monster : row) slows.push_back(monster->status_effect_handler->GetCurrentStack(Effect::Slow));
    EXPECT_THAT(slows, testing::ElementsAre(1, 1, 1, 0));
    RunFor(5);
  }
}

TEST_F(HeroSkills, SirRoastDrawsThoseInHisBandShrugsOffBlowsAndLeavesOnTime) {
  StartWith({{"collection_weapon_01_001.hero_006.attackBuffAmount", 0.1f},
             {"collection_weapon_01_001.hero_006.defenseBuffAmount", 0.1f}});
  Chef *pickle = Join("hero_006", -8), *near = Join("hero_001", 0);
  auto *inside = Monster("monster_000_small", 5), *outside = Monster("monster_000_small", 9.5f);
  inside->hpHandler->hp_now = kPlenty;
  Idle(outside);
  Activate(pickle, 2);
  RunFor(4);
  const auto* roast = dynamic_cast<fight_actor_animate_hero_006_taunter*>(inside->control->GetCurrentAttackTarget());
  ASSERT_TRUE(roast);
  EXPECT_EQ(roast->hpNow(), 1);
  EXPECT_FALSE(outside->isTaunted);
  EXPECT_TRUE(near->Has(Effect::Hero006_Collection_TauntBuff));
  EXPECT_FALSE(pickle->Has(Effect::Hero006_Collection_TauntBuff));
  RunFor(3.2f);
  EXPECT_FALSE(roast->GetNode().IsActive());
  EXPECT_FALSE(inside->isTaunted);
}

TEST_F(HeroSkills, ThePooledBreathPointsWhereverSheFaces) {
  Chef* mala = Join("hero_008");
  for (const float x : {-3, -3, 3}) {
    auto *before = Dummy(x), *behind = Dummy(-1.5f * x);
    Attack(mala);
    EXPECT_GT(Lost(before), 0) << x;
    EXPECT_EQ(Lost(behind), 0);
    before->hpHandler->hp_now = behind->hpHandler->hp_now = 1;
    Kill(before);
    Kill(behind);
  }
}

TEST_F(HeroSkills, TheTrapGathersAndHoldsAllInReachButBosses) {
  Chef* udon = Join("hero_009", -8);
  auto *caught = Dummy(0), *far = Dummy(-4);
  auto* boss = Boss();
  const float bossX = boss->Position().x;
  Afflict(caught, Effect::Entangle, 10);
  Activate(udon, 3);
  RunFor(1.5f);
  EXPECT_NEAR(caught->Position().x, 3, 0.05f);
  EXPECT_TRUE(caught->physics->moveSelfBlocked() && caught->actor_variables.Get(hero_009_active_000_pulled));
  EXPECT_TRUE(caught->Has(Effect::DecreaseDefense_All));
  EXPECT_EQ(far->Position().x, -4);
  EXPECT_EQ(boss->Position().x, bossX);
  RunFor(2);
  EXPECT_FALSE(caught->physics->moveSelfBlocked() || caught->actor_variables.Get(hero_009_active_000_pulled));
}

TEST_F(HeroSkills, TheHeirloomDeepensUdonsMark) {
  const auto marked = [&](float more) {
    StartWith({{"collection_weapon_01_003.hero_009.additionalDecreaseDefenseRate", more}});
    auto* target = Dummy(4);
    Attack(Join("hero_009"));
    return target->hpHandler->PredictDamage(10, {.isDefaultAttack = true}).final_damage();
  };
  EXPECT_GT(marked(-0.15f), marked(0));
}

TEST_F(HeroSkills, AToastQuickensEverybodyAndShortensOnlyTheOthersWaits) {
  StartWith({{"collection_s3_01_002.hero_010.cooltimeDecreaseAmount", -4},
             {"collection_s3_01_002.hero_010.defaultAttackIncreaseAmount", 0.5f}});
  Chef *count = Join("hero_010"), *crumb = Join("hero_003", -5);
  Activate(crumb);
  RunFor(1);
  const float speed = crumb->stat->AttackSpeed(), blow = crumb->CalculateRawDamage(1, true), waiting = Waiting(crumb);
  Activate(count);
  EXPECT_FLOAT_EQ(crumb->stat->AttackSpeed(), 2 * speed);
  EXPECT_FLOAT_EQ(crumb->CalculateRawDamage(1, true), 1.5f * blow);
  EXPECT_TRUE(crumb->Has(Effect::Leech_Default));
  EXPECT_NEAR(Waiting(crumb), waiting - 4.6f, 0.05f);
  EXPECT_GT(Waiting(count), 23);
}

// Ticks share the damage by a rounded count, so a duration between two counts would deal more than its card says.
TEST_F(HeroSkills, SkillsThatTickDealWhatTheirRowsSayAtEveryDuration) {
  step = 1.0f / 32;
  for (const std::string_view id : {"hero_006", "hero_008"}) {
    for (const std::string_view growth :
         {"rank=15", "rank=50", "weapon=999", "rank=15 weapon=999", "rank=50 weapon=999"}) {
      Start(Concat(growth, " heroes=", id));
      Chef* hero = Idle(Fight().actors->GetMainHeroes()[0]->AsHero());
      Place(hero, 0);
      auto* dummy = Dummy(9);
      Activate(hero, 9);
      RunFor(12);
      const float promised = hero->skill->active_skill->GetLastTakenSnapshot()->data.totalDamageEffectiveness;
      EXPECT_NEAR(Lost(dummy) / hero->CalculateRawDamage(1, false) / dummy->stat->Defense(), promised, 0.01f)
          << id << ' ' << growth;
    }
  }
}

TEST_F(HeroSkills, RanksAndWeaponsReachWhatTheSkillsDo) {
  const auto veteran = [&](std::string_view id, float atX) {
    Start(Concat("rank=60 weapon=999 heroes=", id));
    Chef* hero = Idle(Fight().actors->GetMainHeroes()[0]->AsHero());
    Place(hero, 0);
    auto* dummy = Dummy(9);
    Activate(hero, atX);
    return std::pair(hero, dummy);
  };
  for (const auto& [id, attackPowers] : {std::pair("hero_004", 21.45f), {"hero_008", 13.5f}}) {
    const auto [hero, dummy] = veteran(id, 9);
    RunFor(12);
    EXPECT_NEAR(Lost(dummy) / hero->CalculateRawDamage(1, false) / dummy->stat->Defense(), attackPowers, 0.01f) << id;
  }
  for (const auto& [id, share] : {std::pair("hero_003", 0.45f), {"hero_007", 0.65f}}) {
    const auto& health = *veteran(id, 0).first->hpHandler;
    EXPECT_NEAR(health.shield_total_amount() / health.hp_max(), share, 0.001f) << id;
  }
  const struct {
    std::string_view hero;
    Effect effect;
    float seconds;
  } lasting[] = {{"hero_005", Effect::Stun, 4.8f}, {"hero_006", Effect::Taunt, 10.5f}, {"hero_010", Effect::Blood, 8}};
  for (const auto& c : lasting) {
    const auto [hero, dummy] = veteran(c.hero, 9);
    const int from = frame;
    RunUntil([&, hero = hero, dummy = dummy] { return !hero->Has(c.effect) && !dummy->Has(c.effect); }, 20);
    EXPECT_NEAR((frame - from) * kStep, c.seconds, 0.2f) << c.hero;
  }
  const auto* caught = veteran("hero_009", 3.2f).second;
  RunFor(1.5f);
  EXPECT_NEAR(caught->Position().x, 3.2f, 0.05f);
}

TEST_F(HeroSkills, EachAnswersItsBossInAnAutoBattleThatOnlyCounters) {
  using namespace FightAutoAI;
  step = 1.0f / 16;
  for (const auto& [id, stage] : {std::pair("hero_003", "003_boss"),
                                  {"hero_004", "003_boss"},
                                  {"hero_005", "004_boss"},
                                  {"hero_006", "005_boss"},
                                  {"hero_007", "006_boss"},
                                  {"hero_008", "007_boss"},
                                  {"hero_009", "008_boss"},
                                  {"hero_010", "009_boss"}}) {
    const auto data = DataFor(Concat(stage, " auto against=50 heroes=", id));
    data->autoFightOptions = {HeroAIUseSkillMode::UseToCounterOnly, AutoAITargetPriority::Boss,
                              AutoAITargetPriority::Boss};
    Open(data).beginFight();
    Chef* hero = Fight().actors->GetMainHeroes()[0]->AsHero();
    hero->hpHandler->hp_now = 1e30f;
    EXPECT_TRUE(RunUntil([&] { return Waiting(hero) > 0; }, 60)) << id;
  }
}
