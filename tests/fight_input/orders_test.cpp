#include "Scenes/fight/control/fight_actorcomp_control.h"
#include "Scenes/fight/core/Mover.h"
#include "Scenes/fight/core/Shapes.h"
#include "Scenes/fight/core/fight_manager_referee.h"
#include "Scenes/fight/core/healthbar/fight_healthbar.h"
#include "Scenes/fight/skills/kit/Asks.h"
#include "Scenes/fight/skills/warnings/Fight_WarnSpawnerHelper.h"
#include "Scenes/fight/skills/warnings/Signs.h"
#include "fight_input/Hands.h"

using testing::FloatNear;
using testing::Pointwise;

class PartyOrder : public Hands {
 protected:
  std::vector<float> Places() {
    std::vector<float> xs;
    for (const auto& order : Orders().heroesToMove) xs.push_back(order.place.x);
    return xs;
  }
  Vec2 BodyOf(const fight_actor* actor, float aside = 0) {
    const Vec2 middle = actor->colliderholder->moveCollision()->Center();
    return Field(middle.x + aside, middle.y);
  }
};

TEST_F(PartyOrder, AShortDragIsATapAndALongOneLinesThePartyUp) {
  Party("hero_000,hero_001,hero_002");
  Fight().stage->SetPlayAreaRect({-5, 0, 10, 7});
  const struct {
    float from, to;
    std::vector<float> places;
  } cases[] = {
      {1, 1, {1, 1, 1}},          {1, 1.4f, {1.4f, 1.4f, 1.4f}},
      {1, 1.6f, {1.6f, 1.3f, 1}}, {2, -2, {-2, 0, 2}},
      {8, 6, {5, 5, 5}},          {3, 8, {5, 4, 3}},
  };
  for (const auto& [from, to, places] : cases) {
    Drag(Field(from, 4), Field(to, 4));
    EXPECT_THAT(Places(), Pointwise(FloatNear(0.02f), places)) << from << " to " << to;
  }

  Kill(ActorOf("hero_001"));
  Kill(ActorOf("hero_002"));
  EXPECT_EQ(Places().size(), 1u);
  Drag(Field(0, 4), Field(4, 4));
  EXPECT_THAT(Places(), Pointwise(FloatNear(0.02f), {2.f}));
}

TEST_F(PartyOrder, TheMarkerStaysUntilTheLastHeroHasArrived) {
  Start("heroes=hero_000,hero_001");
  Tap(Field(-4));
  ASSERT_TRUE(RunUntil([&] { return Places().size() == 1; }, 10));
  EXPECT_TRUE(Shows("moveTargets/tapped"));
  ASSERT_TRUE(RunUntil([&] { return Places().empty(); }, 10));
  EXPECT_FALSE(Shows("moveTargets/tapped"));
  EXPECT_NEAR(ActorOf("hero_000")->Position().x, -4, 1);
}

TEST_F(PartyOrder, ATapTakesTheNearerMonsterAndTheNextTapLetsItGo) {
  Party("hero_000");
  auto* left = Idle(Monster("monster_000_small", 4));
  auto* right = Idle(Monster("monster_000_small", 4.3f));
  Tap(Field(-3));

  Tap(BodyOf(right, -0.05f));
  EXPECT_EQ(Orders().tappedTarget(), right);
  EXPECT_EQ(ActorOf("hero_000")->control->GetCurrentAttackTarget(), right);
  EXPECT_TRUE(Places().empty());
  EXPECT_TRUE(Shows("monsterTarget"));
  EXPECT_FALSE(Shows("moveTargets/tapped"));

  right->canTap = false;
  Tap(BodyOf(right, -0.05f));
  EXPECT_EQ(Orders().tappedTarget(), left);

  Tap(Field(-3));
  EXPECT_EQ(ActorOf("hero_000")->control->GetCurrentAttackTarget(), nullptr);
  EXPECT_FALSE(Shows("monsterTarget"));
}

TEST_F(PartyOrder, InACrowdTheTargetsSignStandsAboveTheHealthBarsOfTheParty) {
  Party("hero_000");
  auto* hero = ActorOf("hero_000");
  auto* jelly = Idle(Monster("monster_000_small", hero->Position().x + 0.3f));
  Tap(BodyOf(jelly));
  ASSERT_EQ(Orders().tappedTarget(), jelly);
  RunFor(0.5f);
  EXPECT_GT(Input().SignAbove(*jelly).y - 0.3f, hero->healthbar->healthbarTargetYRect().YMax());
}

TEST_F(PartyOrder, ATapCloseToSomebodyMeansThemAndOneBelowTheirFeetMeansThePlace) {
  Party("hero_000");
  auto* jelly = Idle(Monster("monster_000_small", 4));
  auto* sleeper = Monster("monster_000_boss", 4);
  sleeper->control->PlayStatus(status::Sleep);
  const struct {
    Vec2 from;  // the middle of its feet
    bool isMeant;
  } taps[] = {{{0, 0.5f}, true},   {{0.8f, 0.3f}, true},  {{-0.8f, 1.2f}, true}, {{0, 1.8f}, true},
              {{0, -0.4f}, false}, {{1.4f, 0.5f}, false}, {{0, 3.5f}, false}};
  for (const auto& [from, isMeant] : taps) {
    Tap(Field(4 + from.x, from.y));
    EXPECT_EQ(Orders().tappedTarget(), isMeant ? jelly : nullptr) << from.x << ", " << from.y;
  }
}

// The boss is 2.9 m wide, and red ground lies from -1 to 3.
TEST_F(PartyOrder, WhoeverFleesFromRedGroundTapsTheGroundBesideAFigure) {
  Party("hero_000");
  Place(ActorOf("hero_000"), 1);
  auto* boss = Monster("monster_000_boss", 5);
  auto* jelly = Idle(Monster("monster_000_small", -3));
  boss->control->PlayStatus(status::Awake);
  ASSERT_TRUE(RunUntil([&] { return !boss->control->Is(status::Sleep) && !boss->control->Is(status::Awake); }, 10));
  Place(Idle(boss), 5);
  const Rect body = boss->colliderholder->moveCollision()->Bounds();
  const struct {
    Vec2 at;
    const fight_actor* meant;  // while there is time to strike
    const fight_actor* inFlight;
  } taps[] = {
      {body.Center(), boss, boss},                     // its face
      {{body.Center().x, 0.3f}, boss, nullptr},        // before its feet
      {{body.XMax() + 0.3f, 0.5f}, nullptr, nullptr},  // beside it
      {{body.x - 0.1f, 0.5f}, nullptr, nullptr},
      {{-3, 0.4f}, jelly, jelly},  // who is small stays easy to hit
      {{-3.5f, 0.4f}, jelly, jelly},
      {{-3.8f, 0.4f}, jelly, nullptr},
      {{2.5f, 0.5f}, nullptr, nullptr},
  };
  for (const bool isRed : {false, true}) {
    if (isRed) Fight_WarnSpawnerHelper::ObtainWarnArea(boss, 1, 0, 4, 60, false, true);
    RunFrames(1);
    for (const auto& [at, meant, inFlight] : taps) {
      EXPECT_EQ(Orders().MonsterAt(at), isRed ? inFlight : meant)
          << at.x << ", " << at.y << (isRed ? " in flight" : "");
    }
  }
}

// Red ground lies from -1 to 3 for two seconds.
TEST_F(PartyOrder, ATapOnSomebodyBesideRedGroundLeadsThePartyOutAndAtThem) {
  Start("heroes=hero_000,hero_001");
  auto* jelly = Idle(Monster("monster_000_small", -4));
  auto *far = ActorOf("hero_001"), *near = ActorOf("hero_000");
  Place(near, 0);
  Place(far, 1);  // who shoots from there, if nobody leads him out
  Fight_WarnSpawnerHelper::ObtainWarnArea(jelly, 1, 0, 4, 2, false, true);
  Tap(BodyOf(jelly));
  EXPECT_TRUE(Shows("monsterTarget"));
  RunFor(1.6f);
  for (const auto* hero : {near, far}) {
    EXPECT_LT(hero->colliderholder->hurtCollision()->Bounds().XMax(), -1);
    EXPECT_EQ(hero->control->GetCurrentAttackTarget(), jelly);
  }
}

// Red ground lies from -1 to 3.
TEST_F(PartyOrder, WhoIsSentToTheEdgeOfRedGroundStandsBesideIt) {
  Party("hero_000");
  auto* hero = ActorOf("hero_000");
  Place(hero, 1);
  const float half = hero->colliderholder->hurtCollision()->Bounds().width / 2;
  Fight_WarnSpawnerHelper::ObtainWarnArea(Idle(Monster("monster_000_small", 7)), 1, 0, 4, 60, false, true);
  const struct {
    float tap, from, to;
  } cases[] = {
      {-1.1f, -2, -1 - half}, {3.1f, 3 + half, 4}, {-0.9f, -2, -1 - half}, {1, 0.9f, 1.1f}, {-3, -3.1f, -2.9f}};
  for (const auto& [tap, from, to] : cases) {
    Tap(Field(tap, -0.3f));
    ASSERT_EQ(Places().size(), 1u);
    EXPECT_GT(Places()[0], from) << tap;
    EXPECT_LT(Places()[0], to) << tap;
  }
}

// A stage-wide boss stands behind them all.
TEST_F(PartyOrder, BeforeWhoeverFillsTheStageATapMeansTheGround) {
  Party("hero_000");
  auto* guest = Monster("monster_s4_boss006", 0);
  guest->control->PlayStatus(status::Awake);
  RunFrames(1);
  EXPECT_EQ(Orders().MonsterAt({3, 0.6f}), nullptr);
  EXPECT_EQ(Orders().MonsterAt({3, 2}), guest);
}

// Red ground lies from -2 to 2 for two seconds.
TEST_F(PartyOrder, WhoIsSafeCrossesRedGroundOnlyAfterTheBlow) {
  Start("heroes=hero_000,hero_001");
  auto* monster = Idle(Monster("monster_000_small", 7));
  auto *safe = ActorOf("hero_000"), *struck = ActorOf("hero_001");
  Place(safe, 5.5f);
  Place(struck, 1);
  Fight_WarnSpawnerHelper::ObtainWarnArea(monster, 0, 0, 4, 2, false, true);
  Tap(Field(-5, -0.3f));
  EXPECT_FALSE(RunUntil([&] { return safe->control->Is(status::GotoOpponent); }, 1.6f)) << "it runs back";
  EXPECT_GT(safe->Position().x, 2);
  EXPECT_LT(safe->Position().x, 4) << "it doesn't come up to it";
  EXPECT_LT(struck->Position().x, -2);
  EXPECT_EQ(Places().size(), 2u);
  ASSERT_TRUE(RunUntil([&] { return Places().empty(); }, 8));
  EXPECT_LT(safe->Position().x, -4);
}

TEST_F(PartyOrder, WhoStandsBesideRedGroundWaitsForTheBlowUnlessSetUponSomebody) {
  struct Case {
    bool isSetUpon = false, isOnOther = false;
    float pull = 0;
  };
  for (const auto& [isSetUpon, isOnOther, pull] : {Case{}, {.isSetUpon = true}, {.isOnOther = true}, {.pull = 1.5f}}) {
    Start("heroes=hero_000");
    auto* hero = ActorOf("hero_000");
    auto* monster = Idle(Monster("monster_000_small", 5));
    Place(hero, -2);
    Fight_WarnSpawnerHelper::ObtainWarnArea(monster, 4, 0, 8, 2, false, true);
    if (isOnOther) Fight_WarnSpawnerHelper::ObtainWarnArea(monster, -2, 0, 2, 2, false, true);
    if (isSetUpon) Tap(BodyOf(monster));
    hero->physics->SetAdditionalVelocityX(pull);
    RunFor(2.2f);  // some blows come a moment after their sign
    EXPECT_EQ(hero->colliderholder->hurtCollision()->Bounds().XMax() > 0, isSetUpon);
    RunFor(1.5f);
    EXPECT_GT(hero->Position().x, 0.5f);
  }
}

TEST_F(PartyOrder, WhoIsSentApartStaysThereUntilTheArrowsAreGone) {
  Start("heroes=hero_000,hero_001");
  Asks arrows(*Idle(Monster("monster_000_small", 6)));
  arrows.Spread();
  Drag(Field(-6), Field(-2));
  const auto places = [this] {
    return std::vector{ActorOf("hero_000")->Position().x, ActorOf("hero_001")->Position().x};
  };
  RunFor(5);
  EXPECT_THAT(places(), Pointwise(FloatNear(0.3f), {-2.f, -6.f}));
  arrows.Drop();
  RunFor(3);
  EXPECT_GT(places()[0], 0);
}

TEST_F(PartyOrder, ATapOnASignMeansWhomItBelongsTo) {
  Party("hero_000");
  auto* loaf = Idle(Monster("monster_000_small", 4));
  Asks fuse(*loaf);
  fuse.Break(loaf);
  const Vec2 sign = Signs::Get().Above(*loaf, Question::Break)->Middle();
  ASSERT_GT(sign.y, 3);
  Tap(Field(sign.x, sign.y));
  EXPECT_EQ(Orders().tappedTarget(), loaf);
}

TEST_F(PartyOrder, ADragThatLosesTheFocusSendsNobody) {
  Party("hero_000,hero_001");
  Press(Field(-3));
  MoveTo(Field(3));
  ASSERT_TRUE(Shows("movePreview"));
  LoseFocus();
  EXPECT_TRUE(Places().empty());
  EXPECT_FALSE(Shows("movePreview"));
}

TEST_F(PartyOrder, ADecidedFightTakesNoOrdersAndShowsNoMarkers) {
  Party("hero_000");
  Tap(BodyOf(Idle(Monster("monster_000_small", 4))));
  ASSERT_TRUE(Shows("monsterTarget"));
  Fight().referee->NotifyFightFailed();
  Tap(Field(-3));
  EXPECT_TRUE(Places().empty());
  EXPECT_FALSE(Shows("monsterTarget"));
}
