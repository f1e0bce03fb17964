#include "Data/Skills/StatusEffectRuntime.h"

#include "fight_input/Hands.h"

namespace {

// The plays show the lessons as they are meant to go. These are the other ways out.
class Lessons : public Hands {
 protected:
  void Begin(std::string_view floorStyle, std::string_view heroes) {
    Start(Concat(floorStyle, " lesson heroes=", heroes));
  }
  bool Reach(std::string_view path) {
    return RunUntil([&] { return Shows(path); }, 90);
  }
  void Touch(std::string_view path) {
    Tap(engine::RectTransform::Of(*Fight().GetNode().Find(path)).ScreenRect()->Center());
  }
  void KillMonsters() {
    for (auto* monster : Fight().actors->GetAllMonstersAlive()) Kill(monster);
  }
  void Stun(std::string_view hero) {
    const auto stun =
        StatusEffectDataFactory::CreateRuntime(StatusEffectType::Stun, StatusEffectAccumulateType::Overwrite, 5);
    ActorOf(hero)->AddStatusEffect(ActorOf(hero), ActorOf(hero), stun.effType, stun, false);
  }

  void ExpectFreedom() {
    EXPECT_EQ(Fight().time->lerpTimescaleTo, 1);
    EXPECT_FALSE(Fight().isInputBlocked());
    EXPECT_FALSE(Fight().escapeBlocked);
    EXPECT_EQ(Input().CurrentMode, Mode::Normal);
    for (const auto& button : Input().ui_activeskills->skillButtons) EXPECT_NE(button->state(), State::LockedManually);
    for (const auto& step : Fight().Fight_UI_Tutorial_Parent->Children())
      EXPECT_FALSE(step->IsActive()) << step->Name();
  }
};

struct Mishap {
  const char* name;
  const char* shown;  // when it happens; none: as soon as the troublemaker is there
  enum { GardenerDies, GardenerIsStunned, MonstersDie, FightIsLost } what;
};

class FlowerBedMishaps : public Lessons, public testing::WithParamInterface<Mishap> {};

TEST_P(FlowerBedMishaps, GiveTheFightBack) {
  const Mishap mishap = GetParam();
  Begin("001_000", "hero_000,hero_001,hero_002");
  ASSERT_TRUE(RunUntil([&] { return Fight().actors->GetAllMonstersAliveCount() > 0; }));
  RunFrames(2);
  if (mishap.shown) {
    if (std::string_view(mishap.shown).ends_with("placeFinger")) {
      ASSERT_TRUE(Reach("002_001/buttonFinger"));
      Touch("002_001/button");
    }
    ASSERT_TRUE(Reach(mishap.shown));
  }
  switch (mishap.what) {
    case Mishap::GardenerDies: Kill(ActorOf("hero_002")); break;
    case Mishap::GardenerIsStunned: Stun("hero_002"), Touch("002_001/button"); break;
    case Mishap::MonstersDie: KillMonsters(); break;
    case Mishap::FightIsLost: Fight().OnRefereeJudgedPlayerLose(); break;
  }
  RunFor(5);
  ExpectFreedom();
}

INSTANTIATE_TEST_SUITE_P(, FlowerBedMishaps,
                         testing::Values(Mishap{"DeadBefore", nullptr, Mishap::GardenerDies},
                                         Mishap{"DeadInTheSpotlight", "002_000/balloon", Mishap::GardenerDies},
                                         Mishap{"DeadWhileAiming", "002_001/placeFinger", Mishap::GardenerDies},
                                         Mishap{"Stunned", "002_001/buttonFinger", Mishap::GardenerIsStunned},
                                         Mishap{"NobodyLeftBefore", nullptr, Mishap::MonstersDie},
                                         Mishap{"NobodyLeftInTheSpotlight", "002_000/balloon", Mishap::MonstersDie},
                                         Mishap{"Lost", "002_001/placeFinger", Mishap::FightIsLost}),
                         [](const auto& test) { return test.param.name; });

TEST_F(Lessons, TheLightKeepsToWhoeverStillTakesAStep) {
  Begin("001_000", "hero_000,hero_001,hero_002");
  ASSERT_TRUE(Reach("002_000/balloon"));
  Node* light = Fight().GetNode().Find("002_000/mask/hole");
  const float bomber = Fight().actors->GetAllMonsters().front()->Position().x;
  EXPECT_NEAR(engine::RectTransform::Of(*light).ScreenRect()->Center().x, Field(bomber).x, 5);
}

TEST_F(Lessons, AHeroAloneGetsThroughTheFirstFloor) {
  Start("000_000 lesson heroes=hero_000 level=30");
  ASSERT_TRUE(Reach("000_000/finger"));
  Touch("000_000/decoy");
  ASSERT_TRUE(Reach("000_001/finger"));
  Press(Field(-7)), MoveTo(Field(-6.5f)), MoveTo(Field(-6.1f)), Lift();
  EXPECT_TRUE(Shows("000_001")) << "that was too short for a drag";
  Press(Field(-7)), MoveTo(Field(-6.5f)), MoveTo(Field(-5)), Lift();
  RunFrames(1);
  EXPECT_FALSE(Shows("000_001"));
  ASSERT_TRUE(Reach("000_004/finger"));
  Touch("000_004/decoy");

  // The hero whose skill is taught has not come along.
  ASSERT_TRUE(RunUntil([&] { return !Fight().escapeBlocked; }));
  EXPECT_TRUE(Fight().IsPlaying());
  ExpectFreedom();
  ASSERT_TRUE(RunToVerdict());
  EXPECT_EQ(verdicts, std::vector{true});
}

TEST_F(Lessons, ABossThatFallsBeforeItsStompEndsTheFloorWithRegrets) {
  Begin("000_002", "hero_000,hero_001");
  ASSERT_TRUE(RunUntil([&] { return Fight().actors->GetMonstersAliveCount(MonsterLayer::Stage) > 0; }));
  RunFor(1);
  KillMonsters();
  RunFor(7);
  EXPECT_TRUE(Shows("ui/narrator"));
  EXPECT_TRUE(Fight().IsPlaying());
  ASSERT_TRUE(RunToVerdict(3));
  EXPECT_EQ(verdicts, std::vector{true});
}

TEST_F(Lessons, TheDecoyStaysOnItsButtonWhenTheWindowChangesShape) {
  Start("000_002 lesson heroes=hero_000,hero_001 strength=1.5");
  ASSERT_TRUE(Reach("001_000/finger"));
  engine::Window::SetSize({1680, 720});
  RunFrames(3);
  Tap(On("hero_000"));
  RunFrames(2);
  ExpectFreedom();
}

TEST_F(Lessons, WithoutTheLidTheStompIsNotHeldUp) {
  Start("000_002 lesson heroes=hero_001 strength=1.5");
  ASSERT_TRUE(RunUntil([&] { return Button("hero_001").state() != State::LockedManually; }));
  EXPECT_TRUE(Fight().IsPlaying());
  ExpectFreedom();
}

TEST_F(Lessons, DollopIsExplainedInTwoPagesAndThenChosenInSlowMotion) {
  Begin("epilogue_main_004 creams", "hero_000,hero_001");
  ASSERT_TRUE(Reach("epilogue_usecream_000/finger"));
  Touch("epilogue_usecream_000/decoy");
  ASSERT_TRUE(Reach("epilogue_usecream_001/first"));
  RunFor(1);
  Touch("epilogue_usecream_001/next");
  RunFor(1);
  EXPECT_TRUE(Shows("epilogue_usecream_001/second")) << "one touch turns one page";
  Touch("epilogue_usecream_001/next");
  RunFrames(2);
  EXPECT_FALSE(Shows("epilogue_usecream_001"));
  EXPECT_EQ(Input().CurrentMode, Mode::ChooseCreamSkill);
  EXPECT_EQ(Fight().time->lerpTimescaleTo, 0.1f);
  Input().SwitchToNormal();
  ExpectFreedom();
}

TEST_F(Lessons, WithoutDollopNobodyWaitsForHim) {
  Begin("epilogue_main_004", "hero_000,hero_001");
  ASSERT_TRUE(RunUntil([&] { return Fight().IsPlaying(); }));
  RunFor(1);
  ExpectFreedom();
}

}  // namespace
