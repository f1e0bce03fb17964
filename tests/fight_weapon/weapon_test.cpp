#include <algorithm>

#include "Scenes/fight/control/fight_actorcomp_control.h"
#include "Scenes/fight/core/Mover.h"
#include "Scenes/fight/skills/fight_actorcomp_skill.h"
#include "Scenes/fight/skills/fight_skill.h"
#include "arena/SkillArena.h"

class WeaponBosses : public SkillArena {
 protected:
  // It is awake, faces left and decides nothing.
  fight_actor_animate* Boss(std::string_view name, float x) {
    auto* boss = Idle(Monster(Concat("monster_weapon_", name), x));
    boss->control->PlayStatus(status::Idle_Fight);
    boss->SetDirection(-1);
    return boss;
  }

  static bool CanCast(fight_actor* boss, std::string_view skill) {
    boss->skill->cooltimeHandler.Clear();
    return boss->skill->CanCastSkill(boss->skill->GetSkill(skill), nullptr);
  }

  Actors Alive() { return Fight().actors->GetAllMonstersAlive(); }
};

TEST_F(WeaponBosses, TheCutleryGrowsStepByStepAndThenNoMore) {
  Heroes({0});
  auto* boss = Boss("000", 6);
  const float size = boss->skinObj()->LocalScale().y;
  for (int step = 0; step < 4; ++step) {
    EXPECT_EQ(CanCast(boss, "monster_weapon_000_auto_001"), step < 3);
    Perform(boss, "monster_weapon_000_auto_001");
    RunFor(1);
  }
  EXPECT_FLOAT_EQ(boss->skinObj()->LocalScale().y, size * 1.25f);
}

TEST_F(WeaponBosses, AWarnedBlowLandsWhereItWasShownAndNotOnWhoStepsAway) {
  Heroes({-4});
  Node& hero = Fight().actors->GetAllHeroesAlive().front()->GetNode();
  const Vec3 spot = hero.WorldPosition();
  for (const auto& [name, skill] :
       {std::pair{"000", "auto_000"}, {"teapotA", "default_000"}, {"teapotB", "default_000"}}) {
    for (const bool stepsAway : {false, true}) {
      SCOPED_TRACE(Concat(name, stepsAway ? ", steps away" : ", stays"));
      hero.SetWorldPosition(spot);
      auto* boss = Boss(name, 6);
      const size_t before = Hits().size();
      boss->skill->CastSkill(boss->skill->GetSkill(Concat("monster_weapon_", name, "_", skill)), nullptr, true);
      RunFor(1);
      if (stepsAway) hero.SetWorldPosition(spot - Vec3(5, 0, 0));
      RunFor(3);
      EXPECT_EQ(Hits().size() - before, stepsAway ? 0u : 1u);
      boss->GetNode().SetActive(false);
    }
  }
}

TEST_F(WeaponBosses, TheLadleSlamsOnceUnlessItsSkillIsBrokenOff) {
  Heroes({0});
  auto* boss = Boss("001", 6);
  const auto Begin = [&] {
    boss->skill->CastSkill(boss->skill->GetSkill("monster_weapon_001_auto_001"), nullptr, true);
  };
  RunFor(2);
  const Node* ladle = Objects("001_laddle").at(0);
  const float home = ladle->WorldPosition().x;

  Begin();
  RunFor(1.5f);
  EXPECT_NEAR(ladle->WorldPosition().x, 0, 0.01f);
  boss->skill->CancelSkill(true);
  RunFor(3);
  EXPECT_THAT(Hits(), IsEmpty());
  EXPECT_NEAR(ladle->WorldPosition().x, home, 0.05f);

  Begin();
  RunFor(5);
  EXPECT_THAT(Hits(), SizeIs(1));
  EXPECT_NEAR(HeroXs()[0], 3, 0.05f);
  EXPECT_NEAR(ladle->WorldPosition().x, home, 0.05f);
}

TEST_F(WeaponBosses, AWhistleIsGoodForThreeBatches) {
  Heroes({0});
  auto* boss = Boss("001", 6);
  Perform(boss, "monster_weapon_001_auto_000");
  int batches = 0;
  for (; batches < 5 && CanCast(boss, "monster_weapon_001_auto_003"); ++batches) {
    EXPECT_FALSE(CanCast(boss, "monster_weapon_001_auto_001"));
    Perform(boss, "monster_weapon_001_auto_003");
    RunFor(1);
  }
  EXPECT_EQ(batches, 3);
}

TEST_F(WeaponBosses, TheVentLetsGoAfterItsStompAndWhenItsBossDies) {
  auto* hero = Heroes({-5})[0];
  auto* boss = Boss("002", 6);
  ASSERT_TRUE(RunUntil([&] { return CanCast(boss, "monster_weapon_002_auto_001"); }, 30));
  Perform(boss, "monster_weapon_002_auto_001");
  RunFor(3);
  EXPECT_GT(hero->physics->additionalVelX(), 0);
  RunFor(3.25f);
  EXPECT_EQ(hero->physics->additionalVelX(), 0);
  EXPECT_THAT(Hits(), testing::Contains(Field(&Hit::skill, "StompHeroes")));
  EXPECT_FALSE(CanCast(boss, "monster_weapon_002_auto_001"));
  EXPECT_LE(Alive().size(), 2u);  // the boss, and a new charcoal at most

  Place(hero, -5);
  Perform(boss, "monster_weapon_002_auto_001");
  RunFor(3);
  Kill(boss);
  RunFrames(2);
  EXPECT_EQ(hero->physics->additionalVelX(), 0);
}

TEST_F(WeaponBosses, IceHoldsItsHeroUntilItIsBrokenOrMelts) {
  const auto heroes = Heroes({0, 0.1f});
  auto* boss = Boss("003", 6);
  Perform(boss, "monster_weapon_003_auto_000");
  ASSERT_TRUE(RunUntil([&] { return heroes[0]->isFreezed(); }, 10));
  EXPECT_THAT(Hits(), UnorderedElementsAre(HitOn(0), HitOn(1)));

  const auto frozen = [&] { return std::ranges::count_if(heroes, [](auto* hero) { return hero->isFreezed(); }); };
  EXPECT_EQ(frozen(), 2);
  Kill(Objects("weapon_iceberg").at(0)->Get<fight_actor_animate>());
  RunFor(1);
  EXPECT_EQ(frozen(), 1);
  RunFor(4);
  EXPECT_EQ(frozen(), 0);
}

TEST_F(WeaponBosses, IceBreaksOnceItsHeroIsCured) {
  auto* hero = Heroes({0})[0];
  Perform(Boss("003", 6), "monster_weapon_003_auto_000");
  ASSERT_TRUE(RunUntil([&] { return hero->isFreezed(); }, 10));
  hero->CureAllDebuffStatusEffects();
  RunFor(1.5f);
  EXPECT_THAT(Objects("weapon_iceberg"), IsEmpty());
}

TEST_F(WeaponBosses, ThePuddingHalvesThreeTimesAndItsFloorWaitsForTheLastPiece) {
  Start("weapon_4 heroes=hero_000 against=1");
  Idle(Fight().actors->GetMainHeroes()[0]);
  for (const size_t pieces : {1, 2, 4, 8}) {
    RunFor(2);
    EXPECT_FALSE(Fight().isFightDone());
    EXPECT_THAT(Alive(), SizeIs(pieces));
    for (auto* piece : Alive()) Kill(piece);
  }
  RunFor(2);
  EXPECT_THAT(verdicts, ElementsAre(true));
}

TEST_F(WeaponBosses, TheAuntsTakeTurnsUntilOneIsBroken) {
  Heroes({0});
  auto *first = Boss("teapotA", 6), *second = Boss("teapotB", -6);
  RunFor(3);
  for (const bool firstsTurn : {true, false, true}) {
    EXPECT_EQ(first->isInvincible(), firstsTurn);
    EXPECT_EQ(second->isInvincible(), !firstsTurn);
    RunFor(6);
  }
  Kill(first);
  EXPECT_FALSE(RunUntil([&] { return second->isInvincible(); }, 15));
}
