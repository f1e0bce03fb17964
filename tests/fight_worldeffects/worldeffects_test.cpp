// The kitchen troubles with their shipped rows, on heroes who only stand there.
#include <set>

#include "Scenes/fight/actors/Companions.h"
#include "Scenes/fight/control/fight_actorcomp_control.h"
#include "Scenes/fight/core/CompanionManagers.h"
#include "Scenes/fight/skills/fight_actorcomp_skill.h"
#include "arena/SkillArena.h"

namespace {

class Troubles : public SkillArena {
 protected:
  fight_actor* Begin(std::string_view code, const std::vector<float>& xs) {
    fight_actor* trouble = Start(Concat("effects=worldeffect_", code)).worldeffect->worldEffects.front();
    heroes = Heroes(xs);
    return trouble;
  }
  bool RunToHits(size_t count) {
    return RunUntil([&] { return Hits().size() >= count; }, 30);
  }
  // The next skill object of that name, from its coming to its going.
  bool RunThrough(std::string_view name) {
    return RunUntil([&] { return !Objects(name).empty(); }, 30) && RunUntil([&] { return Objects(name).empty(); }, 30);
  }

  std::vector<fight_actor_animate_character_hero*> heroes;
};

}  // namespace

TEST_F(Troubles, OneThatEndsLeavesTheFightAndTakesItsLampsAlong) {
  fight_actor* trouble = Begin("maze_003", {0});
  ASSERT_TRUE(RunToHits(2));
  EXPECT_NEAR(Hits()[1].frame - Hits()[0].frame, 0.2f / kStep, 1);
  EXPECT_THAT(Objects("maze_003_default"), SizeIs(1)) << "it is cast only once";

  EXPECT_FALSE(trouble->control->PlayStatus(status::Awake));
  EXPECT_TRUE(trouble->control->PlayStatus({"EndWork"}));
  RunFrames(2);
  EXPECT_THAT(Fight().worldeffect->worldEffects, IsEmpty());
  EXPECT_THAT(Objects("maze_003_default"), IsEmpty());
}

TEST_F(Troubles, TheThumpStunsEverybodyAndThrowsThemOutwards) {
  Begin("countable_000", {-2, 4});
  ASSERT_TRUE(RunToHits(2));
  RunFor(1);
  EXPECT_THAT(HeroXs(), Pointwise(FloatNear(0.2f), {-5.0f, 7.0f}));
  EXPECT_TRUE(heroes[0]->isStunned && heroes[1]->isStunned);
  EXPECT_THAT(Hits(), SizeIs(2));
}

TEST_F(Troubles, TheDoorLetsInItsCountAndGoes) {
  Begin("countable_002", {0});
  ASSERT_TRUE(RunThrough("worldeffect_countable_002_default"));
  EXPECT_THAT(Objects("monster_worldeffect_countable002"), SizeIs(2));
}

TEST_F(Troubles, TheGullPecksEverybodyAndTheMosquitoOnlyOne) {
  for (const auto& [code, victims] : {std::pair("countable_003", 2u), std::pair("countable_007", 1u)}) {
    SCOPED_TRACE(code);
    Begin(code, {-6, 5});
    ASSERT_TRUE(RunThrough(Concat(code, "_default")));
    std::set<int> struck;
    for (const Hit& hit : Hits()) struck.insert(hit.hero);
    EXPECT_THAT(struck, SizeIs(victims));
    EXPECT_THAT(Hits(), SizeIs(6 * victims));
  }
}

TEST_F(Troubles, HoweverOftenTheFightIsPausedNoPeckIsLost) {
  Begin("countable_003", {0});
  ASSERT_TRUE(RunUntil(
      [&] {
        Fight().OnClick_Pause();
        RunFrames(1);
        Fight().OnClick_Resume();
        return Hits().size() == 6;
      },
      30));
  EXPECT_THAT(Hits(), Each(Field(&Hit::raw, testing::Gt(0))));
}

TEST_F(Troubles, AFlyerWithoutAnIntervalStillLeaves) {
  Heroes({0});
  Cast("worldeffect_007_default_000", R"("durationField": 0.5, "hitInterval": 0},
       "KervoSkinManager_Fight": {"skinPrefab": "prefabs/skins/worldeffect/worldeffect_countable_007")",
       {.base = "trouble"});
  EXPECT_TRUE(RunUntil([this] { return Objects().empty(); }, 5));
  const std::vector<int> frames = HitFrames();
  EXPECT_THAT(frames, testing::Not(IsEmpty()));
  EXPECT_THAT(std::set(frames.begin(), frames.end()), SizeIs(frames.size()));
}

TEST_F(Troubles, TheHoodPullsEverybodyLeftAndBlastsOnlyWhoStays) {
  Begin("countable_010", {2, 6});
  ASSERT_TRUE(RunUntil([this] { return heroes[0]->Has(StatusEffectType::Slow); }, 30));
  EXPECT_THAT(HeroXs(), Each(testing::Lt(-9)));
  Place(heroes[1], 0);
  ASSERT_TRUE(RunThrough("countable_010_default"));
  EXPECT_THAT(Hits(), AllOf(testing::Not(IsEmpty()), Each(HitOn(0))));
}

TEST_F(Troubles, AColumnIsStruckWhereItWasWarned) {
  for (const char* code : {"maze_000", "maze_001", "maze_004"}) {
    for (const bool stepsAside : {false, true}) {
      SCOPED_TRACE(Concat(code, stepsAside ? ", stepping aside" : ""));
      Begin(code, {3});
      ASSERT_TRUE(RunUntil([] { return !Objects("warnarea").empty(); }, 30));
      if (stepsAside) Place(heroes[0], -3);
      ASSERT_TRUE(RunThrough(Concat(code, "_default")));
      EXPECT_THAT(Hits(), SizeIs(stepsAside ? 0 : 1));
    }
  }
}

TEST_F(Troubles, TheStarsVisitEachColumnOnce) {
  Begin("maze_005", {-8.75f, 1.25f, 0});  // the middles of two columns, and the border between two
  RunFor(20);
  EXPECT_THAT(Hits(), UnorderedElementsAre(HitOn(0), HitOn(1), HitOn(2), HitOn(2)));
}

TEST_F(Troubles, TheCookerBurstsOnlyWhenItIsBroken) {
  Heroes({0});
  const Use<fight_actor_animate> leftAlone = Monster("monster_worldeffect_maze006", 2);
  ASSERT_TRUE(RunUntil([&] { return !leftAlone || leftAlone->isDead; }, 15));
  EXPECT_THAT(Objects("_eod"), IsEmpty());

  auto* broken = Monster("monster_worldeffect_maze006", 2);
  RunFor(1);
  const size_t before = Hits().size();
  Kill(broken);
  ASSERT_TRUE(RunThrough("_eod"));
  EXPECT_EQ(Hits().size() - before, 4u);
}

TEST_F(Troubles, AStunTakesTheKettleOffTheBoil) {
  Heroes({0});
  auto* kettle = Monster("monster_worldeffect_countable005", 2);
  RunFor(4);
  Afflict(kettle, StatusEffectType::Stun, 0.5f);
  RunFor(10);
  EXPECT_THAT(Hits(), IsEmpty());

  Monster("monster_worldeffect_countable005", 2);
  RunFor(10);
  EXPECT_THAT(Hits(), SizeIs(1));
}

TEST_F(Troubles, AutoBattleAnswersEachWithItsHerosSkillOnceItHasCome) {
  for (const char* number : {"000", "001", "002", "003", "004", "006", "007", "008", "009", "010"}) {
    SCOPED_TRACE(number);
    Start(Concat("auto against=30 level=30 heroes=hero_", number, " effects=worldeffect_countable_", number));
    auto* hero = Fight().actors->GetMainHeroes().front()->AsHero();
    const std::string skill = Concat("hero_", number, "_active_000");
    hero->skill->cooltimeHandler.Clear();
    RunFor(4);
    ASSERT_TRUE(hero->IsCooltimeDone(skill)) << "there is nothing to answer yet";
    EXPECT_TRUE(RunUntil([&] { return !hero->IsCooltimeDone(skill); }, 8));
  }
}
