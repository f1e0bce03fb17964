#pragma once

#include "Scenes/fight/skills/kit/ScriptedSkill.h"

// Calls in large minions. Each comes by a skill of its own, so nobody comes while the caster cannot cast.
class MinionCaller : public ScriptedSkill {
 protected:
  void CallMinion(std::string_view skillName, const Template* minion, MinionSpawnInfo where);
};

// Calls in one of them after a while.
class MinionCall : public MinionCaller {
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
