/*
 * Casts two skills of monster_s3_boss006 and checks who is struck, where the heroes end up, which
 * monsters live and which objects remain. Boss sets it up in its idle status and CastOwn forces
 * one of its skills, after which the tests mostly run until a hit or an object appears. Blows and
 * Alive reduce the outcome to short lists.
 */
#include <algorithm>

#include "Presentation/Animation/KervoAnimationHelper.h"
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
    // The measure is taken over all hits, even those before from, so that a weak burn at the start
    // of the range is not mistaken for the hardest.
    for (const Hit& hit : Hits()) hardest = std::max(hardest, hit.raw);
    for (size_t i = from; i < Hits().size(); ++i) {
      // If the hardest hit is 100, those of 25 or less are dropped. The remainder brings the
      // heroes of a second round, numbered from 3 on, back to 0, 1 and 2.
      if (Hits()[i].raw > hardest / 4) heroes.push_back(Hits()[i].hero % 3);
    }
    return heroes;
  }

  std::vector<std::string> Alive() {
    std::vector<std::string> names;
    for (auto* monster : Fight().actors->GetAllMonstersAlive()) {
      // The boss itself becomes an empty string. A code shorter than this prefix would make substr
      // throw.
      names.push_back(monster->AsMonster()->characterCode.substr(std::string_view("monster_s3_boss006").size()));
    }
    return names;
  }
};

TEST_F(BakerTest, TheHookLandsBehindItsHeroAndDragsAllInItsWayBackOnce) {
  for (const float frameLength : {kStep, 0.25f}) {
    SCOPED_TRACE(frameLength);
    step = frameLength;
    const auto heroes = Heroes({-9.5f, -2, 8});
    auto* boss = Boss(6);
    // The hits of the first round are still recorded in the second, so each round counts from
    // here.
    const size_t before = Hits().size();
    CastOwn(boss, "monster_s3_boss006_auto_000");
    ASSERT_TRUE(RunUntil([&] { return Hits().size() > before; }, 10));
    EXPECT_THAT(Blows(before), ElementsAre(0));  // the furthest one, in front of the wall
    ASSERT_TRUE(RunUntil([&] { return !boss->skill->isSkillAnimationPlaying(); }, 10));
    // Hero 0 is struck by the landing and by the drag, hero 1 once on the way, and hero 2 not at
    // all, as he stands behind the boss.
    EXPECT_THAT(Blows(before), UnorderedElementsAre(0, 0, 1));
    EXPECT_NEAR(heroes[0]->Position().x, -6.5f, 0.2f);
    EXPECT_NEAR(heroes[1]->Position().x, 1, 0.2f);
    EXPECT_NEAR(heroes[2]->Position().x, 8, 0.01f);
    EXPECT_THAT(Objects("boss006/rope"), IsEmpty());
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
  // The heat strikes between 0.9 and 1.2 seconds after it appears, well within the stun of 3
  // seconds.
  RunFor(0.9f);
  EXPECT_THAT(Blows(), IsEmpty());
  RunFor(0.3f);
  EXPECT_THAT(Blows(), ElementsAre(0));
  EXPECT_THAT(Alive(), UnorderedElementsAre("", "breadBig", "breadSmall", "doughSmall"));
  EXPECT_FALSE(fight_actor::IsAlive(big));
  EXPECT_THAT(Objects("baking"), IsEmpty());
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
