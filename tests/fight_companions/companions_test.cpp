/*
 * Starts fights with a spirit or with creams, gives them orders, and checks the health, effects
 * and cooltimes that result. WithSpirit and WithCreams compose the setup for Start and then call
 * Settle, which fills party, so one of them has to come before party or an order is used. An order
 * is a CastActiveSkill flag that the fight takes up in the following frames. The last test looks
 * at the prefab pools instead, and requires that no order creates a pool in mid fight.
 */
#include "Scenes/fight/actors/Companions.h"
#include "Data/Skills/StatusEffectRuntime.h"
#include "Scenes/fight/control/fight_actorcomp_control.h"
#include "Scenes/fight/core/CompanionManagers.h"
#include "Scenes/fight/core/input/fight_manager_input.h"
#include "Scenes/fight/skills/fight_actorcomp_skill.h"
#include "Utilities/Prefabs/PrefabVarietyPooler.h"
#include "arena/SkillArena.h"

namespace {

class Companions : public SkillArena {
 protected:
  // Stats are comma separated entries of the form item.owner.member:value. Without any, the stats
  // key is left out altogether.
  void WithSpirit(std::string_view spirit, std::string_view stats = "") {
    Start(Concat("heroes=hero_000,hero_001,hero_002 spirit=", spirit, stats.empty() ? "" : " stats=", stats));
    Settle();
  }
  void WithCreams(std::string_view stats) {
    Start(Concat("heroes=hero_000,hero_001 creams stats=", stats));
    Settle();
  }
  // Reads the heroes anew after each Start, since a test that starts several fights would
  // otherwise hold on to those of the fight before.
  void Settle() {
    party = Fight().actors->GetMainHeroes();
    for (auto* hero : party) Idle(hero);
    RunFor(0.25f);
  }
  // There has to be a spirit, as front() of an empty list is undefined; call WithSpirit first.
  void OrderSpirit() {
    Fight().spirit->spirits.front()->CastActiveSkill = true;
    RunFrames(2);
  }
  // The flag is written for each cream, so an earlier order that was not taken up is withdrawn. A
  // code that matches none orders nothing, without an error.
  void OrderCream(std::string_view code) {
    for (const auto& cream : Fight().cream->creams) cream->CastActiveSkill = cream->code == code;
    RunFrames(2);
  }
  fight_actor_animate* Dummy(float x) {
    fight_actor_animate* monster = Idle(Monster("monster_000_boss", x));
    monster->control->PlayStatus(status::Idle_Fight);
    return monster;
  }
  static float Share(const fight_actor_animate* actor) { return actor->hpNow() / actor->hpHandler->hp_max(); }
  // The share is one of the maximum, not of the health that is left. Shield and defense are passed
  // over so that exactly this amount is lost.
  static void Wound(fight_actor_animate* actor, float share) {
    actor->hpHandler->DecrementHealth(actor->hpHandler->hp_max() * share,
                                      {.ignoreShield = true, .ignoreDefense = true});
  }
  // How often each of them loses health meanwhile.
  std::vector<int> CountBlows(const std::vector<fight_actor_animate*>& monsters, float seconds) {
    std::vector<int> blows(monsters.size());
    for (float time = 0; time < seconds; time += step) {
      // Health is refilled before each frame, so whatever is missing after it was lost in that
      // frame. Two blows in the same frame count as one, and wounds from before the call are wiped
      // out.
      for (auto* monster : monsters) monster->hpHandler->hp_now = monster->hpHandler->hp_max();
      RunFrames(1);
      for (size_t i = 0; i < monsters.size(); ++i) blows[i] += Lost(monsters[i]) > 0;
    }
    return blows;
  }

  Actors party;
};

struct Pooling {
  const char *spirit, *stats;
  bool pools;
};
class PooledHealth : public Companions, public testing::WithParamInterface<Pooling> {};

TEST_P(PooledHealth, SpreadsAWoundOverThePartyAndLosesNothing) {
  WithSpirit(GetParam().spirit, GetParam().stats);
  Wound(party[0], 0.6f);
  const float lost = Lost(party[0]);
  RunFor(0.6f);
  EXPECT_NEAR(Lost(party[0]) + Lost(party[1]) + Lost(party[2]), lost, 0.01f);
  // The pool levels the share of health, not the points. With three equal maxima, a wound of 0.6
  // leaves everybody at 0.8. Without a pool the others stay full.
  EXPECT_NEAR(Share(party[1]), GetParam().pools ? Share(party[0]) : 1, 1e-4f);
}
// The ice spirit appears twice: by itself it does not pool, and with the fitHP stat it does.
INSTANTIATE_TEST_SUITE_P(, PooledHealth,
                         testing::Values(Pooling{"spirit_earth", "", true}, Pooling{"spirit_ice", "", false},
                                         Pooling{"spirit_ice", "collection_s2_01_002.spirit_ice.fitHP:1", true}));

TEST_F(Companions, AHeroWhoJoinsLateSharesToo) {
  WithSpirit("spirit_earth");
  const auto* late = Idle(Hero("hero_003", -4));
  Wound(party[0], 0.6f);
  RunFor(0.6f);
  // Equal shares alone would also be found if everybody had simply been healed to full.
  EXPECT_LT(Share(late), 1);
  EXPECT_NEAR(Share(late), Share(party[0]), 1e-4f);
}

TEST_F(Companions, TheEarthHealsByItsRowAndItsHeirloom) {
  WithSpirit("spirit_earth", "collection_s2_01_000.spirit_earth.additionalHPEffectiveness:0.1");
  // All are wounded alike, so the sharing of health moves nothing between them and what they gain
  // is the healing alone.
  for (auto* hero : party) Wound(hero, 0.5f);
  RunFor(1);
  OrderSpirit();
  // From 0.5 to 0.9 is 0.4 of the maximum, the 0.1 of the stat included.
  EXPECT_NEAR(Share(party[1]), 0.9f, 1e-3f);
}

TEST_F(Companions, TheFireBuffsForGoodAndMakesSkillsReady) {
  WithSpirit("spirit_fire", "collection_s2_01_001.spirit_fire.increaseCriticalDuration:2");
  // Long enough to tell a lasting buff from one that merely starts with the fight.
  RunFor(20);
  EXPECT_TRUE(party[2]->Has(StatusEffectType::Spirit_Fire_Buff));
  fight_actorcomp_skill& skills = *party[0]->skill;
  // The cooltime is started by hand, so that its end after the order can be put down to the
  // spirit.
  skills.cooltimeHandler.Begin_Cooltime(skills.active_skill);
  ASSERT_FALSE(skills.IsSkillCooltimeDone("hero_000_active_000"));
  OrderSpirit();
  EXPECT_TRUE(skills.IsSkillCooltimeDone("hero_000_active_000"));
  EXPECT_TRUE(party[0]->Has(StatusEffectType::IncreaseCritical));
}

TEST_F(Companions, TheSweepsHitEverybodySixTimesWhereverTheyStand) {
  WithCreams(
      "collection_epilogue_02_002.cream.totalDamageEffectiveness:1,collection_epilogue_02_002.cream.stunDuration:1");
  const std::vector<fight_actor_animate*> monsters{Dummy(-9), Dummy(0), Dummy(9.5f)};
  OrderCream("cream_rangeattack");
  EXPECT_THAT(CountBlows(monsters, 1.7f), Each(1));
  EXPECT_TRUE(monsters[1]->isStunned);
  // One sweep fell into the first count and five fall into this one, which makes the six. The stun
  // of 1 second has run out by the end of it.
  EXPECT_THAT(CountBlows(monsters, 7), Each(5));
  EXPECT_FALSE(monsters[1]->isStunned);
  EXPECT_THAT(Objects("cream_rangeattack_active"), IsEmpty());
  EXPECT_THAT(Objects("figure_left"), IsEmpty());
}

TEST_F(Companions, TheVolleyThrowsTwoDollopsASecondAtWhomItIsAimedAndWeakens) {
  WithCreams(
      "collection_epilogue_02_001.cream.totalDamageEffectiveness:1,collection_epilogue_02_001.cream.damageDuration:2");
  fight_actor_animate* monster = Dummy(8);
  Dummy(-3);
  // The aim has to be set before the order, because the skill may already start in the frames that
  // OrderCream runs.
  for (const auto& cream : Fight().cream->creams) cream->ActiveSkillTargetPos = monster->Position();
  OrderCream("cream_targetattack");
  ASSERT_TRUE(RunUntil([&] { return Lost(monster) > 0; }, 5));
  EXPECT_TRUE(monster->Has(StatusEffectType::Cream_AttackTarget_Weaken));
  // Two dollops a second for 2 seconds make 4. The wait above ended with the first, so 3 are left
  // to count.
  EXPECT_THAT(CountBlows({monster}, 5), ElementsAre(3));
  EXPECT_THAT(Objects("cream_targetattack_active"), IsEmpty());
}

TEST_F(Companions, TheCreamCuresAndShieldsAndThenHasDoneItsShare) {
  WithCreams(
      "collection_epilogue_02_000.cream.buffDuration:6,collection_epilogue_02_000.cream.totalShieldEffectiveness:0.5");
  // The stun would last 9 seconds, so its end after 1 second is the work of the cream.
  const auto stun =
      StatusEffectDataFactory::CreateRuntime(StatusEffectType::Stun, StatusEffectAccumulateType::Overwrite, 9);
  party[1]->AddStatusEffect(party[1], party[1], stun.effType, stun, false);
  OrderCream("cream_protect");
  RunFor(1);
  EXPECT_FALSE(party[1]->isStunned);
  EXPECT_FLOAT_EQ(party[1]->hpHandler->shield_total_amount(), party[1]->hpHandler->hp_max() / 2);

  // This order goes to a different cream, so it shows that the one use is shared by all of them
  // and not granted to each.
  OrderCream("cream_rangeattack");
  EXPECT_THAT(Objects("cream_rangeattack_active"), IsEmpty());
}

TEST_F(Companions, ACreamIsAimedWithoutTheFaceOfTheHeroBefore) {
  WithCreams("collection_epilogue_02_001.cream.damageDuration:2");
  const Node* badge = Fight().GetNode().Find("aim/badge");
  // Returns to normal mode before it answers, so that each caster is aimed from the same starting
  // point.
  const auto showsFace = [&](IActiveSkillCaster* caster) {
    Fight().input->SwitchToSkill(caster);
    EXPECT_EQ(Fight().input->CurrentMode, fight_manager_input::Mode::Skill);
    const bool shows = badge->IsActiveSelf();
    Fight().input->SwitchToNormal();
    return shows;
  };
  // The hero comes first because his face is what the cream could wrongly inherit.
  EXPECT_TRUE(showsFace(party[1]->AsHero()));
  for (const auto& cream : Fight().cream->creams) {
    if (cream->code == "cream_targetattack") EXPECT_FALSE(showsFace(cream));
  }
}

}  // namespace

TEST_F(Companions, AllThatTheyBringOnStageIsPooledBeforeTheFight) {
  const auto expectPooled = [this](const std::function<void()>& order) {
    // This has to be a copy. A reference would grow along with the dictionary, and the check below
    // could not fail.
    const auto before = Fight().prefabVarietyPooler->prefabPoolerDictionary();
    order();
    // Leaves time for what appears late in a skill, such as the last sweeps.
    RunFor(8);
    for (const auto& [prefab, pool] : Fight().prefabVarietyPooler->prefabPoolerDictionary())
      EXPECT_TRUE(before.contains(prefab)) << prefab->Root().Name();
  };
  for (const char* spirit : {"spirit_earth", "spirit_fire", "spirit_ice"}) {
    WithSpirit(spirit);
    // The monster is placed before the pools are noted, so that what it brings along is not blamed
    // on the spirit.
    Dummy(5);
    expectPooled([this] { OrderSpirit(); });
  }
  for (const char* cream : {"cream_protect", "cream_rangeattack", "cream_targetattack"}) {
    WithCreams("collection_epilogue_02_001.cream.damageDuration:2");
    Dummy(5);
    expectPooled([&] { OrderCream(cream); });
  }
}
