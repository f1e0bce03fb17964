#include <algorithm>
#include <cmath>

#include "Scenes/fight/control/fight_actorcomp_control.h"
#include "Scenes/fight/core/Mover.h"
#include "Scenes/fight/skills/fight_actorcomp_skill.h"
#include "Scenes/fight/skills/fight_skill.h"
#include "arena/SkillArena.h"

class DishwasherTest : public SkillArena {
 protected:
  fight_actor_animate* Boss(float x) {
    auto* boss = Idle(Monster("monster_s3_boss004", x));
    boss->control->PlayStatus(status::Idle_Fight);
    return boss;
  }

  static void CastOwn(fight_actor* caster, std::string_view skill) {
    ASSERT_TRUE(caster->skill->CastSkill(caster->skill->GetSkill(skill), nullptr, true));
  }

  static bool IsBurning(fight_actor_animate* hero) { return Lost(hero) > 0; }
};

TEST_F(DishwasherTest, ABubbleComesDownInEachPartOfTheFloorAndWaitsForItsHero) {
  auto* boss = Boss(0);
  auto* victim = Heroes({0})[0];
  CastOwn(boss, "monster_s3_boss004_auto_000");
  victim->physics->FixY = true;
  victim->GetNode().SetWorldPosition({0, 30, 0});  // somebody must be there, but not in the way
  RunFor(14);
  std::vector<int> fifths;
  for (const Node* bubble : Objects("004bubble")) {
    fifths.push_back(static_cast<int>(std::floor((bubble->WorldPosition().x + 10) / 4)));
    EXPECT_NEAR(bubble->WorldPosition().y, 0, 0.01f);
  }
  EXPECT_THAT(fifths, UnorderedElementsAre(0, 1, 2, 3, 4));

  const float x = Objects("004bubble")[0]->WorldPosition().x;
  const auto heroes = Heroes({x, x + 0.2f});
  RunFor(1.5f);
  EXPECT_THAT(Objects("004bubble"), SizeIs(4));
  for (auto* hero : heroes) {
    EXPECT_TRUE(IsBurning(hero));
    EXPECT_TRUE(hero->Has(StatusEffectType::S3_Boss004Bubble_Slow));
  }
}

TEST_F(DishwasherTest, JetsFallByTurnsInEvenAndOddColumns) {
  Heroes({-8, -4, 0});
  Cast("monster_s3_boss004_auto_001_beamHandler",
       R"("splitCountField": 5, "attackCountField": 3, "attackDelayField": 1,
          "warnFXPrefab": "prefabs/effect/monster/s3/boss004/warning/monster_s3_boss004_warning_auto_001",
          "lineFxPrefab": "prefabs/effect/monster/s3/boss004/monster_s3_boss004_auto_001")");
  RunFor(6);
  ASSERT_THAT(Hits(), SizeIs(5));
  const auto timesOf = [&](int hero) {
    std::vector<float> times;
    for (const Hit& hit : Hits()) {
      if (hit.hero == hero) times.push_back(hit.frame * kStep);
    }
    return times;
  };
  EXPECT_THAT(timesOf(0), Pointwise(FloatNear(0.1f), {1.1f, 3.1f}));
  EXPECT_THAT(timesOf(1), Pointwise(FloatNear(0.1f), {2.1f}));
  EXPECT_THAT(timesOf(2), Pointwise(FloatNear(0.1f), {1.1f, 3.1f}));
  EXPECT_THAT(Objects(), IsEmpty());
}

TEST_F(DishwasherTest, TheWashCarriesEverybodyToTheRightAndTheFireComesFromThere) {
  const auto heroes = Heroes({-6, 2});
  auto* boss = Boss(6);
  CastOwn(boss, "monster_s3_boss004_auto_002");
  ASSERT_TRUE(RunUntil([&] { return !Objects("004wash").empty(); }, 10));
  EXPECT_NEAR(boss->Position().x, 0, 0.05f);
  ASSERT_TRUE(RunUntil([&] { return !Objects("004fire").empty(); }, 10));
  for (const float x : HeroXs()) EXPECT_GT(x, 8);

  // One runs ahead of the fire to where it never comes.
  Place(heroes[0], -9);
  ASSERT_TRUE(RunUntil([&] { return Objects("004fire").empty(); }, 20));
  EXPECT_FALSE(IsBurning(heroes[0]));
  EXPECT_TRUE(IsBurning(heroes[1]));
  EXPECT_FALSE(boss->skill->isSkillAnimationPlaying());
  RunFor(8);
  for (const std::string_view name : {"004wash", "004fire", "pushAndFire"})
    EXPECT_THAT(Objects(name), IsEmpty()) << name;
}

TEST_F(DishwasherTest, NoJetsStrikeThePlaceThatTheFireSpares) {
  Heroes({2});
  auto* boss = Boss(6);
  const auto mayRinse = [boss] {
    return boss->skill->CanCastSkill(boss->skill->GetSkill("monster_s3_boss004_auto_001"), nullptr);
  };
  CastOwn(boss, "monster_s3_boss004_auto_002");
  ASSERT_TRUE(RunUntil([&] { return !Objects("004wash").empty(); }, 10));
  boss->skill->CancelSkill(false, true);
  ASSERT_TRUE(RunUntil([&] { return !Objects("004fire").empty(); }, 10));
  EXPECT_FALSE(mayRinse());
  ASSERT_TRUE(RunUntil([&] { return Objects("004fire").empty(); }, 20));
  RunFor(8);
  EXPECT_TRUE(mayRinse());
}

TEST_F(DishwasherTest, ATotemSoapsItsHeroUntilItIsStunned) {
  Heroes({-5, -4, 4, 5});
  auto* boss = Boss(0);
  Perform(boss, "monster_s3_boss004_auto_003");
  RunFor(4);
  ASSERT_GT(Hits().size(), 4u);
  EXPECT_THAT(Hits(), Each(HitOn(Hits()[0].hero)));

  for (const Node* totem : Objects("boss004Totem")) {
    if (auto* actor = totem->Get<fight_actor_animate>()) Afflict(actor, StatusEffectType::Stun, 1);
  }
  RunFrames(2);
  const size_t before = Hits().size();
  RunFor(6);
  EXPECT_EQ(Hits().size(), before);
}

TEST_F(DishwasherTest, HisProgrammeStopsWithTheFight) {
  Heroes({-6, 2});
  auto* boss = Boss(6);
  CastOwn(boss, "monster_s3_boss004_auto_002");
  ASSERT_TRUE(RunUntil([&] { return !Objects("004firefloor").empty(); }, 20));
  Fight().OnRefereeJudgedPlayerWin(true);
  RunFor(3);
  for (const std::string_view name : {"004fire_", "pushAndFire"}) EXPECT_THAT(Objects(name), IsEmpty()) << name;
}
