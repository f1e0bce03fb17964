#include <set>

#include "Engine/Ui/Image.h"
#include "Presentation/Animation/KervoAnimationHelper.h"
#include "Presentation/Effects/FxChargeArea.h"
#include "Scenes/fight/actors/epilogue/Paella.h"
#include "Scenes/fight/control/fight_actorcomp_control.h"
#include "Scenes/fight/core/Mover.h"
#include "Scenes/fight/core/fight_stage.h"
#include "Scenes/fight/skills/fight_actorcomp_skill.h"
#include "Scenes/fight/skills/fight_skill.h"
#include "Scenes/fight/skills/kit/Field.h"
#include "arena/SkillArena.h"

class DonaSaffron : public SkillArena {
 protected:
  static constexpr std::string_view kFinale = "monster_epilogue_paella_auto_002";

  // She does nothing by herself.
  fight_actor_animate* StillSaffron(float x = 5) {
    auto* saffron = Monster("monster_epilogue_paella", x);
    RunFrames(1);
    saffron->control->SetEnabled(false);
    return saffron;
  }
  // Any of her numbers' actions, without the dance around it.
  static void Act(fight_actor* actor, std::string_view skillName, int action) {
    fight_skill* skill = actor->skill->GetSkill(skillName);
    skill->TakeSnapshot(actor->rank());
    skill->PerformSkillAction(action);
  }
  Actors Minions(MonsterLayer layer) { return Fight().actors->GetMonstersAliveOfLayer(layer); }
  std::vector<float> XsOf(MonsterLayer layer) {
    std::vector<float> xs;
    for (const auto* minion : Minions(layer)) xs.push_back(minion->Position().x);
    return xs;
  }
};

TEST_F(DonaSaffron, GoesThroughHerShowAndBeginsAnew) {
  Heroes({-3});
  auto* saffron = Monster("monster_epilogue_paella", 5);
  std::string show;
  std::vector<float> times;
  saffron->skill->A_OnSkillBegin.Add([&](fight_skill* skill) {
    if (!skill->skillName().starts_with("monster_epilogue_paella_auto")) return;
    show += skill->skillName().back();
    times.push_back(frame * kStep);
  });
  RunFor(1.9f);
  EXPECT_TRUE(saffron->control->Is(status::Awake));
  RunFor(51);
  EXPECT_EQ(show, "00011120");
  EXPECT_THAT(times, Pointwise(FloatNear(0.15f), {5.0f, 9.5f, 14.0f, 20.0f, 26.0f, 32.0f, 34.13f, 52.05f}));
}

TEST_F(DonaSaffron, ADashCanEndWithABlowAndACompanion) {
  auto* hero = Heroes({-3})[0];
  Cast("monster_epilogue_paella_auto_001_tmpDelayAndSpawn",
       R"("spawnMinionPrefab": "prefabs/scenes/fight/character/monster/epilogue/monster_epilogue_paellaFigure",
          "areaField": 2, "dashTimeField": 1)");
  RunFor(0.9f);
  EXPECT_EQ(Lost(hero), 0);
  EXPECT_THAT(Minions(MonsterLayer::Minion_Big), IsEmpty());
  RunFor(0.2f);
  EXPECT_GT(Lost(hero), 0);
  EXPECT_THAT(XsOf(MonsterLayer::Minion_Big), ElementsAre(-3));
  EXPECT_NEAR(Caster()->Position().x, -3, 0.1f);
}

TEST_F(DonaSaffron, AMatchboxStrikesWhereItLandsAndLetsItsFootlightsOut) {
  auto* below = Heroes({-3})[0];
  Cast("monster_epilogue_paella_auto_000_spawnercontrol",
       R"("minionPrefab": "prefabs/scenes/fight/character/monster/epilogue/monster_epilogue_paellaFireOrb",
          "fallDamageAreaField": 4, "fallDamageEffectivenessField": 2, "totalSpawnCountField": 5, "spawnTermField": 0)",
       {.at = {-3, 0}});
  RunFor(1.45f);
  EXPECT_THAT(Hits(), IsEmpty());
  RunFor(0.1f);
  ASSERT_THAT(Hits(), SizeIs(1));
  EXPECT_GT(below->physics->currentVelocityX(), 0);  // somebody right below it is pushed to the right
  RunFor(0.6f);
  EXPECT_THAT(XsOf(MonsterLayer::Minion_Small), Pointwise(FloatNear(0.05f), {-4.0f, -3.0f, -2.0f, -4.0f, -3.0f}));
  EXPECT_THAT(Objects(), IsEmpty());  // one without an animation does not wait for its end
}

TEST_F(DonaSaffron, AMatchboxIsGoneOnceItsAnimationIsOver) {
  Heroes({-3});
  Perform(StillSaffron(), "monster_epilogue_paella_auto_000");
  RunFor(3.7f);
  EXPECT_THAT(Objects("auto_000_matchbox"), SizeIs(1));
  RunFor(0.3f);
  EXPECT_THAT(Objects("auto_000_matchbox"), IsEmpty());
}

TEST_F(DonaSaffron, AFootlightRollsToTheSideOfItsTargetAndGoesUpAtTheFirstWhomItTouches) {
  auto heroes = Heroes({8});
  auto* footlight = Monster("monster_epilogue_paellaFireOrb", 0, MonsterLayer::Minion_Small);
  RunFor(2);
  ASSERT_TRUE(footlight->control->Is(status::GotoOpponent));
  Place(heroes[0], -8);  // it does not turn round
  const float x = footlight->Position().x;
  RunFor(0.5f);
  EXPECT_GT(footlight->Position().x, x + 1);
  Place(heroes[0], footlight->Position().x + 1);
  RunFor(0.5f);
  EXPECT_TRUE(footlight->isDead);
  const size_t blows = Hits().size();
  EXPECT_GE(blows, 1u);
  RunFor(5);
  EXPECT_FALSE(footlight->GetNode().IsActive());
  EXPECT_LT(Hits().size(), blows + 8);
}

TEST_F(DonaSaffron, AFootlightThatBurnsDownGoesUpOnce) {
  auto* far = Heroes({9})[0];
  auto* footlight = Monster("monster_epilogue_paellaFireOrb", -9, MonsterLayer::Minion_Small);
  int blasts = 0;
  footlight->skill->A_OnSkillBegin.Add([&] { ++blasts; });
  Afflict(footlight, StatusEffectType::Entangle, 30);
  Place(far, 9);
  RunFor(12);
  EXPECT_EQ(blasts, 1);
}

TEST_F(DonaSaffron, SetsDownADifferentClapperAfterEachDash) {
  auto* hero = Heroes({-2})[0];
  auto* saffron = StillSaffron();
  std::set<std::string> looks;
  for (int dash = 0; dash < 3; ++dash) {
    Place(hero, -2);
    Perform(saffron, "monster_epilogue_paella_auto_001");
    RunFor(1);
    ASSERT_THAT(Objects("enemy.monster_epilogue_paellaFigure"), SizeIs(1)) << "the one in her hand";
    RunFor(1.2f);
    EXPECT_THAT(Objects("enemy.monster_epilogue_paellaFigure"), IsEmpty());
    const Actors clappers = Minions(MonsterLayer::Minion_Big);
    ASSERT_EQ(clappers.size(), 1u);
    EXPECT_NEAR(X(clappers[0]), -2, 0.6f);
    looks.insert(clappers[0]->skinObj()->Name());
    clappers[0]->GetNode().SetActive(false);
    RunFor(0.6f);  // until he has stopped sliding
  }
  EXPECT_EQ(looks.size(), 3u);
  EXPECT_THAT(Hits(), SizeIs(3));
}

TEST_F(DonaSaffron, AtTheEndOfTheFieldSheStandsOnTheOtherSideOfHerClapper) {
  Heroes({-9.8f});
  auto* saffron = StillSaffron();
  Perform(saffron, "monster_epilogue_paella_auto_001");
  RunFor(2.3f);
  EXPECT_GT(saffron->Position().x, -9.8f);
  ASSERT_THAT(XsOf(MonsterLayer::Minion_Big), SizeIs(1));
  EXPECT_NEAR(XsOf(MonsterLayer::Minion_Big)[0], -9.8f, 0.6f);
}

TEST_F(DonaSaffron, HeldByRootsSheStrikesWhereSheStands) {
  Heroes({-7});
  auto* saffron = StillSaffron();
  Afflict(saffron, StatusEffectType::Entangle, 9);
  Perform(saffron, "monster_epilogue_paella_auto_001");
  RunFor(2.3f);
  EXPECT_THAT(XsOf(MonsterLayer::Minion_Big), SizeIs(1));
  EXPECT_THAT(Hits(), IsEmpty());
}

TEST_F(DonaSaffron, AClapperClapsOnlyOnceItIsAwakeAndGoesOnToTheNextVictim) {
  auto heroes = Heroes({-3, -5}, true);
  auto* clapper = Monster("monster_epilogue_paellaFigure", 3, MonsterLayer::Minion_Big);
  RunFor(0.9f);
  EXPECT_FALSE(clapper->skill->isSkillAnimationPlaying());
  RunFor(1.5f);
  ASSERT_THAT(Hits(), SizeIs(1));
  const int victim = Hits()[0].hero;
  Kill(heroes[victim]);
  RunFor(1.2f);
  ASSERT_GT(Hits().size(), 2u);
  EXPECT_EQ(Hits().back().hero, 1 - victim);
}

TEST_F(DonaSaffron, EveryThirdSpotlightFindsSomebody) {
  auto* hero = Heroes({-7.3f})[0];
  auto* saffron = StillSaffron();
  std::vector<bool> found;
  for (int cast = 0; cast < 6; ++cast) {
    Place(hero, -7.3f);
    Act(saffron, kFinale, 2);
    RunFor(0.7f);
    const std::vector<Node*> lights = Objects("strike_triarea");
    ASSERT_THAT(lights, SizeIs(1));
    const auto& light = *lights[0]->Get<fx_epilogue_paella_charge_triarea>();
    EXPECT_NEAR(light.size, 2, 0.1f) << "half of its time, half of its width";
    found.push_back(light.centerX == -7.3f);
    RunFor(1);
    EXPECT_THAT(Objects("strike_triarea"), IsEmpty());
  }
  EXPECT_THAT(found, ElementsAre(false, false, true, false, false, true));
}

TEST_F(DonaSaffron, TheFinaleHitsAndSlowsEverybodyAtEachBeatAndEndsHerDance) {
  auto heroes = Heroes({-9, 9});
  auto* saffron = Monster("monster_epilogue_paella", 5);
  const float speed = heroes[0]->moveSpeed();
  ASSERT_TRUE(RunUntil([&] { return saffron->skill->GetSkillCount(kFinale) > 0; }, 40));
  RunFor(9);
  const auto blows = [&] { return std::ranges::count(Hits(), kFinale, &Hit::skill); };
  const auto before = blows();
  RunFor(3.5f);
  EXPECT_GE(blows(), before + 4);
  EXPECT_LT(heroes[0]->moveSpeed(), speed);
  EXPECT_LT(heroes[1]->moveSpeed(), speed);
  const auto beforeFrost = blows();
  Afflict(saffron, StatusEffectType::Freeze, 2);
  RunFor(2);
  EXPECT_EQ(blows(), beforeFrost);
  EXPECT_TRUE(saffron->skill->isSkillAnimationPlaying());
  RunFor(6);
  EXPECT_FALSE(saffron->control->Is(status::CastSkill) &&
               saffron->skill->currentTimelineSkill()->skillName() == kFinale);
  EXPECT_THAT(Objects("auto_002"), IsEmpty());
  RunFor(6);
  EXPECT_EQ(heroes[0]->moveSpeed(), speed);
}

TEST_F(DonaSaffron, TheAudienceFollowsHerFinaleAndSettlesWhenSheIsBeaten) {
  Heroes({-9});
  auto* saffron = StillSaffron();
  auto* audience = fight_actor_inanimate_epilogue_paellaAudiences::Get_Instance();
  ASSERT_NE(audience, nullptr);
  const auto shows = [&](std::string_view animation) {
    return audience->GetNode().GetBelow<KervoAnimationHelper>()->IsPlayingAnimation(animation);
  };
  EXPECT_TRUE(shows("Normal_Idle"));
  Act(saffron, kFinale, 1);
  EXPECT_TRUE(shows("Light_Loop_Normal"));
  RunFor(7.6f);
  EXPECT_TRUE(shows("Light_Loop_Normal"));
  RunFor(0.1f);
  EXPECT_TRUE(shows("Light_Loop_Fast"));
  RunFor(7);
  EXPECT_TRUE(shows("Normal_Idle"));
  RunFor(1.2f);
  EXPECT_THAT(Objects("auto_002_audiences"), IsEmpty());

  Act(saffron, kFinale, 1);
  Fight().OnRefereeJudgedPlayerWin(true);
  EXPECT_TRUE(shows("Normal_Idle"));
}

TEST_F(DonaSaffron, TheLightsGoOutWithHerAndWithTheFight) {
  for (const bool isBeaten : {true, false}) {
    Start();
    Heroes({-9, 0, 9});
    auto* saffron = StillSaffron();
    Act(saffron, kFinale, 2);
    Act(saffron, kFinale, 3);
    Act(saffron, "monster_epilogue_paella_auto_001", 0);
    RunFor(0.7f);
    EXPECT_THAT(Objects("strike_triarea"), SizeIs(1));
    isBeaten ? Kill(saffron) : Fight().OnRefereeJudgedPlayerLose();
    RunFor(2.5f);
    EXPECT_THAT(Hits(), IsEmpty());
    for (const char* left :
         {"strike_triarea", "spotlight_all", "controlEnrageFx", "enemy.monster_epilogue_paellaFigure"}) {
      EXPECT_THAT(Objects(left), IsEmpty()) << left << (isBeaten ? " when she is beaten" : " when the fight is lost");
    }
  }
}

TEST_F(DonaSaffron, SleepsUnderAFullBarUntilHerClaqueIsBeaten) {
  Start("epilogue_main_004 heroes=hero_000");
  RunFor(4);
  auto* saffron = Fight().actors->Get_firstBoss();
  const Node& bar = *Fight().stage->GetNode().Find("panel/top/bar");
  const auto health = [&] { return bar.FindChild("fill")->Get<engine::Image>()->FillAmount(); };
  EXPECT_TRUE(saffron->control->Is(status::Sleep));
  EXPECT_EQ(health(), 1);
  for (auto* clapper : Fight().actors->GetMonstersAliveOfLayer(MonsterLayer::Stage)) Kill(clapper);
  EXPECT_TRUE(RunUntil([&] { return saffron->control->Is(status::Idle_Fight); }, 8));

  EXPECT_FALSE(bar.FindChild("untouchable")->IsActive());
  Afflict(saffron, StatusEffectType::Invincible, 5);
  RunFrames(2);
  EXPECT_TRUE(bar.FindChild("untouchable")->IsActive());
}
