#pragma once

#include <optional>
#include <vector>

#include "Scenes/fight/control/StatusControl.h"
#include "Scenes/fight/control/scripted/Timeline.h"

// A boss that casts by a schedule. This settles whether it may act at all (pause, start, verdict, death, waking) and
// offers the steps of a turn; their order, and when its clock runs, are the boss's own:
//   void Fight(float step) override {
//     if (!PerformDueActions()) SufferStun() || FinishTurn() || Attack() || Idle();
//     if (!IsStunned()) timelineTime += step;
//   }
// Its status CastSkill takes a skill, not a type.
class ScriptedBoss : public StatusControl {
 public:
  using Elements = std::vector<const TimelineActionElement*>;

  static void Describe(Class<ScriptedBoss>& c);

  void Initialize(fight_actor* actor) override;
  void OnUpdate(float deltaTime) override;

  // These also see to the health bar.
  bool PlaySleep() override;
  bool PlayAwake() override;
  bool PlayDying() override;
  using StatusControl::PlayCastSkill;
  // Forced, so it breaks off the one before; but no timeline skill is cast under a stun. An instant skill leaves the
  // status as it is.
  virtual bool PlayCastSkill(fight_skill* skill);

  InitialState initialState = InitialState::Awake;
  Timeline timeline;
  float timelineTime = 0;
  bool isAwoken = false;
  Ref<fight_actor_animate> actor_animate;

 protected:
  // For each use. Unless overridden, the one of the template.
  virtual Timeline SetupTimeline() const { return timeline; }
  // Each frame in which it is awake and alive, and the fight plays.
  virtual void Fight(float step) = 0;
  // Each playing frame from its wave on, until `isAwoken` is set.
  virtual void WakeUp();
  // Each frame from its death on, whatever the verdict.
  virtual void Die();
  // Casts the skill that it names. A boss with Manual actions overrides this.
  virtual void PerformTimelineAction(const TimelineActionElement& element);

  // What is due at `timelineTime`, which it takes round at the timeline's end. Good until the next call.
  const Elements& GetCurrentTimelineActions();
  // Whether there were any.
  bool PerformDueActions();
  // Everything from that time on is played again.
  void RewindTo(float time);

  // The steps of a turn. Each answers whether it has taken the frame.
  bool SufferStun();
  // Waking and casting are not broken off.
  bool FinishTurn();
  // With its default attack.
  bool Attack();
  // Walks to the opponent, or stands where it has arrived or is fixed. False when there is none.
  bool Approach();
  bool Idle();
  bool IsStunned() const;

  std::optional<TimelinePlayer> timelinePlayer;

 private:
  bool TryPlayCastSkill(const StatusArgument& actionParams) override;
  bool AwaitsItsWave() const;
  void CollectDue();

  Elements timelineElementsToPlay;
  bool hasWarnedOfVerdict = false;
};
