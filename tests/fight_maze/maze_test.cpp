#include "Engine/Ui/Image.h"
#include "Scenes/fight/actors/maze/BrainFreeze.h"
#include "Scenes/fight/actors/maze/ChilliDare.h"
#include "Scenes/fight/actors/maze/OldRoot.h"
#include "Scenes/fight/control/fight_actorcomp_control.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/core/fight_stage.h"
#include "Scenes/fight/ui/DefeatAdvice.h"
#include "Utilities/Prefabs/PrefabVarietyPooler.h"
#include "arena/SkillArena.h"

class MazeFights : public SkillArena {
 protected:
  using Earth = fight_actor_animate_character_monster_maze_earthboss;
  using Fire = fight_actor_animate_character_monster_maze_fireboss;
  using Ice = fight_actor_animate_character_monster_maze_iceboss;

  // Awake in the middle, and deciding nothing.
  template <class Boss>
  Boss& Awake(std::string_view id) {
    auto& boss = dynamic_cast<Boss&>(*Idle(Monster(id, 0)));
    boss.control->PlayStatus(status::Idle_Fight);
    return boss;
  }

  std::vector<int> StruckBy(std::string_view skill) const {
    std::vector<int> heroes;
    for (const Hit& hit : Hits()) {
      if (hit.skill == skill) heroes.push_back(hit.hero);
    }
    return heroes;
  }
};

TEST_F(MazeFights, EachLostBlockShakesOffARadishThatBringsItBack) {
  Heroes({9.5f});
  Earth& boss = Awake<Earth>("monster_maze_earthboss");
  const float full = boss.hpNow();
  const auto& radishes = boss.minionSpawner->GetSpawnedMinions();
  boss.DecrementHealth(0.2f * full, {.ignoreShield = true, .ignoreDefense = true});
  RunFor(1.2f);
  EXPECT_LT(radishes[0]->Position().x, -8);
  EXPECT_GT(radishes[1]->Position().x, 8);
  EXPECT_TRUE(radishes[2]->IsInvalid());

  Kill(radishes[1].Get());
  RunFor(1);
  EXPECT_THAT(Objects("carried_health"), SizeIs(1));
  ASSERT_TRUE(RunUntil([&] { return radishes[0]->control->Is(status::Sleep); }, 15));
  EXPECT_NEAR(boss.hpNow() / full, 0.89f, 0.001f);
  EXPECT_NEAR(radishes[0]->Position().y, boss.GetBoneObject("0")->WorldPosition().y, 0.2f);
  EXPECT_THAT(DefeatAdvice(*Fight().fightData), testing::HasSubstr("Nap Radish"));

  Kill(&boss);
  RunFor(2);
  EXPECT_THAT(Objects("earthbossMinion"), IsEmpty());
}

TEST_F(MazeFights, APotatoFallsOnceAtOnceAndThenLeaves) {
  Heroes({-5});
  Awake<Earth>("monster_maze_earthboss");
  RunFor(4);
  EXPECT_THAT(StruckBy("monster_maze_earthboss_auto_002"), ElementsAre(0));
  EXPECT_THAT(Objects("earthboss_auto_002"), IsEmpty());
}

TEST_F(MazeFights, TheJumpCrabComesBackFromEitherWall) {
  Heroes({5});
  const auto* crab = Monster("monster_maze_jumpcrab", 0);
  for (const float side : {1, -1, 1}) ASSERT_TRUE(RunUntil([&] { return crab->Position().x * side > 8; }, 60)) << side;
}

TEST_F(MazeFights, TheClosingHandsBurnOnlyWhatIsBehindThem) {
  Heroes({-7, 0});
  Fire& boss = Awake<Fire>("monster_maze_fireboss");
  Perform(&boss, "monster_maze_fireboss_auto_000");
  RunFor(3);
  EXPECT_THAT(StruckBy("monster_maze_fireboss_auto_000"), IsEmpty());
  RunFor(15);
  EXPECT_THAT(StruckBy("monster_maze_fireboss_auto_000"), AllOf(testing::Not(IsEmpty()), Each(0)));
  EXPECT_TRUE(boss.handLeft.followsPivot && boss.handRight.followsPivot);
}

TEST_F(MazeFights, HoweverAStompEndsItCountsAndGivesItsHandBack) {
  const auto heroes = Heroes({-5}, true);
  Fire& boss = Awake<Fire>("monster_maze_fireboss");
  boss.SetHandStompReady(true);
  const std::function<void()> ends[] = {[&] { Afflict(&boss, StatusEffectType::Stun, 1); }, [] {},
                                        [&] { Kill(heroes[0]); }};
  for (int stomp = 0; stomp < 3; ++stomp) {
    heroes[0]->RestoreHealth(1e9f, false, false, false);
    Perform(&boss, "monster_maze_fireboss_auto_002");
    RunFor(1);
    const Fire::Hand& hand = stomp == 1 ? boss.handRight : boss.handLeft;
    EXPECT_NEAR(hand.actor->Position().x, heroes[0]->Position().x, 0.1f) << stomp;
    ends[stomp]();
    RunFor(3);
    EXPECT_TRUE(hand.followsPivot) << stomp;
    EXPECT_EQ(boss.handStompReady, stomp < 2);
  }
  EXPECT_THAT(Hits(), SizeIs(testing::Le(2)));
}

TEST_F(MazeFights, VolleysOpenOnAlternateSidesAndEndInTheMiddle) {
  const auto heroes = Heroes({-8.3f, 8.3f});
  Ice& boss = Awake<Ice>("monster_maze_iceboss");
  for (int volley = 0; volley < 2; ++volley) {
    Perform(&boss, "monster_maze_iceboss_auto_004");
    RunFor(7.75f);
  }
  EXPECT_THAT(StruckBy("monster_maze_iceboss_auto_004"), ElementsAre(0, 1, 1, 0));
  EXPECT_LT(heroes[0]->moveSpeed(), heroes[1]->moveSpeed());
}

TEST_F(MazeFights, TheLardersPanelShowsItsHealthAndItsFallLosesTheRoom) {
  Start("maze_1_guard heroes=hero_000 level=300 against=1");
  auto* larder = Fight().actors->GetHeroesOfLayer(HeroLayer::DefenceObject)[0];
  larder->DecrementHealth(larder->hpNow() / 2, {.ignoreShield = true, .ignoreDefense = true});
  RunFor(1);
  EXPECT_NEAR(Fight().stage->GetNode().Find("panel/top/bar/fill")->Get<engine::Image>()->FillAmount(), 0.5f, 0.05f);
  Kill(larder);
  ASSERT_TRUE(RunToVerdict(1));
  EXPECT_THAT(verdicts, ElementsAre(false));
}

TEST_F(MazeFights, MonstersBorrowedFromOtherStagesArePooledBeforeTheFight) {
  Start("maze_2_guard heroes=hero_000,hero_001 against=220 strength=5 auto");
  const auto pooled = [&] {
    std::vector<std::string> paths;
    for (const auto& [prefab, pool] : Fight().prefabVarietyPooler->prefabPoolerDictionary()) {
      if (prefab->Path().find("monster") != std::string::npos) paths.emplace_back(prefab->Path());
    }
    return paths;
  };
  const std::vector<std::string> madeAhead = pooled();
  ASSERT_TRUE(RunToVerdict());
  EXPECT_THAT(verdicts, ElementsAre(true));
  for (const std::string& path : pooled()) EXPECT_EQ(std::ranges::count(madeAhead, path), 1) << path;
}
