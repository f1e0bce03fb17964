#include <algorithm>

#include "Engine/Animation/SkeletonPose.h"
#include "Presentation/Animation/KervoAnimationHelper.h"
#include "Scenes/fight/control/fight_actorcomp_control.h"
#include "Scenes/fight/core/Mover.h"
#include "Scenes/fight/skills/fight_skill.h"
#include "arena/SkillArena.h"

namespace {

class EarlyStages : public SkillArena {
 protected:
  // Awake, and casting only when it is told to.
  fight_actor_animate* Standing(std::string_view id, float x) {
    fight_actor_animate* monster = Idle(Monster(id, x));
    monster->control->PlayStatus(status::Idle_Fight);
    return monster;
  }
  static void Begin(fight_actor* caster, std::string_view skill, fight_actor_animate* target = nullptr) {
    ASSERT_TRUE(caster->skill->CastRuntimeSkill(caster->skill->GetSkill(skill), target));
  }
  void RunOut(const fight_actor* caster) {
    ASSERT_TRUE(RunUntil([&] { return !caster->skill->isSkillAnimationPlaying(); }, 12));
  }
  static void Signal(const fight_actor* caster, const std::string& cue) {
    caster->animation_helper()->TriggerEvent(AnimationHelperBase::Trigger_PerformNextSkillAction).Invoke(cue);
  }
  std::vector<int> Struck() const {
    std::vector<int> heroes;
    for (const Hit& hit : Hits()) heroes.push_back(hit.hero);
    return heroes;
  }
};

TEST_F(EarlyStages, ABomberThatIsHeldGoesUpWithoutReachingAnybody) {
  Heroes({-4});
  const Use<fight_actor_animate> held = Monster("monster_001_bossMushBomber", 6);
  const Use<fight_actor_animate> free = Monster("monster_001_bossMushBomber", 4);
  Afflict(held, StatusEffectType::Entangle, 10);
  RunFor(8);
  EXPECT_FALSE(held || free);
  EXPECT_THAT(Struck(), ElementsAre(0));
}

TEST_F(EarlyStages, TheCrabAngersTheBossOnlyIfItGetsThereAndRunsOffEitherWay) {
  Heroes({-9});
  fight_actor_animate* boss = Standing("monster_002_boss", 5);
  const float calmSize = boss->skinObj()->LocalScale().y;

  const Use<fight_actor_animate> beaten = Monster("monster_002_bossCrab", -2);
  RunFor(1);
  Kill(beaten);
  EXPECT_TRUE(RunUntil([&] { return !beaten; }, 8));
  EXPECT_FALSE(boss->Has(StatusEffectType::Rage));

  const Use<fight_actor_animate> unhindered = Monster("monster_002_bossCrab", -2);
  EXPECT_TRUE(RunUntil([&] { return !unhindered; }, 12));
  EXPECT_TRUE(boss->Has(StatusEffectType::Rage));
  EXPECT_FLOAT_EQ(boss->skinObj()->LocalScale().y, calmSize * 1.2f);
  RunFor(12);
  EXPECT_FLOAT_EQ(boss->skinObj()->LocalScale().y, calmSize);
}

TEST_F(EarlyStages, WithoutABossNoLemonIsThrown) {
  Heroes({0});
  Perform(Standing("monster_002_bossCrab", 3), "monster_002_bossCrab_auto_000");
  EXPECT_THAT(Objects("monster_002_bossCrab_auto_000"), IsEmpty());
}

TEST_F(EarlyStages, TheShellHitsEachInItsWayOnceAndStaysWhenItIsHeld) {
  Heroes({2, 0.5f, -6});
  fight_actor_animate* shell = Standing("monster_002_shell", 4);
  Perform(shell, "monster_002_shell_default_000");
  RunFor(1.5f);
  EXPECT_NEAR(shell->Position().x, 0, 0.05f);
  EXPECT_THAT(Struck(), ElementsAre(0, 1));

  Afflict(shell, StatusEffectType::Entangle, 5);
  Perform(shell, "monster_002_shell_default_000");
  RunFor(1.5f);
  EXPECT_NEAR(shell->Position().x, 0, 0.05f);
  EXPECT_THAT(Struck(), ElementsAre(0, 1, 1));
}

TEST_F(EarlyStages, ALobStraightDownStillLands) {
  Heroes({0});
  Cast("monster_007_archerBee_default_000_projectile", "", {.base = "arcing_shot", .at = {0, 4}});
  RunFor(1);
  EXPECT_THAT(Struck(), ElementsAre(0));
  EXPECT_THAT(Objects(), IsEmpty());
}

TEST_F(EarlyStages, TheMillsHandsWanderBesideItWhereverItStands) {
  Heroes({0});
  for (const float x : {9.0f, 1.0f}) {
    fight_actor_animate* mill = Standing("monster_005_boss", x);
    for (int i = 0; i < 40; ++i) {
      RunFrames(5);
      for (const auto& [bone, side] : {std::pair("Arm_Left_03", 1), std::pair("Arm_Right_03", -1)}) {
        const float out = (mill->BonePosToWorldPos(*mill->animation_helper()->FindBone(bone)).x - x) * side;
        ASSERT_THAT(out, AllOf(testing::Gt(1.5f), testing::Lt(4))) << bone << " at " << x;
      }
    }
  }
}

TEST_F(EarlyStages, TheLaserGoesThereAndBackAndReachesBothEdges) {
  Heroes({-9.5f, 0, 9.5f});
  fight_actor_animate* mill = Standing("monster_005_boss", 6);
  Begin(mill, "monster_005_boss_auto_001");
  RunOut(mill);
  RunFor(1);
  // The checks that burn between its two ways hit harder.
  const float beam = std::ranges::min(Hits(), {}, &Hit::raw).raw;
  std::vector<int> lit;
  for (const Hit& hit : Hits()) {
    if (hit.raw == beam) lit.push_back(hit.hero);
  }
  EXPECT_THAT(lit, ElementsAre(0, 1, 2, 2, 1, 0));
  EXPECT_THAT(Objects("monster_005_boss_auto_001"), IsEmpty());
}

TEST_F(EarlyStages, TheLaserWaitsForItsCueAndBreaksOffInMidPass) {
  Heroes({-8, 8});
  fight_actor_animate* mill = Standing("monster_005_boss", 6);
  Perform(mill, "monster_005_boss_auto_001");
  Signal(mill, "3");
  RunFor(2);
  EXPECT_THAT(Struck(), IsEmpty());

  // The early loop is kept: a second pass to the right follows at once.
  Signal(mill, "1");
  ASSERT_TRUE(RunUntil([&] { return Hits().size() == 3; }, 3));
  Signal(mill, "4");
  RunFor(2);
  EXPECT_THAT(Struck(), ElementsAre(0, 1, 0));
  EXPECT_THAT(Objects("monster_005_boss_auto_001"), IsEmpty());
}

TEST_F(EarlyStages, TheDuellistThrustsThriceAtTheOneHeChallenged) {
  const auto heroes = Heroes({2, -6});
  fight_actor_animate* duellist = Standing("monster_006_boss", 6);
  Begin(duellist, "monster_006_boss_auto_000", heroes[1]);
  RunOut(duellist);
  ASSERT_THAT(Struck(), ElementsAre(1, 1, 1));
  EXPECT_FLOAT_EQ(Hits()[2].raw, 2 * Hits()[0].raw);
}

TEST_F(EarlyStages, ThePlantsShotKeepsItsCourseThroughAPause) {
  Heroes({-6});
  fight_actor_animate* plant = Standing("monster_006_plant", 6);
  const auto placeSoonAfter = [&](bool paused) {
    Perform(plant, "monster_006_plant_default_000");
    const auto copies = Objects("monster_006_plant_default_000");
    const Node& shot = **std::ranges::find_if(copies, [](Node* copy) { return copy->Get<fight_actor>() != nullptr; });
    if (paused) shot.Get<fight_actorcomp_control>()->OnUpdate(0);
    RunFrames(6);
    const Vec3 at = shot.WorldPosition();
    RunFor(2);
    return at;
  };
  EXPECT_NEAR(placeSoonAfter(true).y, placeSoonAfter(false).y, 0.15f);
  EXPECT_THAT(Struck(), ElementsAre(0, 0));
}

TEST_F(EarlyStages, TheIcePillarStrikesItsCircleOnce) {
  Heroes({-2, 2.5f, 5});
  Perform(Standing("monster_008_bossIcePillar", 0), "monster_008_bossIcePillar_default_000");
  RunFor(1);
  EXPECT_THAT(Struck(), ElementsAre(0, 1));
}

TEST_F(EarlyStages, TheOvenSweepsEverybodyUnderItsMitts) {
  const auto heroes = Heroes({-3, 8});
  fight_actor_animate* oven = Standing("monster_009_boss", 6);
  Begin(oven, "monster_009_boss_auto_000");
  ASSERT_TRUE(RunUntil([&] { return heroes[0]->Has(StatusEffectType::Slow); }, 4));
  RunFrames(2);
  EXPECT_THAT(HeroXs(), Each(testing::Lt(-9)));
  EXPECT_FALSE(heroes[1]->physics->moveSelfBlocked());
  Place(heroes[0], -5);
  Place(heroes[1], 2);
  RunFor(1.5f);
  const auto mittX = [&](const char* bone) {
    return oven->BonePosToWorldPos(*oven->animation_helper()->FindBone(bone)).x;
  };
  EXPECT_NEAR(mittX("hand_near"), -6, 0.01f);
  EXPECT_NEAR(mittX("hand_far"), -8, 0.01f);
  RunOut(oven);
  EXPECT_THAT(Struck(), ElementsAre(0));
}

TEST_F(EarlyStages, ASweepThatIsCutShortLetsItsHeroesGo) {
  const auto heroes = Heroes({-8, 8});
  fight_actor_animate* oven = Standing("monster_009_boss", 6);
  for (const bool byFrost : {true, false}) {
    Place(heroes[1], 8);
    Begin(oven, "monster_009_boss_auto_000");
    ASSERT_TRUE(RunUntil([&] { return heroes[1]->Position().x < 2; }, 4));
    EXPECT_TRUE(heroes[1]->physics->moveSelfBlocked());
    byFrost ? (void)Afflict(oven, StatusEffectType::Freeze, 1) : oven->skill->CancelSkill(true);
    RunFor(1);
    EXPECT_FALSE(heroes[1]->physics->moveSelfBlocked());
    EXPECT_FLOAT_EQ(HeroXs()[0], -8);
    RunOut(oven);
  }
}

TEST_F(EarlyStages, ABlowThatIsCalledOffTakesItsSignsAlong) {
  struct Announced {
    const char *boss, *skill, *sign;
  };
  Heroes({-2, 2});
  for (const Announced& blow :
       {Announced{"monster_001_boss", "monster_001_boss_auto_000", "skill_warnarea"},
        Announced{"monster_004_boss", "monster_004_boss_auto_000", "warn_brace"},
        Announced{"monster_007_boss", "monster_007_boss_auto_002", "warn_haven"},
        Announced{"monster_s3_mountedSoldier", "monster_s3_mountedSoldier_auto_000", "skill_warnarea"}}) {
    fight_actor_animate* boss = Standing(blow.boss, 6);
    Begin(boss, blow.skill);
    ASSERT_TRUE(RunUntil([&] { return !Objects(blow.sign).empty(); }, 3)) << blow.boss;
    RunFor(0.2f);
    boss->skill->CancelSkill(true);
    RunFor(1);
    EXPECT_THAT(Objects(blow.sign), IsEmpty()) << blow.boss;
  }
}

// On a slow phone it passes several within one frame.
TEST_F(EarlyStages, TheKnifeStrikesWhoeverItPassesAtAnyFrameRate) {
  step = 1.0f / 16;
  Heroes({-4, -3.9f, -3.8f, -3.7f});
  fight_actor_animate* duke = Standing("monster_s1_boss", 3);
  Begin(duke, "monster_s1_boss_auto_001");
  RunOut(duke);
  EXPECT_THAT(Struck(), UnorderedElementsAre(0, 1, 2, 3));
}

TEST_F(EarlyStages, TheKnifeOfAFrozenDukeStrikesNobody) {
  Heroes({-8, 8});
  fight_actor_animate* duke = Standing("monster_s1_boss", 3);
  Begin(duke, "monster_s1_boss_auto_001");
  ASSERT_TRUE(RunUntil([&] { return !Hits().empty(); }, 6));
  Afflict(duke, StatusEffectType::Freeze, 1);
  RunOut(duke);
  EXPECT_THAT(Hits(), SizeIs(1));
}

}  // namespace
