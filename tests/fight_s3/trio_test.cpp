#include <algorithm>

#include "Scenes/fight/control/fight_actorcomp_control.h"
#include "Scenes/fight/skills/fight_actorcomp_skill.h"
#include "Scenes/fight/skills/fight_skill.h"
#include "arena/SkillArena.h"

class Trio : public SkillArena {
 protected:
  fight_actor_animate* Boss(std::string_view name, float x) {
    auto* boss = Idle(Monster(Concat("monster_s3_boss000", name), x));
    boss->control->PlayStatus(status::Idle_Fight);
    return boss;
  }

  static void Begin(fight_actor* boss, std::string_view skill) {
    boss->skill->CastSkill(boss->skill->GetSkill(skill), nullptr, true);
  }
};

TEST_F(Trio, TheArcherBacksAwayFromThePartyAndHerArrowFindsTheMark) {
  auto* hero = Heroes({0})[0];
  for (const bool stepsAway : {false, true}) {
    SCOPED_TRACE(stepsAway);
    Place(hero, -3);
    auto* archer = Boss("archer", 2);
    const size_t before = Hits().size();
    Begin(archer, "monster_s3_boss000archer_auto_000");
    RunFor(1.2f);
    EXPECT_GT(archer->Position().x, 7);
    EXPECT_EQ(archer->direction_x(), -1);
    if (stepsAway) Place(hero, 1);
    RunFor(2);
    EXPECT_EQ(Hits().size() - before, stepsAway ? 0u : 1u);
    archer->GetNode().SetActive(false);
  }
}

TEST_F(Trio, CandyFallsWhereTheMageIsUntilSheIsStunned) {
  Heroes({0, 8});
  auto* mage = Boss("mage", 0);
  Perform(mage, "monster_s3_boss000mage_auto_000");
  Afflict(mage, StatusEffectType::Stun, 0.6f);  // over before the first drop
  RunFor(2.9f);
  EXPECT_THAT(Hits(), IsEmpty());
  RunFor(1);
  EXPECT_THAT(Hits(), ElementsAre(HitOn(0)));
  Place(mage, 8);
  RunFor(1);
  EXPECT_THAT(Hits(), ElementsAre(HitOn(0), HitOn(1)));
  Afflict(mage, StatusEffectType::Stun, 0.1f);
  RunFor(4);
  EXPECT_THAT(Hits(), SizeIs(2));
}

TEST_F(Trio, TheTotemStandsByTheArcherAndSpursOnWhoeverIsNear) {
  Heroes({-9});
  auto *warrior = Boss("warrior", -2), *archer = Boss("archer", 7);
  const float calm = archer->stat->AttackPower();
  const auto totem = []() -> fight_actor* {
    for (Node* object : Objects("warriorTotem")) {
      if (auto* found = object->Get<fight_actor_animate_character_object>()) return found;
    }
    return nullptr;
  };
  Perform(warrior, "monster_s3_boss000warrior_auto_000");
  RunFor(1);
  ASSERT_TRUE(totem());
  EXPECT_FLOAT_EQ(totem()->Position().x, 7);
  EXPECT_GT(archer->stat->AttackPower(), calm);
  EXPECT_FALSE(warrior->Has(StatusEffectType::S3_Boss000Warrior_TotemBuff));
  RunFor(15);
  EXPECT_FALSE(totem());
  EXPECT_FLOAT_EQ(archer->stat->AttackPower(), calm);
}

TEST_F(Trio, TheDoctorSendsHelpFromBothSidesAndAngersWhoIsLeft) {
  Heroes({0});
  auto *warrior = Boss("warrior", 3), *mage = Boss("mage", 4), *archer = Boss("archer", 5);
  const float calm = archer->stat->AttackPower();
  Cast("object_s3_boss000doctor_stagecontrol", R"(
      "minionPref": "prefabs/scenes/fight/character/monster/000/monster_000_small",
      "spawnDelayTimeField": 5, "spawnDefaultTimeField": 4, "spawnDecrementTimePerBossField": 2,
      "damageBuffFactorField": 0.5, "attackSpeedBuffFactorField": 0)");
  std::vector<float> moments;
  std::string sides;
  const auto runTo = [&](float moment) {
    while (static_cast<float>(frame) * kStep < moment) {
      RunFrames(1);
      const Actors minions = Fight().actors->GetMonstersOfLayer(MonsterLayer::Minion_Small);
      if (minions.size() == moments.size()) continue;
      moments.push_back(static_cast<float>(frame) * kStep);
      sides += minions.back()->Position().x > 0 ? 'r' : 'l';
    }
  };
  runTo(14);
  Kill(warrior);
  EXPECT_FLOAT_EQ(archer->stat->AttackPower(), calm * 1.5f);
  runTo(18);
  Kill(mage);
  EXPECT_FLOAT_EQ(archer->stat->AttackPower(), calm * 2);
  runTo(24);
  Kill(archer);
  runTo(30);
  EXPECT_THAT(moments, Pointwise(FloatNear(0.3f), {9, 13, 17, 21, 23, 25, 29}));
  EXPECT_EQ(sides, "rlrlrlr");
}
