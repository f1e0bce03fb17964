#pragma once

#include "Scenes/fight/skills/kit/ScriptedSkill.h"

// Calls in one large minion after a while. It comes by a skill of its own, so nobody comes while the caster cannot
// cast.
class MinionCall : public ScriptedSkill {
 public:
  static void Describe(Class<MinionCall>& c);

 protected:
  // Asked when the time has come.
  virtual Vec3 MinionPlace() = 0;

  const Template* minionPref = nullptr;
  float minionSpawnDelay = 0;

 private:
  Routine Play() final;
};
