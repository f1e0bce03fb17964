#include <algorithm>

#include "Presentation/Animation/KervoAnimationHelper.h"
#include "Presentation/Animation/SkeletonAnimationHelper.h"
#include "Scenes/fight/actors/Families.h"
#include "Scenes/fight/actors/s2/Sauces.h"
#include "Scenes/fight/control/scripted/ScriptedBoss.h"
#include "Scenes/fight/skills/fight_skill.h"
#include "arena/SkillArena.h"

namespace {

class ThreeSauces : public SkillArena {
 protected:
  using Golem = fight_actor_animate_character_monster_s2_bossStoneGolem;

  static constexpr std::string_view kSpit = "monster_s2_boss001_auto_000", kBreath = "monster_s2_boss001_auto_002",
                                    kRock = "monster_s2_boss001_auto_003", kChips = "monster_s2_boss001_auto_004";

  // With nothing on its schedule.
  void Enter() {
    boss = Monster("monster_s2_boss001", 9);
    auto& control = *boss->GetNode().Get<ScriptedBoss>();
    control.timeline.elements.clear();
    control.Initialize(boss);
  }

  // At the nearest hero.
  void LayPuddle() {
    const size_t before = Puddles();
    Perform(boss, kSpit);
    ASSERT_TRUE(RunUntil([&] { return Puddles() > before; }, 4));
  }
  static size_t Puddles() { return Objects("auto_000_puddle").size(); }
  void ExplodeAt(float x) { Perform(Monster("monster_s2_bossFirebomb", x), "monster_s2_bossFirebomb_auto_000"); }

  Golem* CallGolem() {
    Perform(boss, kRock);
    const auto golems = [&] { return Fight().actors->GetMonstersAliveOfLayer(MonsterLayer::Minion_Big); };
    return RunUntil([&] { return !golems().empty(); }, 5) ? dynamic_cast<Golem*>(golems()[0]) : nullptr;
  }

  int HitsBy(std::string_view ending, int hero = 0) const {
    return std::ranges::count_if(Hits(),
                                 [&](const Hit& hit) { return hit.hero == hero && hit.skill.ends_with(ending); });
  }
  static int Frost(const fight_actor_animate* hero) {
    return hero->status_effect_handler->GetCurrentStack(StatusEffectType::S2bossStackableSlow);
  }

  fight_actor_animate* boss = nullptr;
};

TEST_F(ThreeSauces, TheSpitFollowsItsHeroAndLeavesAPuddleThatTicksToItsEnd) {
  const auto heroes = Heroes({0, -8});
  Enter();
  EXPECT_EQ(boss->direction_x(), -1);
  Perform(boss, kSpit);
  RunFor(0.3f);
  Place(heroes[0], -3);
  RunFor(16);
  EXPECT_EQ(HitsBy("_AOE_Poison"), 12);
  EXPECT_EQ(HitsBy("_AOE_Poison", 1), 0);
  EXPECT_EQ(Puddles(), 0);
}

TEST_F(ThreeSauces, FireRunsThroughPuddlesThatTouchAndThawsAStackEachTick) {
  const auto heroes = Heroes({0, -9});
  Enter();
  for (const float x : {0.0f, -2.0f, -7.0f}) {
    Place(heroes[0], x);
    LayPuddle();
  }
  Perform(boss, kBreath);
  RunFor(2);
  Place(heroes[0], -3);
  Place(heroes[1], -7);
  ExplodeAt(2.5f);

  for (const int left : {3, 2, 1}) {
    EXPECT_EQ(Frost(heroes[0]), left);
    ASSERT_TRUE(RunUntil([&] { return Frost(heroes[0]) != left; }, 1.1f));
  }
  EXPECT_EQ(HitsBy("_AOE_Fire"), 3);
  EXPECT_EQ(Frost(heroes[1]), 3);
  EXPECT_EQ(HitsBy("_AOE_Fire", 1), 0);
}

TEST_F(ThreeSauces, AFourthSpitHasToWaitForAGolem) {
  Heroes({0});
  Enter();
  const auto canSpit = [&] { return boss->skill->CanCastSkill(boss->skill->GetSkill(kSpit), nullptr); };
  for (int spat = 0; spat < 3; ++spat) {
    EXPECT_TRUE(canSpit());
    LayPuddle();
  }
  EXPECT_FALSE(canSpit());
  Perform(boss, kRock);
  EXPECT_FALSE(canSpit());
  EXPECT_TRUE(RunUntil(canSpit, 4));
}

TEST_F(ThreeSauces, TheGolemStompsOnceAndIsProofUntilPoisonHasMeltedItsCrust) {
  Heroes({0});
  Enter();
  Golem* golem = CallGolem();
  ASSERT_NE(golem, nullptr);
  golem->DecreaseProtection();
  EXPECT_EQ(golem->currentProtectionAmount, 3);
  RunFor(14);
  EXPECT_EQ(HitsBy("StoneGolem_auto_000"), 1);
  fight_actor_animate* cook = Idle(Hero("hero_000", -1));
  const auto strike = [&] {
    Perform(cook, "hero_000_default_000");
    RunFrames(4);
  };
  strike();
  EXPECT_EQ(Lost(golem), 0);

  LayPuddle();
  RunFor(1.5f);
  EXPECT_EQ(golem->currentProtectionAmount, 1);
  RunFor(1);
  strike();
  EXPECT_GT(Lost(golem), 0);
}

TEST_F(ThreeSauces, ChipsSpreadFromTheMiddleAndStrikeTwiceBetweenTwoColumns) {
  Heroes({0, -5, -9});
  Enter();
  Perform(boss, kChips);
  RunFor(7);
  EXPECT_THAT(Hits(), ElementsAre(HitOn(0), HitOn(0), HitOn(1), HitOn(2)));
  EXPECT_LT(Hits()[2].frame, Hits()[3].frame);
}

TEST_F(ThreeSauces, ItsScheduleRunsOnUnderAStunAndItMeltsAwayWhenItIsDead) {
  Heroes({-5});
  auto* raging = dynamic_cast<RagingBoss*>(Monster("monster_s2_boss001", 9));
  RunFor(36);
  ASSERT_EQ(raging->rageCount, 0);
  Afflict(raging, StatusEffectType::Stun, 3);
  RunFor(2.5f);
  EXPECT_EQ(raging->rageCount, 1);

  const auto melted = [&] {
    return raging->animation_helper()->skeletonHelper()->GetFloatMaterialProperty("_DissolveThreashold");
  };
  Kill(raging);
  RunFor(0.4f);
  EXPECT_EQ(melted(), 0);
  RunFor(12);
  EXPECT_EQ(melted(), 1);
}

TEST_F(ThreeSauces, ABossWithoutAScheduleWalksUpAndCastsWhateverIsReady) {
  Heroes({-9});
  boss = Fight().actors->SpawnMonster(Template::Load("arena/picking_boss"), nullptr, {9, 0, 0}, MonsterLayer::Stage);
  Afflict(boss, StatusEffectType::Stun, 4);
  RunFor(3.5f);
  EXPECT_TRUE(boss->control->Is(status::Stunned));
  EXPECT_TRUE(RunUntil([&] { return HitsBy("boss_default_000") > 0 && HitsBy("boss_auto_001") > 0; }, 60));
}

}  // namespace
