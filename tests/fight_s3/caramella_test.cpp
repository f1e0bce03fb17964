#include <map>

#include "Data/data.h"
#include "Scenes/fight/actors/s3/Caramella.h"
#include "Scenes/fight/control/scripted/ScriptedBoss.h"
#include "Scenes/fight/core/Mover.h"
#include "Scenes/fight/skills/fight_actorcomp_skill.h"
#include "arena/SkillArena.h"

namespace {

using GravityBall = fight_actor_inanimate_s3_gravityBall;
constexpr const char *kTheBall = "object_s3_gravityBall", *kLandingMark = "warnminion";

}  // namespace

class Caramella : public SkillArena {
 protected:
  // In the air, already awake and falling.
  GravityBall& Ball(float x, float y, float direction) {
    auto* ball = Fight().actors->SpawnObject(data::character().Find(kTheBall)->prefab_character_fight(),
                                             fight_actor::InitializeData(), {x, y, 0});
    RunUntil([&] { return ball->control->Is(status::Idle_Fight); }, 3);
    ball->actor_variables.Set(GravityBall::KEY_FLOAT_MOVEDIR, direction);
    return dynamic_cast<GravityBall&>(*ball);
  }

  GravityBall& Core(float x) {
    GravityBall& core = Ball(x, 0.5f, 1);
    RunUntil([&] { return core.HasExploded() && core.control->Is(status::Idle_Fight); }, 3);
    return core;
  }

  static float PullOn(const fight_actor* hero) { return hero->physics->additionalVelX(); }
};

TEST_F(Caramella, KeepsHerScheduleAndNeverStopsTossingInTheEnd) {
  auto* boss = Monster("monster_s3_caramel", 5);
  std::map<std::string, std::vector<float>> times;
  for (const auto& cast : boss->GetNode().Get<ScriptedBoss>()->timeline.elements) {
    times[cast.actionName.substr(cast.actionName.size() - 3)].push_back(cast.time);
  }
  EXPECT_THAT(times["000"], SizeIs(27));
  EXPECT_THAT(std::vector(times["000"].begin(), times["000"].begin() + 8), ElementsAre(4, 13, 36, 45, 68, 77, 99, 102));
  EXPECT_EQ(times["000"].back(), 159);
  EXPECT_THAT(times["001"], ElementsAre(25, 57, 89));
  EXPECT_THAT(times["002"], SizeIs(19));
  EXPECT_EQ(times["002"].back(), 155);
}

TEST_F(Caramella, TossesHerBallsToTheLeftAndTheRightInTurn) {
  Heroes({0});
  auto* boss = Idle(Monster("monster_s3_caramel", 9));
  for (const float x : {-4, 4, -4}) {
    Perform(boss, "monster_s3_caramel_auto_000");
    const Node* ball = Objects(kTheBall).at(0);
    EXPECT_EQ(ball->WorldPosition().x, x);
    EXPECT_EQ(ball->Get<GravityBall>()->actor_variables.Get(GravityBall::KEY_FLOAT_MOVEDIR), x < 0 ? 1 : -1);
    Objects(kTheBall).at(0)->SetActive(false);
  }
}

TEST_F(Caramella, ABallThatHopsPastTheEdgeComesBackToItsMark) {
  Heroes({8});
  GravityBall& ball = Ball(8, 4, 1);
  const float beyond = 8 + ball.bounceDistance() - 10;
  ASSERT_GT(beyond, 0);
  ASSERT_TRUE(RunUntil([&] { return ball.physics->currentVelocityY() > 0; }, 3));
  const float height = ball.Position().y;
  EXPECT_NEAR(Objects(kLandingMark).at(0)->WorldPosition().x, 10 - beyond, 0.01f);

  Place(Fight().actors->GetMainHeroes()[0], -8);
  ASSERT_TRUE(RunUntil([&] { return ball.physics->currentVelocityY() < 0 && ball.Position().y <= height; }, 3));
  EXPECT_NEAR(ball.Position().x, 10 - beyond, 0.15f);
  EXPECT_EQ(ball.actor_variables.Get(GravityBall::KEY_FLOAT_MOVEDIR), -1);
}

TEST_F(Caramella, ACoreDrawsTheHeroesInAndBurstsAndThenIsGone) {
  const auto heroes = Heroes({-2.8f, 2, 9.5f});
  GravityBall& core = Core(-1);
  EXPECT_THAT(Hits(), UnorderedElementsAre(HitOn(0)));
  GravityBall& falling = Ball(5, 6, 1);

  const size_t before = Hits().size();
  fight_actor_inanimate_s3_gravityField::Get_Instance()->ActivateGravityBalls();
  EXPECT_FALSE(falling.control->Is(status::CastSkill));
  RunFor(0.75f);
  EXPECT_GT(PullOn(heroes[0]), 0);
  EXPECT_LT(PullOn(heroes[1]), 0);
  EXPECT_EQ(PullOn(heroes[2]), 0);
  falling.GetNode().SetActive(false);

  ASSERT_TRUE(RunUntil([&] { return !core.GetNode().IsActive(); }, 12));
  EXPECT_GT(Hits().size(), before + 2);
  RunFor(1);
  EXPECT_NEAR(PullOn(heroes[0]), 0, 0.01f);
  EXPECT_THAT(Objects("gravityBall"), IsEmpty());
}

TEST_F(Caramella, FudgeFallsInABeatAndWhatIsInTheAirAtTheEndHitsNobody) {
  Heroes({0});
  Cast(
      "monster_s3_caramel_auto_001_spawnAOE",
      R"("aoeFxPrefab": null, "durationField": 3.25, "aoeSpawnTermField": 1, "aoeSpawnAfterField": 0.5, "aoeWidthField": 2)");
  RunFor(6);
  const std::vector<int> frames = HitFrames();
  ASSERT_THAT(frames, SizeIs(3));
  EXPECT_EQ(frames[1] - frames[0], 64);
  EXPECT_EQ(frames[2] - frames[1], 64);
  EXPECT_THAT(Objects(), IsEmpty());
}

// The floor is won by waiting, or sooner by beating her, and lost with the custard.
TEST_F(Caramella, TheCustardDecidesItsFloor) {
  enum End { Waiting, Beating, Spoiling };
  for (const End end : {Waiting, Beating, Spoiling}) {
    SCOPED_TRACE(end);
    verdicts.clear();
    Start("s3_007_defence heroes=hero_000 against=1 stats=miningLv.hp:1000000");
    Idle(Fight().actors->GetMainHeroes()[0]);
    fight_actor_animate* custard = Fight().actors->GetHeroesOfLayer(HeroLayer::DefenceObject)[0];
    Use<fight_actor> caramella = Fight().actors->Get_firstBoss();
    RunFor(2);
    if (end == Spoiling) {
      Kill(custard);
      ASSERT_TRUE(RunToVerdict(1));
    } else {
      if (end == Beating) Kill(Fight().actors->Get_firstBoss());
      if (end == Waiting) Afflict(Fight().actors->Get_firstBoss(), StatusEffectType::Freeze, 1000);
      ASSERT_TRUE(RunUntil([&] { return custard->isInvincible(); }, end == Beating ? 1 : 130));
      ASSERT_TRUE(RunToVerdict(6));
      EXPECT_FALSE(fight_actor::IsAlive(caramella));
    }
    EXPECT_THAT(verdicts, ElementsAre(end != Spoiling));
  }
}
