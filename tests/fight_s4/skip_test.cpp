/*
 * Puts a captain, his crew and his bottles through their skills and checks timing, places and
 * damage. The schedule test lets him act alone; the skill tests switch his control off and call a
 * skill by hand, so that his schedule does not interfere. Dodgers and bottles are also placed
 * without him and made to perform.
 */
#include <set>

#include "Scenes/fight/actors/s4/Skip.h"
#include "Scenes/fight/control/fight_actorcomp_control.h"
#include "Scenes/fight/core/healthbar/fight_healthbar.h"
#include "Scenes/fight/skills/fight_actorcomp_skill.h"
#include "Scenes/fight/skills/fight_skill.h"
#include "arena/SkillArena.h"

using testing::Contains;

class CaptainSkip : public SkillArena {
 protected:
  using Dodger = fight_actor_animate_character_monster_s4_boss004Minion;

  // He does nothing by himself.
  fight_actor_animate* StillSkip() {
    auto* skip = Monster("monster_s4_boss004", 6);
    skip->control->SetEnabled(false);
    return skip;
  }
  Dodger* DishDodger(float x) { return dynamic_cast<Dodger*>(Idle(Monster("monster_s4_boss004Minion", x))); }
  static std::vector<float> XsOf(std::string_view name) {
    std::vector<float> xs;
    for (const Node* object : Objects(name)) xs.push_back(object->WorldPosition().x);
    return xs;
  }
};

TEST_F(CaptainSkip, WakesUpAndThenGoesRoundHisScheduleInOrder) {
  Heroes({-3});
  auto* skip = Monster("monster_s4_boss004", 6);
  std::string round;
  std::vector<float> times;
  skip->skill->A_OnSkillBegin.Add([&](fight_skill* skill) {
    // Default pecks are left out. The last digit tells the auto skills apart, so the round opens
    // with auto_002 and then auto_000.
    if (!skill->skillName().starts_with("monster_s4_boss004_auto")) return;
    round += skill->skillName().back();
    times.push_back(frame * kStep);
  });
  RunFor(1.9f);
  EXPECT_TRUE(skip->control->Is(status::Awake));
  RunFor(36);
  EXPECT_EQ(round, "20201202");
  EXPECT_THAT(times, Pointwise(FloatNear(1), {4.0f, 6.0f, 12.5f, 15.0f, 21.0f, 28.0f, 31.0f, 36.0f}));
}

TEST_F(CaptainSkip, GoesDownWithHisBoatAndNeverComesBackToHisPoolMeanwhile) {
  auto* skip = Monster("monster_s4_boss004", 6);
  RunFor(3);
  Kill(skip);
  // Still dying at 2.8 seconds and dead at 3.2, so going down takes about 3. His node has to stay
  // active even then.
  RunFor(2.8f);
  EXPECT_TRUE(skip->control->Is(status::Dying));
  RunFor(0.4f);
  EXPECT_TRUE(skip->control->Is(status::Dead));
  EXPECT_TRUE(skip->GetNode().IsActive());
}

TEST_F(CaptainSkip, PecksTwiceForHalfTheDamageEach) {
  Heroes({-3, 4});
  auto* skip = StillSkip();
  Perform(skip, "monster_s4_boss004_default_000");
  RunFor(3);
  ASSERT_THAT(Hits(), ElementsAre(HitOn(1), HitOn(1)));
  // Hero 1 at 4 is nearer to him than hero 0, and takes both pecks at half of one full blow.
  const float whole = skip->CalculateRawDamage(1, true);
  for (const Hit& hit : Hits()) EXPECT_FLOAT_EQ(hit.raw, whole / 2);
}

TEST_F(CaptainSkip, SendsThreeFishbonesAfterTheOneWhomHeHasMarked) {
  auto* marked = Heroes({-3})[0];
  Perform(StillSkip(), "monster_s4_boss004_auto_000");
  RunFor(1.5f);
  // A missile takes the x that the hero has at its moment: -6, -1, then 3. He stays at 3, so just
  // the third one hits, and the others come down where nobody is.
  for (const float x : {-6.0f, -1.0f, 3.0f}) {
    Place(marked, x);
    RunFor(0.2f);
    EXPECT_THAT(XsOf("auto_000_missile"), Contains(x));
  }
  EXPECT_THAT(Hits(), IsEmpty());
  RunFor(2);
  EXPECT_THAT(Hits(), SizeIs(1));
  RunFor(3);
  EXPECT_THAT(Objects("auto_000"), IsEmpty());
}

TEST_F(CaptainSkip, ShakesARowOfBottlesThatGoUpWhereTheyLie) {
  Heroes({0, 1.6f, 4});
  auto* skip = StillSkip();
  Perform(skip, "monster_s4_boss004_auto_001");
  RunFor(0.7f);
  EXPECT_THAT(XsOf("monster_s4_boss004Bomb"), Pointwise(FloatNear(0.01f), {-4.875f, -1.625f, 1.625f, 4.875f}));
  RunFor(5);
  EXPECT_THAT(Hits(), IsEmpty());
  for (const Node* bottle : Objects("monster_s4_boss004Bomb")) {
    const float x = bottle->WorldPosition().x;
    EXPECT_EQ(bottle->FindChild("sign")->IsActiveSelf(), x > -4) << "The one at " << x << " strikes nobody";
  }
  RunFor(4);
  // Hero 0 stands 1.625 from two bottles and is hit by both. Hero 1 is hit by the one at 1.625 and
  // hero 2 by the one at 4.875. The leftmost has nobody near, hence no sign on it.
  EXPECT_THAT(Hits(), UnorderedElementsAre(HitOn(0), HitOn(0), HitOn(1), HitOn(2)));
  EXPECT_THAT(Objects("monster_s4_boss004Bomb"), IsEmpty());
}

TEST_F(CaptainSkip, CallsHisCrewToEachPlaceInTurn) {
  Heroes({0});
  auto* skip = StillSkip();
  std::vector<float> places;
  for (int call = 0; call < 7; ++call) {
    Perform(skip, "monster_s4_boss004_auto_002");
    RunFor(0.75f);
    const std::vector<float> xs = XsOf("monster_s4_boss004Minion");
    ASSERT_THAT(xs, SizeIs(1));
    places.push_back(xs[0]);
    // Put away so that one minion is found per call. Six calls give six places, and the seventh
    // starts over.
    for (Node* minion : Objects("monster_s4_boss004Minion")) minion->SetActive(false);
  }
  EXPECT_EQ(places[6], places[0]);
  EXPECT_EQ(std::set(places.begin(), places.end()).size(), 6u);
}

TEST_F(CaptainSkip, OnlyHisOwnBlowsBringADishDodgerDown) {
  Heroes({-8});
  auto* dodger = DishDodger(2);
  RunFrames(2);
  // However strong it is.
  Cast("shared_AOE", R"("widthField": 30, "durationField": 0.5, "effect_term": 0.1, "target_teammates": true)",
       {.base = "area"});
  RunFor(1);
  EXPECT_EQ(Lost(dodger), 0);
  EXPECT_EQ(dodger->hitCountCurrent, 0);

  auto* bottle = Idle(Monster("monster_s4_boss004Bomb", 2.5f));
  Perform(bottle, "monster_s4_boss004Bomb_auto_000");
  RunFrames(3);
  // A dodger lasts three strikes, whatever their damage. The bottle deals two, leaving (3 - 2) / 3
  // of the bar; its second go brings the count to 3 and not 4, as the dodger is dead by then.
  EXPECT_EQ(dodger->hitCountCurrent, 2);
  EXPECT_FLOAT_EQ(dodger->healthbar->health_percentage(), 1 / 3.0f);
  EXPECT_EQ(Lost(bottle), 0);
  Perform(bottle, "monster_s4_boss004Bomb_auto_000");
  RunFrames(3);
  EXPECT_TRUE(dodger->isDead);
  EXPECT_EQ(dodger->hitCountCurrent, 3);
}

TEST_F(CaptainSkip, APlateComesDownWhereItsTargetStoodWhenItWasThrown) {
  auto* target = Heroes({-3})[0];
  auto* dodger = DishDodger(4);
  Perform(dodger, "monster_s4_boss004Minion_default_000");
  RunFor(1);
  // The target stands at -6 when the plate leaves and moves to 0 while it flies. The newcomer at
  // -6, hero 1, is the one hit, so the aim is taken at the throw and not when the skill begins.
  Place(target, -6);
  RunFor(0.7f);
  ASSERT_THAT(Objects("default_000_projectile"), SizeIs(1));
  Place(target, 0);
  Heroes({-6});
  RunFor(1);
  EXPECT_THAT(Hits(), ElementsAre(HitOn(1)));
  EXPECT_THAT(Objects("default_000_projectile"), IsEmpty());
}

TEST_F(CaptainSkip, AStackThatIsAboutToFallGoesWithItsDodger) {
  Heroes({3});
  for (const bool dies : {false, true}) {
    SCOPED_TRACE(dies);
    const size_t before = Hits().size();
    auto* dodger = DishDodger(4);
    Perform(dodger, "monster_s4_boss004Minion_default_001");
    RunFor(0.3f);
    // Killed before the stack has fallen; the other round shows that it would have hit.
    if (dies) Kill(dodger);
    RunFor(1);
    EXPECT_EQ(Hits().size() - before, dies ? 0u : 1u);
    dodger->GetNode().SetActive(false);
  }
}
