#include "Scenes/fight/actors/epilogue/Turtle.h"
#include "Scenes/fight/control/epilogue/Turtle.h"
#include "Scenes/fight/core/Mover.h"
#include "Scenes/fight/skills/fight_actorcomp_skill.h"
#include "Scenes/fight/skills/fight_skill.h"
#include "Scenes/fight/skills/kit/Field.h"
#include "arena/SkillArena.h"

namespace {

constexpr std::string_view kTurtle = "monster_epilogue_giantTurtle_";

class Turtle : public SkillArena {
 protected:
  using FireArea = fight_actor_inanimate_epilogue_giantTurtleFireArea;
  using Boss = fight_actor_animate_character_monster_epilogue_giantTurtle;
  using LittleOne = fight_actor_animate_character_monster_epilogue_smallTurtle;
  using Stretch = std::pair<float, float>;

  FireArea& Fire() {
    Fight();
    return *FireArea::Get_Instance();
  }
  void Burn(float from, float to) { Fire().AddRect(Rect::FromCorners({from, 0}, {to, 5})); }
  std::vector<Stretch> Burning() {
    std::vector<Stretch> stretches;
    for (const Rect& rect : Fire().GetRects()) stretches.emplace_back(rect.x, rect.XMax());
    std::ranges::sort(stretches);
    return stretches;
  }

  Boss& Simmer(float x = 9) { return dynamic_cast<Boss&>(*Monster("monster_epilogue_giantTurtle", x)); }
  LittleOne& Little(float x) {
    return dynamic_cast<LittleOne&>(*Monster("monster_epilogue_smallTurtle", x, MonsterLayer::Minion_Small));
  }
  static fight_actorcomp_control_animate_epilogue_giantTurtle& ScriptOf(const Boss& boss) {
    return dynamic_cast<fight_actorcomp_control_animate_epilogue_giantTurtle&>(*boss.control);
  }
  // Without waiting for his schedule.
  void Do(fight_actor& boss, std::string_view skill) {
    Idle(&boss);
    Perform(&boss, Concat(kTurtle, skill));
  }
};

TEST_F(Turtle, EachStretchOfFireHasFlamesOfItsOwnWidth) {
  for (const auto& [from, to] : {Stretch{-4, -2}, {0, 3}, {5, 7}, {2, 6}}) Burn(from, to);
  RunFrames(2);
  EXPECT_THAT(Burning(), ElementsAre(Stretch{-4, -2}, Stretch{0, 7}));
  EXPECT_THAT(Objects("floor_auto_001"), SizeIs(2));
  Fire().RemoveRange(2, 3);
  RunFrames(2);
  EXPECT_THAT(Burning(), ElementsAre(Stretch{-4, -2}, Stretch{0, 2}, Stretch{3, 7}));
  EXPECT_THAT(Objects("floor_auto_001"), SizeIs(3));
}

TEST_F(Turtle, FireHurtsWhoeverStandsInIt) {
  const auto heroes = Heroes({-5, 0});
  Burn(-1, 1);
  RunFor(3);
  EXPECT_EQ(Lost(heroes[0]), 0);
  EXPECT_GT(Lost(heroes[1]), 0);
}

// He lies beyond the end of the floor.
TEST_F(Turtle, WhoeverIsSentAtHimWithAFryingPanReachesHim) {
  const auto* hero = Start("epilogue_sub_001 heroes=hero_000 auto strength=3 seed=1").actors->GetMainHeroes()[0];
  EXPECT_TRUE(RunUntil(
      [hero] {
        const fight_skill* skill = hero->skill->currentTimelineSkill();
        return skill && skill->isDefaultAttack();
      },
      6));
}

TEST_F(Turtle, HisScheduleIsCastInOrderOnceHeIsAwake) {
  Heroes({-5, 0});
  Boss& boss = Simmer();
  std::vector<std::pair<std::string, float>> cast;
  Subscriptions watching;
  watching.Add(boss.skill->A_OnSkillBegin, this, [&](fight_skill* skill) {
    if (!skill->isDefaultAttack()) cast.emplace_back(skill->skillName().substr(kTurtle.size()), boss.timelineTime());
  });
  RunUntil([&] { return boss.timelineTime() >= 30; });
  const std::pair<std::string, float> due[] = {{"auto_010", 0},     {"auto_007", 2},     {"auto_010", 5.5f},
                                               {"auto_009", 7.5f},  {"auto_010", 10.5f}, {"auto_000", 12.5f},
                                               {"auto_000", 13.5f}, {"auto_010", 14.5f}, {"auto_005", 16.5f},
                                               {"auto_010", 24},    {"auto_006", 26},    {"auto_010", 29.5f}};
  ASSERT_THAT(cast, SizeIs(std::size(due)));
  for (size_t i = 0; i < cast.size(); ++i) {
    EXPECT_EQ(cast[i].first, due[i].first);
    EXPECT_NEAR(cast[i].second, due[i].second, 0.05f) << i;
  }
}

TEST_F(Turtle, AtTheEndOfHisPatienceNobodyIsSpared) {
  auto* hero = Heroes({0}, true)[0];
  Afflict(hero, StatusEffectType::Invincible, 1000);
  Boss& boss = Simmer();
  RunUntil([&] { return ScriptOf(boss).isAwoken; });
  ScriptOf(boss).timelineTime = 97;
  EXPECT_FALSE(boss.IsInvalid());
  RunFor(1.5f);
  EXPECT_TRUE(boss.IsInvalid());
  EXPECT_FALSE(boss.canTap);
  EXPECT_TRUE(boss.isInvincible());
  EXPECT_FALSE(hero->isDead);
  RunFor(10);
  EXPECT_TRUE(hero->isDead);
}

TEST_F(Turtle, HisEggsFlyOverWhoeverStandsBeforeTheirTarget) {
  Heroes({5.5f, 3.5f});
  Do(Simmer(), "default_000");
  RunFor(1.4f);
  EXPECT_THAT(Hits(), AllOf(Not(IsEmpty()), Each(HitOn(1))));
}

TEST_F(Turtle, EachStoneLandsWhereItsOwnWarningWas) {
  const auto heroes = Heroes({-6, 0});
  Boss& boss = Simmer();
  for (int i = 0; i < 8; ++i) Do(boss, "auto_000");
  for (auto* hero : heroes) Place(hero, 8);
  std::vector<float> warned, landed;
  for (const Node* warning : Objects("warn")) warned.push_back(warning->WorldPosition().x);
  RunUntil([&] { return !Objects("blast_auto_000").empty(); }, 4);
  for (const Node* blast : Objects("blast_auto_000")) landed.push_back(blast->WorldPosition().x);
  EXPECT_THAT(landed, SizeIs(8));
  EXPECT_THAT(landed, UnorderedElementsAreArray(warned));
}

TEST_F(Turtle, ALittleOneLeavesFireBehindWhicheverWayItGoes) {
  for (const float x : {-5.0f, 5.0f}) {
    Fire().Clear();
    LittleOne& little = Little(x);
    EXPECT_EQ(little.direction_x(), x < 0 ? 1 : -1);
    RunUntil([&] { return std::abs(X(&little)) < 1; }, 20);
    ASSERT_THAT(Burning(), SizeIs(1));
    EXPECT_LT(Burning()[0].first, std::min(x, X(&little)) + 0.1f);
    EXPECT_GT(Burning()[0].second, std::max(x, X(&little)) - 0.1f);
    Kill(&little);
  }
}

TEST_F(Turtle, HisWaterPutsOutTheGroundAndTheLittleOnes) {
  Heroes({0});
  Boss& boss = Simmer();
  LittleOne &near = *Idle(&Little(0.5f)), &far = *Idle(&Little(7));
  Burn(-4, 4);
  EXPECT_TRUE(near.isInvincible());
  Do(boss, "auto_010");
  RunFor(2.5f);
  EXPECT_FALSE(near.isInvincible());
  EXPECT_TRUE(far.isInvincible());
  const auto burns = [&](float x) {
    return std::ranges::any_of(Burning(), [x](const Stretch& s) { return s.first < x && x < s.second; });
  };
  EXPECT_TRUE(burns(-3));
  EXPECT_FALSE(burns(0));
}

TEST_F(Turtle, ALittleOneComesInWhereItsObjectSays) {
  Heroes({0});
  Cast("object_epilogue_giantTurtle_spawnSmallTurtle",
       R"("spawnAtX": 6, "spawnMinionCode": "monster_epilogue_smallTurtle")");
  const Actors littleOnes = Fight().actors->GetMonstersOfLayer(MonsterLayer::Minion_Big);
  ASSERT_THAT(littleOnes, SizeIs(1));
  EXPECT_NEAR(X(littleOnes[0]), 6, 0.1f);
}

TEST_F(Turtle, TheWhirlpoolLetsGoOfEverybodyHoweverItEnds) {
  for (const bool isCancelled : {false, true}) {
    SCOPED_TRACE(isCancelled);
    Start();
    const auto heroes = Heroes({-6, 6, -3});
    Afflict(heroes[2], StatusEffectType::Entangle, 100);
    Boss& boss = Simmer();
    RunUntil([&] { return boss.timelineTime() >= 18.5f; });
    EXPECT_GT(heroes[0]->physics->additionalVelX(), 0);
    EXPECT_LT(heroes[1]->physics->additionalVelX(), 0);
    EXPECT_EQ(heroes[2]->physics->additionalVelX(), 0);
    if (isCancelled) boss.skill->CancelSkill(true);
    EXPECT_NE(RunUntil([&] { return !Objects("blast_auto_005").empty(); }, 4), isCancelled);
    for (auto* hero : heroes) EXPECT_EQ(hero->physics->additionalVelX(), 0);
  }
}

}  // namespace
