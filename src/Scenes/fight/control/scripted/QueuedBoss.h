#pragma once

#include "Scenes/fight/control/scripted/ScriptedBoss.h"

// A scripted boss that breaks nothing off: what falls due waits in line, and goes out as soon as it can be cast, taking
// its turn among all skills that share the global cooldown. Whatever cannot go yet holds back those behind it, and the
// schedule is over only when nobody waits any more.
//   void Fight(float step) override {
//     if (UpdateTimelineQueue()) LoopTimeline();
//     PlayTimelineQueue() || SufferStun() || FinishTurn() || AttackAnew() || Idle();
//     timelineTime += step;
//   }
class QueuedBoss : public ScriptedBoss {
 public:
  static void Describe(Class<QueuedBoss>& c);

  void Initialize(fight_actor* actor) override;
  // The status changes only once the cast has succeeded.
  bool PlayCastSkill(fight_skill* skill) override;

 protected:
  // Another schedule, from its start. Whoever waits goes on waiting.
  void PlayTimeline(Timeline next);
  // What is over its end is taken along into the next round.
  void LoopTimeline();

  // Once in each frame: lines up what has fallen due. True when the schedule has come to its end and nobody waits.
  bool UpdateTimelineQueue();
  // Whether somebody has gone out. Nobody does under a stun.
  bool PlayTimelineQueue();
  // Sends them all away, and ends the pause that the global cooldown imposes.
  void ClearTimelineQueue();
  // With a default attack that is chosen anew in each frame.
  bool AttackAnew();

 private:
  std::vector<fight_skill*> timelineQueue;  // the actor's own, for this use
};
