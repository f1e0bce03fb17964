#pragma once

#include "Scenes/fight/skills/kit/fight_actorcomp_control_skill.h"

// An attack in which the caster itself is the missile. A member turns it, calls Dash, and runs Ram.
class BodyCharge : public fight_actorcomp_control_skill {
 public:
  static void Describe(Class<BodyCharge>& c);

 protected:
  BodyCharge() = default;

  bool isEntangled() const;
  // Ahead, as the caster's own move. One that is held by the feet stays.
  void Dash(float distance, float seconds);
  // For so long, or until the caster is gone, each main hero that its body touches is hit once.
  Routine Ram(float seconds);
  virtual void OnRammed(fight_actor_animate* hero) { Hit(hero, {.byCaster = true}); }
};
