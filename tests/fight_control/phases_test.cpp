/*
 * Drives a PhaseController by hand, with processors that write a letter to a log each time they
 * are played. Update moves the phase through its statuses and puts elements that fall due in line;
 * PlayActiveElements then gives each one waiting an attempt. The log shows who was played and in
 * what order. Only the finale test lets the arena itself run, because there a real skill has to
 * play out.
 */
#include "Scenes/fight/control/fight_actorcomp_control.h"
#include "Scenes/fight/control/scripted/PhaseController.h"
#include "Scenes/fight/skills/fight_actorcomp_skill.h"
#include "Scenes/fight/skills/fight_skill.h"
#include "arena/SkillArena.h"

using Phase = PhaseController::Phase;
using PhaseStatus = Phase::Status;

class BossPhases : public SkillArena {
 protected:
  // Notes its name whenever it is played, and is done at that attempt.
  class Noted : public PhaseController::Processor {
   public:
    Noted(std::string& log, char name, int attempts) : log(log), name(name), attempts(attempts) {}

   private:
    // Resetting here lets the same processor start over when its element falls due again.
    void OnEnter() override { left = attempts; }
    State OnUpdate() override {
      log += name;
      // With three attempts the results are Playing, Playing and Success.
      return --left > 0 ? State::Playing : State::Success;
    }

    std::string& log;
    const char name;
    const int attempts;
    int left = 0;
  };

  std::unique_ptr<PhaseController::Processor> Note(char name, int attempts = 1) {
    return std::make_unique<Noted>(log, name, attempts);
  }
  void Enter(std::unique_ptr<Phase> phase) {
    phases.RegisterPhase(1, std::move(phase));
    phases.EnterPhase(1);
  }
  PhaseStatus After(float step) {
    phases.Update(step);
    return phases.currentPhase().status;
  }

  // The order of these members matters: phases is built from boss, and its processors refer to
  // log, so log has to be destroyed after them.
  std::string log;
  fight_actor* boss = Idle(Monster("monster_epilogue_paella", 5));
  PhaseController phases{boss};
};

TEST_F(BossPhases, APhaseTakesItsTimeToBeginAndToEnd) {
  bool mayEnd = false;
  const auto note = [this](char what) { return [this, what] { log += what; }; };
  Phase::Options options{.enterTime = 1, .exitTime = 1, .onPhaseEnter = note('<'), .onPhaseExit = note('>')};
  options.phaseExitCondition = [&] { return mayEnd; };
  Enter(Phase::Builder(phases, std::move(options)).Add(0, "a", Note('a')).SetLength(2).Commit());
  // A status changes on the update after its time has run out. The first second uses up enterTime
  // and still reports Enter; the next update reports Playing, with nothing due yet.
  EXPECT_EQ(After(1), PhaseStatus::Enter);
  EXPECT_EQ(After(1), PhaseStatus::Playing);
  EXPECT_FALSE(phases.HasPhaseAction());
  EXPECT_EQ(After(1), PhaseStatus::Playing);
  EXPECT_EQ(phases.PlayActiveElements(), 1);
  // The timeline is far past its length of 2, but the exit condition still holds the phase open.
  EXPECT_EQ(After(5), PhaseStatus::Playing);
  mayEnd = true;
  EXPECT_EQ(After(0), PhaseStatus::Exit);
  EXPECT_EQ(After(1), PhaseStatus::Exit);
  EXPECT_EQ(After(0), PhaseStatus::Done);
  EXPECT_TRUE(phases.IsPhaseDone());
  EXPECT_EQ(log, "<a>");
}

TEST_F(BossPhases, WhoeverIsNotDoneStaysInLineAndHoldsThePhase) {
  Enter(Phase::Builder(phases)
            .Add(1, "b", Note('b', 3))
            .Add(0, "a", Note('a'))
            .Add(9, "late", Note('-'))
            .SetLength(1)
            .Commit());
  // Done speaks of the timeline alone; IsPhaseDone also needs an empty line. The first call plays
  // b and a in the order they were added, although a has the earlier time, and the next two play b
  // alone, which gives "babb". The element at 9 lies beyond the length of 1 and is not played.
  EXPECT_EQ(After(1), PhaseStatus::Done);  // nobody had waited before
  EXPECT_FALSE(phases.IsPhaseDone());
  EXPECT_EQ(phases.PlayActiveElements(), 2);
  EXPECT_EQ(phases.PlayActiveElements(), 1);
  EXPECT_EQ(phases.PlayActiveElements(), 1);
  EXPECT_EQ(phases.PlayActiveElements(), 0);
  EXPECT_TRUE(phases.IsPhaseDone());
  EXPECT_EQ(log, "babb");

  log.clear();
  phases.EnterPhase(1);
  After(0.5f);
  phases.EnterPhase(1);  // forgets who waits
  EXPECT_FALSE(phases.HasPhaseAction());
  After(0.5f);
  phases.PlayActiveElements();
  EXPECT_EQ(log, "a");
}

TEST_F(BossPhases, ARewindMakesWhatWasPlayedDueAgain) {
  Enter(Phase::Builder(phases).Add(0, "a", Note('a')).Add(1, "b", Note('b')).SetLength(3).Commit());
  After(1);
  phases.PlayActiveElements();
  // Only 1 second has passed, so going back by 2 stops at 0.
  EXPECT_TRUE(phases.Rewind(2));
  EXPECT_EQ(phases.currentPhase().phaseTimelineTime, 0);
  After(0.5f);
  EXPECT_TRUE(phases.HasPhaseAction());
  After(3);
  phases.PlayActiveElements();
  After(3);
  // The timeline has run past its length of 3, and a finished phase refuses to rewind.
  EXPECT_FALSE(phases.Rewind(1));
}

TEST_F(BossPhases, AFinaleLastsAsLongAsItsSkill) {
  Heroes({-3});
  auto* dancer = dynamic_cast<fight_actor_animate*>(boss);
  // With its own control off, the boss casts nothing but the finale.
  dancer->control->SetEnabled(false);
  const auto finale = [&](std::string_view skill) {
    return std::make_unique<PhaseFinaleSkillProcessor>(dancer, skill);
  };
  constexpr std::string_view kSkill = "monster_epilogue_paella_auto_000";
  Enter(Phase::Builder(phases).Add(0, kSkill, finale(kSkill)).SetLength(0).Commit());
  After(0);
  phases.PlayActiveElements();
  EXPECT_EQ(dancer->skill->currentTimelineSkill()->skillName(), kSkill);
  // The skill is still playing after 2 seconds and over after 2.5. The processor notices this only
  // when PlayActiveElements asks it again.
  RunFor(2);
  phases.PlayActiveElements();
  EXPECT_FALSE(phases.IsPhaseDone());
  RunFor(0.5f);
  phases.PlayActiveElements();
  EXPECT_TRUE(phases.IsPhaseDone());
}
