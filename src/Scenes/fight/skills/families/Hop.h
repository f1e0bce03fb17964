#pragma once

#include "Scenes/fight/skills/kit/ScriptedSkill.h"

// One leap of a monster that attacks by landing. This is only the way there: the blow is the skill's next action.
class Hop : public ScriptedSkill {
 public:
  static void Describe(Class<Hop>& c);

 protected:
  Hop() = default;

  // Turns it to that side and sends it off, unless it is held by the feet, and warns of the ground that it will strike.
  Routine Leap(fight_actor_animate& jumper, float direction, float warnSeconds);
  virtual Node* WarnOf(Rect ground, float seconds) { return Warn(ground, seconds, Tie::Self).Get(); }

  SkillStatField warnArea;
  float moveDistance = 4, moveTime = 1.75f;
};
