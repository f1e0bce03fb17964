#include "Scenes/fight/actors/s4/Crab.h"
#include "Presentation/Animation/KervoAnimationHelper.h"
#include "Scenes/fight/control/fight_actorcomp_control.h"
#include "Scenes/fight/core/input/fight_manager_input.h"
#include "Scenes/fight/skills/fight_actorcomp_skill.h"
#include "Scenes/fight/skills/fight_skill.h"
#include "arena/SkillArena.h"

class CaptainPincerTest : public SkillArena {
 protected:
  using Captain = fight_actor_animate_character_monster_s4_bossCrab;
  using Arm = fight_actor_animate_character_monster_s4_bossCrabArm;

  Captain& Boss() {
    auto* captain = dynamic_cast<Captain*>(Monster("monster_s4_bossCrab", 0));
    captain->hpHandler->hp_now = 1e7f;
    return *captain;
  }
  Captain& RagingBoss() { return RagingBoss(Boss()); }
  Captain& RagingBoss(Captain& captain) {
    EXPECT_TRUE(RunUntil([&] { return captain.isInBerserkMode; }, 90));
    EXPECT_TRUE(RunUntil([&] { return captain.skill->isSkillAnimationPlaying(); }, 1));
    RunFor(1.2f);  // nothing hurts the arms at first
    return captain;
  }
  // As the party would.
  static void Break(Arm* arm) {
    arm->DecrementHealthAndCheckDead(nullptr, 1e9f,
                                     {.ignoreShield = true, .ignoreDefense = true, .ignoreLifesave = true});
  }

  std::vector<float> LandingPoints(float heroX) {
    Start();
    Heroes({heroX});
    Captain& captain = Boss();
    EXPECT_TRUE(RunUntil([&] { return !Objects("Cannonball").empty(); }));
    std::vector<float> points;
    for (const Node* ball : Objects("Cannonball")) {
      const auto* lobbed = ball->Get<fight_actor>()->init_data.get();
      points.push_back(dynamic_cast<const fight_actor_inanimate_s4_bossCrabCannonball::InitData*>(lobbed)->targetPos.x);
    }
    EXPECT_TRUE(captain.canCastCannon());
    return points;
  }
};

// The arena reaches from -10 to 10, and his balls come down 2.6 apart.
TEST_F(CaptainPincerTest, AVolleyFoldsBackFromTheRightEdge) {
  EXPECT_THAT(LandingPoints(0), Pointwise(FloatNear(0.01f), {0.0f, 2.6f, 5.2f}));
  EXPECT_THAT(LandingPoints(6), Pointwise(FloatNear(0.01f), {6.0f, 8.6f, 3.4f}));
  EXPECT_THAT(LandingPoints(9), Pointwise(FloatNear(0.01f), {9.0f, 6.4f, 3.8f}));
}

TEST_F(CaptainPincerTest, ABallBurstsOnceWhereItLands) {
  Heroes({3, 6});
  Fight().actors->SpawnObject(
      Template::Load("prefabs/scenes/fight/character/object/object_s4_bossCrabCannonball"),
      std::make_shared<fight_actor_inanimate_s4_bossCrabCannonball::InitData>(nullptr, Vec3(3, 0, 0)), {0, 3, 0});
  RunFor(2.5f);
  EXPECT_THAT(Hits(), IsEmpty());
  RunFor(2);
  EXPECT_THAT(Hits(), ElementsAre(HitOn(0)));
  EXPECT_THAT(Objects("Cannonball"), IsEmpty());
}

TEST_F(CaptainPincerTest, WhenHisTargetFallsHisMarkGoesToTheNext) {
  const auto heroes = Heroes({-6, 6});
  Boss();
  const auto marks = [] { return Objects("skill_warntarget"); };
  ASSERT_TRUE(RunUntil([&] { return !marks().empty(); }, 10));
  RunFrames(2);
  const bool isAtFirst = marks()[0]->WorldPosition().x < 0;
  Kill(heroes[isAtFirst ? 0 : 1]);
  RunFrames(3);
  ASSERT_THAT(marks(), SizeIs(1));
  EXPECT_NEAR(marks()[0]->WorldPosition().x, isAtFirst ? 6 : -6, 0.1f);
}

TEST_F(CaptainPincerTest, NeitherSpitsNorFiresWhileHeStrikesWithAClaw) {
  Heroes({-4, 4});
  Captain& captain = Boss();
  const auto strikes = [&] { return captain.skill->isSkillAnimationPlaying(); };
  ASSERT_TRUE(RunUntil(strikes, 20));
  RunFrames(2);
  EXPECT_FALSE(captain.canCastCannon() || captain.canCastDefaultAttack());
  ASSERT_TRUE(RunUntil([&] { return !strikes(); }, 5));
  RunFor(1);
  EXPECT_TRUE(captain.canCastCannon() && captain.canCastDefaultAttack());
}

TEST_F(CaptainPincerTest, HisRageEndsOnlyWhenBothArmsAreBrokenBetweenTwoBlows) {
  Heroes({0});
  Captain& captain = RagingBoss();
  EXPECT_TRUE(captain.isInvincible());
  EXPECT_EQ(captain.targetWeight(), 0);

  Arm* left = captain.armTargetLeft;
  Break(left);
  EXPECT_TRUE(left->IsInvalid());
  EXPECT_FALSE(left->isDead);
  EXPECT_TRUE(captain.IsTrackPlaying("Blend_Skill_03_Right_Exhaust_Start", Captain::Blend_Left));
  const float aboveAllOthers = 9.5f * captain.data_character()->Get_RankInfo_Stat(1, "damage");
  const auto blows = [&] {
    return std::ranges::count_if(Hits(), [&](const Hit& hit) { return hit.raw > aboveAllOthers; });
  };
  ASSERT_TRUE(RunUntil([&] { return blows() == 1; }, 12));
  EXPECT_TRUE(left->isBroken) << "his rage goes round before its charge is over";
  ASSERT_TRUE(RunUntil([&] { return !left->isBroken; }, 2)) << "it is mended for the next charge";
  EXPECT_TRUE(captain.isInBerserkMode);

  RunFor(1.2f);
  Break(captain.armTargetRight);
  Break(left);
  RunFrames(2);
  EXPECT_TRUE(captain.control->Is(Captain::Exhausted));
  EXPECT_FALSE(captain.isInBerserkMode || captain.isInvincible());
  EXPECT_EQ(Fight().actors->GetAllMonstersAliveCount(), 1);
  RunFor(captain.exhaustTime() + 1.5f);
  EXPECT_EQ(blows(), 1);
  EXPECT_TRUE(captain.canCastCannon());
}

TEST_F(CaptainPincerTest, ThePartyTurnsFromHimToHisArms) {
  auto* cook = Hero("hero_000", -1);
  cook->hpHandler->hp_now = 1e7f;
  Captain& captain = Boss();
  RunFor(3);
  Fight().input->OnClick({0, 2, 0});
  ASSERT_EQ(cook->control->GetCurrentAttackTarget(), &captain);
  RagingBoss(captain);
  EXPECT_TRUE(RunUntil([&] { return Lost(captain.armTargetLeft) > 0; }, 5));
}

TEST_F(CaptainPincerTest, LeavesNoArmsBehindWhenHeFallsInHisRage) {
  Heroes({0});
  Captain& captain = RagingBoss();
  captain.Suicide();
  RunFrames(2);
  EXPECT_EQ(Fight().actors->GetAllMonstersAliveCount(), 0);
  captain.GetNode().SetActive(false);

  Captain& next = Boss();
  ASSERT_EQ(&next, &captain);
  RunFrames(1);
  EXPECT_FALSE(next.isInBerserkMode || next.canCastCannon());
  EXPECT_TRUE(next.canTap && !next.isInvincible());
}
