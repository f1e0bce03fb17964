#include <algorithm>

#include "Presentation/Animation/KervoAnimationHelper.h"
#include "Scenes/fight/actors/WarningActors.h"
#include "Scenes/fight/control/fight_actorcomp_control.h"
#include "Scenes/fight/core/Mover.h"
#include "Scenes/fight/skills/fight_actorcomp_skill.h"
#include "Scenes/fight/skills/fight_skill.h"
#include "arena/SkillArena.h"

class BakerTest : public SkillArena {
 protected:
  fight_actor_animate* Boss(float x) {
    auto* boss = Idle(Monster("monster_s3_boss006", x));
    boss->control->PlayStatus(status::Idle_Fight);
    return boss;
  }

  static void CastOwn(fight_actor* caster, std::string_view skill) {
    ASSERT_TRUE(caster->skill->CastSkill(caster->skill->GetSkill(skill), nullptr, true));
  }

  // Without what burns on afterwards.
  std::vector<int> Blows(size_t from = 0) const {
    std::vector<int> heroes;
    float hardest = 0;
    for (const Hit& hit : Hits()) hardest = std::max(hardest, hit.raw);
    for (size_t i = from; i < Hits().size(); ++i) {
      if (Hits()[i].raw > hardest / 4) heroes.push_back(Hits()[i].hero % 3);
    }
    return heroes;
  }

  std::vector<std::string> Alive() {
    std::vector<std::string> names;
    for (auto* monster : Fight().actors->GetAllMonstersAlive()) {
      names.push_back(monster->AsMonster()->characterCode.substr(std::string_view("monster_s3_boss006").size()));
    }
    return names;
  }
};

TEST_F(BakerTest, TheHookLandsBehindItsHeroAndDragsAllInItsWayBackOnce) {
  for (const auto& [frameLength, side] : {std::pair(kStep, 1.0f), {0.25f, -1.0f}}) {
    SCOPED_TRACE(Concat("frames of ", frameLength, " s, he stands at ", 6 * side));
    step = frameLength;
    const auto heroes = Heroes({-9.5f * side, -2 * side, 8 * side});
    auto* boss = Boss(6 * side);
    const size_t before = Hits().size();
    CastOwn(boss, "monster_s3_boss006_auto_000");
    ASSERT_TRUE(RunUntil([&] { return Hits().size() > before; }, 10));
    EXPECT_THAT(Blows(before), ElementsAre(0));  // the furthest one, in front of the wall
    const Vec3 hook = boss->BonePosToWorldPos(*boss->animation_helper()->FindBone("grip_far"));
    EXPECT_NEAR(hook.x, -10 * side, 0.05f);
    EXPECT_NEAR(hook.y, 0, 0.05f);
    EXPECT_THAT(Objects("rope"), SizeIs(1));

    ASSERT_TRUE(RunUntil([&] { return !boss->skill->isSkillAnimationPlaying(); }, 10));
    EXPECT_THAT(Blows(before), UnorderedElementsAre(0, 0, 1));
    EXPECT_NEAR(heroes[0]->Position().x, -6.5f * side, 0.2f);
    EXPECT_NEAR(heroes[1]->Position().x, 1 * side, 0.2f);
    EXPECT_NEAR(heroes[2]->Position().x, 8 * side, 0.01f);
    RunFor(0.5f);
    EXPECT_THAT(Objects("rope"), IsEmpty());
    for (auto* hero : heroes) hero->GetNode().SetActive(false);
    boss->GetNode().SetActive(false);
  }
}

TEST_F(BakerTest, HisHeatBakesDoughAliveOrFallenAndNobodyElse) {
  auto* boss = Boss(0);
  Heroes({1, 9});
  const auto* big = Idle(Monster("monster_s3_boss006doughBig", 1));
  auto* fallen = Monster("monster_s3_boss006doughSmall", -1);
  Idle(Monster("monster_s3_boss006doughSmall", 9));
  Kill(fallen);
  RunFor(1);
  EXPECT_TRUE(fallen->GetNode().IsActive());

  // A stun breaks the attack off, but not the heat.
  CastOwn(boss, "monster_s3_boss006_auto_002");
  ASSERT_TRUE(RunUntil([&] { return !Objects("baking").empty(); }, 5));
  Place(boss, 0);
  Afflict(boss, StatusEffectType::Stun, 3);
  RunFor(1.4f);
  EXPECT_THAT(Blows(), IsEmpty());
  RunFor(0.3f);
  EXPECT_THAT(Blows(), ElementsAre(0));
  EXPECT_THAT(Alive(), UnorderedElementsAre("", "breadBig", "breadSmall", "doughSmall"));
  EXPECT_FALSE(fight_actor::IsAlive(big));
  EXPECT_THAT(Objects("baking"), IsEmpty());
}

TEST_F(BakerTest, HeWarnsOfWhereAWallOrRootsWillStopHim) {
  for (const bool isHeld : {false, true}) {
    SCOPED_TRACE(isHeld);
    Start();
    Heroes({-9.5f});
    auto* boss = Boss(0);
    boss->skill->CastSkill(boss->skill->GetSkill("monster_s3_boss006_auto_002"), nullptr, true);
    ASSERT_TRUE(RunUntil([&] { return !Objects("runTarget").empty(); }, 5));
    if (isHeld) Afflict(boss, StatusEffectType::Entangle, 9);
    RunFrames(2);
    const float warned = Fight().GetNode().GetBelow<fight_actor_inanimate_warnarea>()->GetNode().WorldPosition().x;
    ASSERT_TRUE(RunUntil([&] { return Objects("baking").empty(); }, 10));
    EXPECT_NEAR(boss->Position().x, warned, 0.1f);
  }
}

TEST_F(BakerTest, FrozenInTheMiddleOfAnAttackHeGoesOnWhenHeThaws) {
  Heroes({-9});
  auto* boss = Boss(6);
  for (const auto& [skill, object] : {std::pair("auto_000", "hookThrow"), {"auto_002", "runTarget"}}) {
    SCOPED_TRACE(skill);
    CastOwn(boss, Concat("monster_s3_boss006_", skill));
    ASSERT_TRUE(RunUntil([&] { return !Objects(object).empty(); }, 5));
    RunFor(0.2f);
    Afflict(boss, StatusEffectType::Freeze, 2);
    EXPECT_TRUE(RunUntil([&] { return !boss->skill->isSkillAnimationPlaying(); }, 15));
  }
}

TEST_F(BakerTest, WithNobodyLeftToMarkHeGivesUp) {
  auto* hero = Heroes({0}, true)[0];
  auto* boss = Boss(6);
  CastOwn(boss, "monster_s3_boss006_auto_002");
  RunFor(0.3f);
  Kill(hero);
  RunFor(0.2f);
  EXPECT_FALSE(boss->skill->isSkillAnimationPlaying());
  EXPECT_THAT(Objects("auto_002"), IsEmpty());
}
