#include <algorithm>

#include "Scenes/fight/actors/s3/Marshmallow.h"
#include "Scenes/fight/control/fight_actorcomp_control.h"
#include "Scenes/fight/core/Mover.h"
#include "Scenes/fight/core/Shapes.h"
#include "Scenes/fight/skills/fight_actorcomp_skill.h"
#include "Scenes/fight/skills/fight_skill.h"
#include "Scenes/fight/skills/warnings/RedGround.h"
#include "arena/SkillArena.h"

class ClinicField : public SkillArena {
 protected:
  // As a floor puts it there.
  fight_actor* Object(std::string_view name, float x) {
    return Fight().actors->SpawnObject(Template::Load(Concat("prefabs/scenes/fight/character/object/object_s3_", name)),
                                       fight_actor::InitializeData(), {x, 0, 0});
  }
};

TEST_F(ClinicField, ARiderHitsEachHeroOnceHoweverLongTheFramesAre) {
  Heroes({-1, 0, 3});
  for (const float length : {kStep, 0.25f}) {
    SCOPED_TRACE(length);
    step = length;
    const size_t before = Hits().size();
    Place(Caster(), 9);
    Cast("monster_s3_mountedSoldier_dash_sweep",
         R"("attackAreaField": 17, "moveTimeField": 0.5, "knuckbackDistanceField": 0)");
    RunFor(2);
    EXPECT_EQ(Hits().size() - before, 3u);
  }
}

TEST_F(ClinicField, TheGroundBeforeAChargeIsRedUntilItIsOver) {
  for (const auto& [charger, skill] : {std::pair("monster_s3_mountedSoldier", "auto_000"),
                                       {"monster_s3_bossCaramelBerserker", "auto_005"},
                                       {"monster_s1_boss", "auto_003"},
                                       {"monster_weapon_000", "auto_003"}}) {
    SCOPED_TRACE(charger);
    Start();
    Heroes({-0.5f, 4});
    auto* monster = Idle(Monster(charger, 6));
    monster->control->PlayStatus(status::Idle_Fight);
    ASSERT_TRUE(monster->skill->CastRuntimeSkill(monster->skill->GetSkill(Concat(charger, "_", skill)), nullptr));
    ASSERT_TRUE(RunUntil([&] { return Hits().size() == 2; }, 6));
    EXPECT_EQ(RedGround::Showing().size(), 1u);
    RunFor(1);
    EXPECT_EQ(RedGround::Showing().size(), 0u);
  }
}

TEST_F(ClinicField, TheLateLeapOutTowardsTheMiddle) {
  Heroes({0});
  for (const float x : {-6.0f, 6.0f}) {
    auto* zombie = Idle(Monster("monster_s3_spawnZombie", x));
    const float inwards = x < 0 ? 1 : -1;
    EXPECT_EQ(zombie->direction_x(), inwards);
    RunFor(0.3f);
    EXPECT_GT(zombie->Position().y, 0.5f);
    RunFor(0.6f);
    EXPECT_NEAR(zombie->Position().x, x + 2 * inwards, 0.05f);
  }
}

TEST_F(ClinicField, TheBearBurstsAgainOnlyOnceItIsWhole) {
  Heroes({0});
  auto* bear = Object("jellyBear", 0.5f);
  ASSERT_TRUE(RunUntil([&] { return !Hits().empty(); }, 3));
  RunFor(6);
  EXPECT_THAT(Hits(), SizeIs(1));
  ASSERT_TRUE(RunUntil([&] { return Hits().size() == 2; }, 4));

  // One that is broken off is tried again.
  ASSERT_TRUE(RunUntil([&] { return bear->skill->isSkillAnimationPlaying() && Hits().size() == 2; }, 12));
  bear->skill->CancelSkill(true);
  EXPECT_TRUE(RunUntil([&] { return Hits().size() == 3; }, 4));
}

TEST_F(ClinicField, TheBombLosesItsChargeWhileNobodyIsNear) {
  auto* hero = Heroes({0})[0];
  Object("jellyBomb", 0.5f);
  RunFor(3);
  Place(hero, 8);
  RunFor(2);
  Place(hero, 0);
  RunFor(2.5f);
  EXPECT_THAT(Hits(), IsEmpty());
  RunFor(1.5f);
  EXPECT_THAT(Hits(), SizeIs(1));
  RunFor(3.5f);
  EXPECT_THAT(Hits(), SizeIs(1));
}

TEST_F(ClinicField, EachMarshmallowHasAHeroOfItsOwnAndLetsGoInTheEnd) {
  auto heroes = Heroes({-4, 4}, true);
  Object("marshmallow", 0);
  Object("marshmallow", 0.5f);
  RunFor(3);
  EXPECT_THAT(HeroXs(), Each(FloatNear(0.25f, 0.5f)));

  // Too far away: it is drawn in again.
  Place(heroes[0], -8);
  RunFor(6);
  EXPECT_NEAR(heroes[0]->Position().x, 0.25f, 0.5f);

  Kill(heroes[0]);
  RunFor(2);
  EXPECT_THAT(Objects("object_s3_marshmallow"), SizeIs(1));
  RunFor(30);
  EXPECT_THAT(Objects("object_s3_marshmallow"), IsEmpty());

  // Whoever was let go can be caught again, also before the one that held it is gone; and then by nobody else.
  Place(heroes[1], 5);
  auto* first = Object("marshmallow", 0);
  RunFor(3);
  EXPECT_NEAR(heroes[1]->Position().x, 0, 0.5f);
  Object("marshmallow", 0);
  RunFor(2);
  first->control->PlayStatus(status::Dying);
  ASSERT_TRUE(RunUntil([&] { return !first->GetNode().IsActive(); }, 5));
  EXPECT_FALSE(fight_actor_inanimate_s3_marshmallow::IsFree(heroes[1]));
}
