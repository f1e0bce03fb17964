/*
 * Tests bosses whose casts follow a timeline, using two small bosses defined here. ScheduledBoss
 * performs each action as it falls due and fights in between; PatientBoss puts its casts in a
 * queue and closes a round only when the queue allows it. Both register themselves so that arena
 * prefabs can carry them, and both keep a record that the tests read: the actions performed or the
 * rounds completed.
 */
#include "Engine/Describe/Describe.h"
#include "Scenes/fight/control/scripted/QueuedBoss.h"
#include "fight_control/ControlArena.h"

class ScheduledBoss : public ScriptedBoss {
 public:
  FIELDS(ScriptedBoss);
  using ScriptedBoss::RewindTo;

  std::vector<std::string> performed;

 private:
  void Fight(float step) override {
    // The chain stops at the first behaviour that returns true, so the order is the priority: stun
    // before an unfinished turn, then attack, approach and idling.
    if (!PerformDueActions()) SufferStun() || FinishTurn() || Attack() || Approach() || Idle();
    // The timeline stands still during a stun, so no action falls due unseen.
    if (!IsStunned()) timelineTime += step;
  }
  void PerformTimelineAction(const TimelineActionElement& element) override {
    performed.push_back(element.actionName);
    ScriptedBoss::PerformTimelineAction(element);
  }
};
REGISTER_CLASS(ScheduledBoss);

class PatientBoss : public QueuedBoss {
 public:
  FIELDS(QueuedBoss);

  int rounds = 0;

 private:
  void Fight(float step) override {
    if (UpdateTimelineQueue()) {
      LoopTimeline();
      ++rounds;
    }
    // Queued casts come before everything else, and here the timeline goes on even during a stun.
    PlayTimelineQueue() || SufferStun() || FinishTurn() || Idle();
    timelineTime += step;
  }
};
REGISTER_CLASS(PatientBoss);

namespace scripted_test {

using testing::ElementsAre;
constexpr const char* kStomp = "monster_000_boss_auto_001";

class ScriptedBosses : public ControlArena {
 protected:
  ScheduledBoss& Boss(float x) { return *Spawn("arena/scripted_boss", x)->GetNode().Get<ScheduledBoss>(); }
};

TEST_F(ScriptedBosses, EachActionComesOncePerLoopHoweverLongTheFrames) {
  for (const float frameTime : {kStep, 0.3f}) {
    Start();
    step = frameTime;
    ScheduledBoss& boss = Boss(0);
    // Seven actions are two full loops of three and the start of a third, so a repeated or skipped
    // action would show.
    ASSERT_TRUE(RunUntil([&] { return boss.performed.size() >= 7; }));
    EXPECT_THAT(boss.performed, ElementsAre("first", kStomp, "last", "first", kStomp, "last", "first"));
  }
}

TEST_F(ScriptedBosses, FightsBetweenItsCastsAndRepeatsOneAfterARewind) {
  Heroes({0});
  ScheduledBoss& boss = Boss(5);
  ASSERT_TRUE(RunUntil([&] { return boss.performed.size() == 2; }));
  EXPECT_EQ(boss.actor->skill->currentTimelineSkill()->skillName(), kStomp);
  EXPECT_GT(boss.actor->skill->GetSkillCount("monster_000_boss_default_000"), 0);
  // This moment lies after the first action and just before the stomp, so the stomp alone is
  // repeated.
  boss.RewindTo(4.99f);
  RunFrames(3);
  EXPECT_THAT(boss.performed, ElementsAre("first", kStomp, kStomp));
}

TEST_F(ScriptedBosses, StandsWhereItsBodyCanGetNoNearer) {
  Heroes({-9.5f});
  ScheduledBoss& boss = Boss(-1);
  // With this offset the boss at -1 already touches the edge at -10, so it cannot come closer to
  // the hero and must not try to walk.
  boss.actor->physics->snapOffsetX = 9;
  EXPECT_FALSE(RunUntil([&] { return boss.Is(status::GotoOpponent); }, 4));
}

TEST_F(ScriptedBosses, FinishesDyingAlsoWhenTheHeroesLoseAndStartsOverInItsNextUse) {
  ScheduledBoss& boss = Boss(0);
  RunFor(3);
  Kill(boss.actor_animate);
  ASSERT_TRUE(RunUntilStatus(boss.actor, status::Dead));
  boss.GetNode().SetActive(false);

  // The checks below mean something only if the pool hands out the same boss again.
  ASSERT_EQ(&Boss(0), &boss);
  RunFrames(1);
  EXPECT_EQ(StatusOf(boss.actor), "Awake");
  EXPECT_EQ(boss.timelineTime, 0);
  Kill(boss.actor_animate);
  // The defeat comes while the boss is dying and must not stop it from reaching Dead.
  Fight().OnRefereeJudgedPlayerLose();
  EXPECT_TRUE(RunUntilStatus(boss.actor, status::Dead));
}

TEST_F(ScriptedBosses, ACastOfTheWrongKindIsReported) {
  EXPECT_FALSE(Boss(0).PlayStatus(status::CastSkill, SkillType::Default));
  EXPECT_TRUE(log.Has("takes a fight_skill"));
}

// Both skills still cool down when they fall due.
TEST_F(ScriptedBosses, APatientOneHoldsItsCastsInLineAndItsRoundOpenUntilAllAreOut) {
  Heroes({0});
  auto& boss = *Spawn("arena/patient_boss", 5)->GetNode().Get<PatientBoss>();
  std::vector<std::string> begun;
  engine::Subscriptions listening;
  listening.Add(boss.actor->skill->A_OnSkillBegin, &boss, [&](fight_skill* skill) {
    begun.push_back(skill->skillName());
    // The current cast is already in the list here. The first two casts therefore belong to round
    // 0, and the third must come after exactly one completed round.
    EXPECT_EQ(boss.rounds, begun.size() > 2 ? 1 : 0);
  });
  ASSERT_TRUE(RunUntil([&] { return begun.size() == 3; }));
  EXPECT_THAT(begun, ElementsAre(kStomp, "monster_000_boss_auto_000", kStomp));
  // A skill that cannot be found is reported and does not block the casts queued behind it.
  EXPECT_TRUE(log.Has("Skill not found!: nobody knows it"));
}

}  // namespace scripted_test
