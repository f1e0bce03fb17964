#pragma once

#include <functional>
#include <vector>

#include "Scenes/fight/skills/kit/fight_actorcomp_control_skill.h"

// A skill control that is one routine, and reads as the attack happens. Play runs inside Initialize up to its first
// wait, and from then on inside OnUpdate: the same place in the frame as a hand-written update. When it returns, the
// object ends. The state of a use is its locals; members are the template's fields.
class ScriptedSkill : public fight_actorcomp_control_skill {
 public:
  static void Describe(Class<ScriptedSkill>& c);

  void Initialize(fight_actor* actor) final;
  void OnUpdate(float deltaTime) final;
  // Ends, too: nothing would step it any more.
  void OnFightFinished(bool playerWin) override;

 protected:
  virtual Routine Play() = 0;

  // But for a pause. Otherwise it is stepped only while the fight plays.
  void StepAlways() { always = true; }
  // Asked before each step.
  void EndWhen(std::function<bool()> test) { endWhen = std::move(test); }
  // For what its caster itself does: while that one is frozen, it stands still, and so does its red ground. What comes
  // before a blow of the same cast does so unasked.
  // `meanwhile` puts out what must not stay, such as a beam or a pull, in each frame of that.
  void FreezeWithCaster(std::function<void()> meanwhile = [] {}) { whileFrozen = std::move(meanwhile); }
  // What it has thrown is in the air.
  void NoLongerFreeze() { whileFrozen = {}; }
  // Warns until a later action of this cast strikes, or the cast is cancelled. A blow may take time itself.
  Routine Announce(Rect area, float secondsUntil, float blowSeconds = 0);
  // A second clock: runs to its first wait now, and is stepped before Play.
  void Beside(Routine routine) { beside.push_back(StartRoutineByHand(std::move(routine))); }

 private:
  void StandStill();

  RoutineHandle play;
  std::vector<RoutineHandle> beside;
  std::function<bool()> endWhen;
  std::function<void()> whileFrozen;
  bool always = false;
};
