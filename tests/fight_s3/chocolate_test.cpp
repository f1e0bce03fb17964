#include "Scenes/fight/actors/s3/Chocolate.h"
#include "Presentation/Animation/KervoAnimationHelper.h"
#include "Presentation/Animation/SkeletonAnimationHelper.h"
#include "Scenes/fight/control/fight_actorcomp_control.h"
#include "Scenes/fight/core/Mover.h"
#include "Scenes/fight/skills/kit/Field.h"
#include "arena/SkillArena.h"

namespace {

class Chocolate : public SkillArena {
 protected:
  using Floor = fight_actor_inanimate_s3_chocolatearea;
  using LastChocolate = fight_actor_animate_character_monster_s3_boss001;
  using WrappedOne = fight_actor_animate_character_monster_s3_boss001minion;

  Floor& Ground() {
    Fight();
    return *Floor::Get_Instance();
  }
  void Smear(float from, float to) { Ground().AddRect(Rect::FromCorners({from, 0}, {to, 5})); }

  LastChocolate& Boss(float x = 0) { return dynamic_cast<LastChocolate&>(*Monster("monster_s3_boss001", x)); }
  static bool Is(const fight_actor& actor, std::string_view status) {
    return actor.control->CurrentStatus.name == status;
  }
  static bool OnChocolate(const fight_actor_animate* actor) { return actor->Has(StatusEffectType::S3_Boss001_Choco); }
  static float Dissolved(const fight_actor& actor) {
    return actor.animation_helper()->skeletonHelper()->GetFloatMaterialProperty("_DissolveThreashold");
  }
};

TEST_F(Chocolate, StretchesThatOverlapBecomeOne) {
  using Stretch = std::pair<float, float>;
  const struct {
    std::vector<Stretch> added, left;
  } cases[] = {{{{2, 4}, {3, 6}}, {{2, 6}}},
               {{{2, 6}, {3, 5}, {2, 6}}, {{2, 6}}},
               {{{0, 2}, {2, 4}}, {{0, 2}, {2, 4}}},
               {{{0, 2}, {4, 6}, {-5, -4}, {1, 5}}, {{-5, -4}, {0, 6}}},
               {{{8, 14}, {9, 12}, {11, 12}}, {{8, 10}}}};
  for (const auto& c : cases) {
    SCOPED_TRACE(testing::PrintToString(c.added));
    Ground().Clear();
    RunFor(3);
    for (const auto& [from, to] : c.added) Smear(from, to);
    std::vector<Stretch> left;
    for (const Rect& rect : Ground().GetRects()) left.emplace_back(rect.x, rect.XMax());
    EXPECT_EQ(left, c.left);
    RunFor(3);
    EXPECT_THAT(Objects("chocolate_floor"), SizeIs(left.size()));
  }
}

TEST_F(Chocolate, TheFloorHoldsWhoeverIsOnItWithoutABreakAndLetsGoAtOnce) {
  auto* hero = Heroes({0})[0];
  const float speed = hero->moveSpeed();
  Smear(-1, 1);
  RunFrames(1);
  const std::vector<Node*> shown = Objects("status_S3_Boss001_Choco");
  ASSERT_THAT(shown, SizeIs(1));
  const uint32_t use = shown[0]->UseNumber();
  for (int i = 0; i < 10; ++i) {
    EXPECT_FLOAT_EQ(hero->moveSpeed(), speed / 2);
    RunFrames(1);
  }
  EXPECT_EQ(shown[0]->UseNumber(), use);
  Place(hero, 5);
  RunFrames(1);
  EXPECT_FLOAT_EQ(hero->moveSpeed(), speed);
}

TEST_F(Chocolate, WhoeverIsMadeOfItGlidesOnlyOnWhatLiesAhead) {
  auto *trooper = Idle(Monster("monster_s3_choco", 0)), *dark = Idle(Monster("monster_s3_choco_immune", 0)),
       *toad = Idle(Monster("monster_s3_toad", 0));
  const float speed = trooper->moveSpeed();
  trooper->SetDirection(1);
  Smear(-3, 0);
  RunFrames(1);
  EXPECT_FALSE(OnChocolate(trooper));
  trooper->SetDirection(-1);
  RunFrames(1);
  EXPECT_GT(trooper->moveSpeed(), speed);
  EXPECT_TRUE(OnChocolate(toad));
  EXPECT_FALSE(OnChocolate(dark));
}

TEST_F(Chocolate, TheBossSpendsALifeEachTimeHeFallsAndThenDies) {
  Heroes({-5});
  LastChocolate& boss = Boss();
  const int lives = boss.lifeTotal();
  ASSERT_GT(lives, 0);
  for (int left = lives; left > 0; --left) {
    ASSERT_TRUE(RunUntil([&] { return Is(boss, "CastSkill"); }, 20));
    EXPECT_EQ(boss.lifeNow, left);
    Afflict(&boss, StatusEffectType::Stun, 5);
    Kill(&boss);
    EXPECT_EQ(boss.hpNow(), 1);
    EXPECT_TRUE(boss.IsInvalid() && boss.isInvincible());
    RunFrames(2);
    EXPECT_TRUE(Is(boss, "Exhausted"));
    EXPECT_FALSE(boss.isStunned || boss.canTap);
    RunFor(boss.exhaustTime() + 0.1f);
    EXPECT_TRUE(Is(boss, "Pull"));
    EXPECT_EQ(Dissolved(boss), 1);
    RunFor(boss.pullTime() + boss.recoverTime() / 2);
    EXPECT_TRUE(Is(boss, "Recover"));
    EXPECT_NEAR(boss.hpNow() / boss.hpHandler->hp_max(), 0.5f, 0.05f);
    EXPECT_NEAR(Dissolved(boss), 0.5f, 0.05f);
    RunFor(boss.recoverTime() / 2);
    EXPECT_FALSE(boss.IsInvalid());
    EXPECT_TRUE(boss.canTap);
    EXPECT_EQ(boss.hpNow(), boss.hpHandler->hp_max());
  }
  Kill(&boss);
  EXPECT_TRUE(boss.isDead);
}

TEST_F(Chocolate, AChildPacesInItsFoilUntilThePullTearsItOff) {
  Heroes({-5});
  LastChocolate& boss = Boss();
  ASSERT_TRUE(RunUntil([&] { return !Objects("boss001minion").empty(); }, 20));
  auto& child = *Objects("boss001minion")[0]->Get<WrappedOne>();
  EXPECT_EQ(X(&child) > 0, boss.lifeNow % 2 == 1);
  for (const float facing : {-1, 1, -1}) {
    ASSERT_TRUE(RunUntil([&] { return child.direction_x() == facing; }, 20));
  }
  EXPECT_TRUE(child.isInvincible());
  EXPECT_EQ(child.targetWeight(), 0);
  ASSERT_THAT(Ground().GetRects(), SizeIs(1));
  EXPECT_GT(Ground().GetRects()[0].width, 15);

  Kill(&boss);
  ASSERT_TRUE(RunUntil([&] { return Is(child, "Unwrapping"); }, 5));
  EXPECT_TRUE(RunUntil([&] { return !child.isInvincible(); }, boss.pullTime() + 0.2f));
  EXPECT_EQ(child.targetWeight(), 1);
  Kill(&child);
  ASSERT_TRUE(RunUntil([&] { return !child.GetNode().IsActive(); }, 5));
}

TEST_F(Chocolate, TheVolleyFallsOnEachHeroInTurnAndStays) {
  Heroes({-6.2f, 0, 8.9f});
  LastChocolate& boss = Boss();
  RunUntil([&] { return !Is(boss, "Sleep"); });
  Idle(&boss);
  Perform(&boss, "monster_s3_boss001_auto_001");
  RunFor(3);
  EXPECT_THAT(Hits(), ElementsAre(HitOn(1), HitOn(0), HitOn(2)));  // the closest first
  const std::vector<int> frames = HitFrames();
  EXPECT_GT(frames[0], 0.9f / step);  // also on the one who stands right below him
  EXPECT_NEAR(frames[1] - frames[0], 0.3f / step, 2);
  EXPECT_NEAR(frames[2] - frames[1], 0.3f / step, 2);
  EXPECT_THAT(Ground().GetRects(), SizeIs(3));

  Perform(&boss, "monster_s3_boss001_auto_001");
  RunFor(0.1f);
  Afflict(&boss, StatusEffectType::Stun, 5);
  RunFor(3);
  EXPECT_THAT(Hits(), SizeIs(4));
}

TEST_F(Chocolate, ThePullDrawsByDistanceAndLetsEverybodyGo) {
  const auto heroes = Heroes({-6, 0.25f, 6, 7});
  LastChocolate& boss = *Idle(&Boss());
  Smear(5.5f, 6.5f);
  Afflict(heroes[3], StatusEffectType::Entangle, 20);
  const auto speeds = [&] {
    std::vector<float> all;
    for (const auto* hero : heroes) all.push_back(hero->physics->additionalVelX());
    return all;
  };
  for (const bool dies : {false, true}) {
    Perform(&boss, "monster_s3_boss001_auto_002");
    for (int i = 0; i < 70; ++i) {
      RunFrames(1);
      for (size_t h = 0; h < heroes.size(); ++h) Place(heroes[h], std::vector{-6.0f, 0.25f, 6.0f, 7.0f}[h]);
    }
    EXPECT_THAT(speeds(), Pointwise(FloatNear(0.01f), {5.0f, -2.5f, -0.75f, 0.0f}));
    if (dies) boss.GetNode().SetActive(false);
    RunFor(dies ? 0.1f : boss.pullTime());
    EXPECT_THAT(speeds(), Each(0));
  }
  // Every half second, whoever is near him.
  EXPECT_THAT(Hits(), testing::Contains(HitOn(1, 34)));
}

TEST_F(Chocolate, AToadLandsBeforeItSpits) {
  Heroes({-9});
  auto* toad = Monster("monster_s3_toad", 9);
  ASSERT_TRUE(RunUntil([&] { return X(toad) < 8.9f; }, 5));
  const float hop = toad->moveSpeed();
  for (int hops = 0; Is(*toad, "GotoOpponent"); ++hops) {
    ASSERT_LT(hops, 20);
    RunUntil([&] { return toad->physics->currentVelocityX() == 0; }, 2);
    EXPECT_NEAR(std::remainder(9 - X(toad), hop), 0, 0.1f);
    RunUntil([&] { return toad->physics->currentVelocityX() != 0 || !Is(*toad, "GotoOpponent"); }, 2);
  }
  ASSERT_TRUE(RunUntil([&] { return !Hits().empty(); }, 10));
}

}  // namespace
