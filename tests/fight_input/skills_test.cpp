/*
 * Moves simulated fingers over the skill buttons and the field, then reads from the fight which
 * orders came of it. A test sets up a party, presses, moves and lifts, and asks Ordered whether
 * the caster's flag was raised. The input mode, the aiming marker and the time scale show the
 * states in between, from the tap that begins an aim to the release that ends it. Several tests
 * also look at heroesToMove, so that a touch meant for a skill does not move a hero as well.
 */
#include <functional>

#include "Engine/Ui/Text.h"
#include "Scenes/fight/core/fight_manager_referee.h"
#include "Scenes/fight/core/healthbar/fight_healthbar.h"
#include "Scenes/fight/skills/aiming/fight_skills_dragobj_base.h"
#include "Scenes/fight/skills/fight_skill.h"
#include "fight_input/Hands.h"

// hero_000's skill is cast by a tap, hero_001's is aimed with a box, and hero_004's with a pointer.
class SkillPress : public Hands {
 protected:
  // Reads the flag and clears it in one go, so that a round of a loop does not see the order of
  // the round before.
  bool Ordered(std::string_view hero) { return std::exchange(Button(hero).caster->CastActiveSkill, false); }
  bool MarkerShows(std::string_view hero) { return Button(hero).dragObj->GetNode().IsActive(); }
};

TEST_F(SkillPress, OnlyAPressThatBeginsAndEndsReadyCasts) {
  Party("hero_000");
  for (const bool heldAtPress : {false, true}) {
    for (const bool heldAtRelease : {false, true}) {
      heldAtPress ? Button("hero_000").LockButtonManually() : Button("hero_000").UnLockButtonManually();
      Press(On("hero_000"));
      heldAtRelease ? Button("hero_000").LockButtonManually() : Button("hero_000").UnLockButtonManually();
      Lift();
      EXPECT_EQ(Ordered("hero_000"), !heldAtPress && !heldAtRelease) << heldAtPress << heldAtRelease;
    }
  }
  EXPECT_TRUE(Orders().heroesToMove.empty());
}

TEST_F(SkillPress, AButtonFollowsItsCasterAndTheFight) {
  Start("heroes=hero_000,hero_001");
  RunFrames(2);
  Tap(On("hero_000"));
  ASSERT_TRUE(RunUntil([&] { return Button("hero_000").state() == State::Cooltime; }, 10));
  RunFor(1.5f);
  const float left = Button("hero_000").caster->GetCooltimeLeft(Button("hero_000").skill->skillName());
  // The window reaches from left - 1.02 to left + 0.02, which fits whole seconds rounded down:
  // with 7.3 s left, 7 passes while 6 and 8 fail.
  EXPECT_NEAR(std::stof(Button("hero_000").GetNode().Find("seconds")->Get<engine::Text>()->GetText()), left - 0.5f,
              0.52f);
  EXPECT_TRUE(RunUntil([&] { return Button("hero_000").state() == State::Active; }, 60));

  // Locked before the pause to show which state wins: the lock over the pause, and further down
  // the caster's death over the lock.
  Button("hero_001").LockButtonManually();
  Fight().OnClick_Pause();
  RunFrames(1);
  EXPECT_EQ(Button("hero_000").state(), State::Disabled);
  EXPECT_EQ(Button("hero_001").state(), State::LockedManually);
  Fight().OnClick_Resume();
  Kill(ActorOf("hero_001"));
  RunFor(5);
  EXPECT_EQ(Button("hero_000").state(), State::Active);
  EXPECT_EQ(Button("hero_001").state(), State::Disabled);
  EXPECT_FALSE(Input().ui_activeskills->LockSkillButtonOf("spirit_earth"));
}

TEST_F(SkillPress, ALongPressExplainsAndCastsNothing) {
  Party("hero_000");
  for (const bool isLifted : {true, false}) {
    Press(On("hero_000"));
    RunFor(0.4f);
    EXPECT_EQ(Input().CurrentMode, Mode::Normal);
    RunFor(0.6f);
    EXPECT_TRUE(Shows("skillBar/description"));
    EXPECT_LT(Fight().fight_timeScale(), 0.5f);

    // Both ways out must close the description and restore the speed, and the second round starts
    // from what the first one left.
    isLifted ? Lift() : LoseFocus();
    RunFor(2);
    EXPECT_FALSE(Shows("skillBar/description"));
    EXPECT_FALSE(Ordered("hero_000"));
    EXPECT_NEAR(Fight().fight_timeScale(), 1, 0.01f);
  }
}

TEST_F(SkillPress, AnAimCastsOnlyWhereTheFingerIsLiftedOverTheField) {
  const struct {
    const char* end;
    std::function<void()> happens;
    bool casts;
  } cases[] = {
      {"lifted", [&] { Lift(); }, true},
      {"lifted over the bar",
       [&] {
         MoveTo({finger.x, 20}), Lift();
       },
       false},
      {"the focus is lost", [&] { LoseFocus(); }, false},
      {"the caster dies", [&] { Kill(ActorOf("hero_001")), Lift(); }, false},
      {"the fight ends", [&] { Fight().referee->NotifyFightFailed(), Lift(); }, false},
  };
  for (const auto& [end, happens, casts] : cases) {
    for (const bool drags : {false, true}) {
      SCOPED_TRACE(Concat(end, drags ? ", after a drag" : ""));
      Party("hero_000,hero_001");
      Tap(On("hero_001"));
      ASSERT_EQ(Input().CurrentMode, Mode::Skill);
      // A press at -2 that is dragged to 3 and a press made at 3 must aim alike, so both rounds
      // expect x 3.
      Press(Field(drags ? -2 : 3));
      MoveTo(Field(3));
      ASSERT_TRUE(MarkerShows("hero_001"));

      happens();
      EXPECT_EQ(Ordered("hero_001"), casts);
      if (casts) EXPECT_NEAR(Button("hero_001").caster->ActiveSkillTargetPos.x, 3, 0.02f);
      EXPECT_EQ(Input().CurrentMode, Mode::Normal);
      EXPECT_FALSE(MarkerShows("hero_001"));
      EXPECT_TRUE(Orders().heroesToMove.empty()) << "one release gives one order";
    }
  }
}

TEST_F(SkillPress, AnAimOutlastsAPause) {
  Party("hero_001");
  Tap(On("hero_001"));
  RunFor(0.5f);
  // The order of the names matters: the first tap pauses and the second resumes. Both land on
  // buttons while the aim is open and must not be taken for its target.
  for (const char* button : {"pauseButton", "pause/resume"}) {
    Tap(engine::RectTransform::Of(*Fight().GetNode().Find(button)).ScreenRect()->Center());
    RunFor(0.5f);
  }
  EXPECT_FALSE(Ordered("hero_001"));
  EXPECT_LT(Fight().fight_timeScale(), 0.5f);
  Tap(Field(3));
  EXPECT_TRUE(Ordered("hero_001"));
}

TEST_F(SkillPress, AFingerThatDrewTheLineDoesNotAimTheSkillOfAnother) {
  for (const bool drags : {true, false}) {
    SCOPED_TRACE(drags);
    Party("hero_000,hero_001");
    Press(Field(-6));
    if (drags) MoveTo(Field(-2));
    const Vec2 button = On("hero_001");
    // Pointer 1 is a second finger, while the first stays down on the field. A frame runs after
    // its press and another after its release, so that the two are seen apart.
    engine::Input::PressPointer(button, 1);
    RunFrames(1);
    engine::Input::ReleasePointer(button, 1);
    RunFrames(1);
    ASSERT_EQ(Input().CurrentMode, Mode::Skill);
    Lift();
    EXPECT_EQ(Input().CurrentMode, Mode::Skill);
    EXPECT_FALSE(Ordered("hero_001"));
    Tap(Field(3));
    EXPECT_TRUE(Ordered("hero_001"));
    EXPECT_TRUE(Orders().heroesToMove.empty());
    EXPECT_EQ(Input().CurrentMode, Mode::Normal);
  }
}

TEST_F(SkillPress, NothingIsExplainedWhileACreamIsChosen) {
  Party("hero_000");
  Press(On("hero_000"));
  Input().SwitchToChooseCreamSkill();
  RunFor(2);
  EXPECT_EQ(Input().CurrentMode, Mode::ChooseCreamSkill);
  Lift();
  EXPECT_EQ(Input().CurrentMode, Mode::ChooseCreamSkill);
}
