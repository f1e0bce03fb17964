// What a sign promises: whom it asks, how long it stays, and where the blow falls.
#include "Scenes/fight/skills/warnings/Signs.h"
#include "Scenes/fight/actors/WarningActors.h"
#include "Scenes/fight/control/fight_actorcomp_control.h"
#include "Scenes/fight/core/Shapes.h"
#include "Scenes/fight/skills/kit/Asks.h"
#include "Scenes/fight/ui/DefeatAdvice.h"
#include "arena/SkillArena.h"

class SignsOfBlows : public SkillArena {
 protected:
  static std::vector<Rect> RedGround() {
    std::vector<Rect> all;
    for (const Node* node : Objects("skill_warnarea")) {
      const auto& red = *node->Get<fight_actor_inanimate_warnarea>();
      const float width = red.warnArea().width;
      if (!red.isOver) all.push_back({node->WorldPosition().x - width / 2, 0, width, 10});
    }
    return all;
  }
};

TEST_F(SignsOfBlows, NobodyIsAskedForWhatTheyCannotDo) {
  Start();
  auto* boss = Idle(Monster("monster_000_small", 5));
  fight_actor_animate *falls = Idle(Hero("hero_000", -3)), *stands = Idle(Hero("hero_001", 0));
  Asks star(*boss), shields(*boss), none(*boss);
  star.Stun(boss);
  EXPECT_TRUE(Signs::Get().Above(*boss, Question::Stun));
  star.Drop();
  RunFor(2);
  boss->MakeImmune(fight_actor_animate::Immunity::Permanent, {StatusEffectType::Stun});
  none.Stun(boss);
  EXPECT_FALSE(Signs::Get().Above(*boss, Question::Stun));

  shields.Brace();
  Kill(falls);
  RunFor(2);
  EXPECT_FALSE(Signs::Get().Above(*falls, Question::Brace));
  EXPECT_TRUE(Signs::Get().Above(*stands, Question::Brace));
}

TEST_F(SignsOfBlows, ALeapStrikesItsRedGroundAlsoAtAWallAndAfterAShove) {
  for (const std::string_view name : {"weapon_puddingA", "maze_jumpcrab", "s3_boss006doughBig"}) {
    // In the middle of the leap, and just before it lands.
    for (const auto& [shove, at] : {std::pair(0.0f, 1.0f), {-3.0f, 1.0f}, {3.0f, 1.65f}}) {
      SCOPED_TRACE(Concat(name, ", shoved by ", shove));
      Start();
      const auto heroes = Heroes({0, 1, 2, 3, 4, 5, 6, 7, 8, 9});
      auto* jumper = Idle(Monster(Concat("monster_", name), 7));
      jumper->skill->CastSkill(jumper->skill->default_skills.front(), nullptr, true);
      RunFor(at);
      if (shove != 0) KnockBack(jumper, shove, 0.4f);
      std::vector<Rect> red;
      ASSERT_TRUE(RunUntil(
          [&] {
            if (Hits().empty()) red = RedGround();
            return !Hits().empty();
          },
          5));
      ASSERT_EQ(red.size(), 1u);
      for (int i = 0; i < std::ssize(heroes); ++i) {
        const Rect body = heroes[i]->colliderholder->hurtCollision()->Bounds();
        const float inside = std::min(body.XMax(), red[0].XMax()) - std::max(body.x, red[0].x);
        if (std::abs(inside) < 0.15f) continue;
        EXPECT_EQ(std::ranges::count(Hits(), i, &Hit::hero) > 0, inside > 0) << "at " << body.Center().x;
      }
    }
  }
}

TEST_F(SignsOfBlows, ALeapThatRootsCatchInTheAirStrikesNobody) {
  Heroes({0, 1, 2, 3, 4, 5, 6, 7, 8, 9});
  auto* jumper = Idle(Monster("monster_s3_doughBig", 7));
  jumper->skill->CastSkill(jumper->skill->default_skills.front(), nullptr, true);
  RunFor(1);
  Afflict(jumper, StatusEffectType::Entangle, 1);
  RunFor(0.1f);
  EXPECT_THAT(RedGround(), IsEmpty());
  RunFor(2);
  EXPECT_THAT(Hits(), IsEmpty());
}

TEST_F(SignsOfBlows, RedGroundLastsUntilTheBlowOfASlowedOrFrozenCaster) {
  for (const bool isFrozen : {false, true}) {
    SCOPED_TRACE(isFrozen);
    Start();
    Heroes({-4});
    auto* pot = Idle(Monster("monster_weapon_teapotA", 6));
    pot->control->PlayStatus(status::Idle_Fight);
    if (!isFrozen) pot->AddStatCoeff(CoeffName::AttackSpeedDebuff, -0.4f);
    pot->skill->CastSkill(pot->skill->GetSkill("monster_weapon_teapotA_default_000"), nullptr, true);
    ASSERT_TRUE(RunUntil([&] { return !RedGround().empty(); }, 3));
    if (isFrozen) Afflict(pot, StatusEffectType::Freeze, 3);
    float bare = 0;
    ASSERT_TRUE(RunUntil(
        [&] {
          bare = RedGround().empty() ? bare + step : 0;
          return !Hits().empty();
        },
        8));
    EXPECT_LT(bare, 0.2f);
  }
}

TEST_F(SignsOfBlows, ADefeatNamesTheBestAnswerToWhatFelledSomebody) {
  Start("heroes=hero_000");
  EXPECT_EQ(MissedSign(*Fight().fightData), std::nullopt);
  EXPECT_THAT(DefeatAdvice(*Fight().fightData), testing::HasSubstr("Time ran out"));
  fight_actor_animate* cook = Idle(Fight().actors->GetMainHeroes()[0]);
  cook->hpHandler->hp_now = 1;
  Monster("monster_003_bossStonePillar", 5);
  ASSERT_TRUE(RunUntil([&] { return cook->isDead; }, 15));
  EXPECT_EQ(MissedSign(*Fight().fightData), Question::Break);

  Start("heroes=hero_000");
  Fight().OnClick_Exit();
  EXPECT_THAT(DefeatAdvice(*Fight().fightData), testing::Not(testing::HasSubstr("Time ran out")));
}

TEST_F(SignsOfBlows, RedGroundIsNoAnswerToItsCastersOtherBlows) {
  Heroes({0});
  Cast("fight_skill_warnarea_spawner", R"("widthField": 4, "destroy_after": 1, "destroyOnActorInvalid": true)",
       {.base = "warn_area"});
  EXPECT_EQ(Signs::Get().AskedBy("fight_skill_warnarea_spawner"), Question::Leave);
  EXPECT_EQ(Signs::Get().AskedBy("monster_000_small_default_000"), std::nullopt);
}
