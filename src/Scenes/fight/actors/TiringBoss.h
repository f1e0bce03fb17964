#pragma once

#include "Scenes/fight/actors/Characters.h"

// A boss that a last blow does not kill unless its kind says so: it is left exhausted at 1 health, and its control
// (control/states/TiringControl.h) takes it through rest and recovery, calling the hooks on the way.
class TiringBoss : public fight_actor_animate_character_monster_boss {
 public:
  static void Describe(Class<TiringBoss>& c);

  void Initialize(const Value& value) override;
  HealthDecrementInfo DecrementHealthAndCheckDead(fight_actor* damage_instigator, float amount,
                                                  const HitOption& hit) override;

  virtual float exhaustTime() const = 0;
  virtual float recoverTime() const = 0;

  virtual void OnExhaustBegin() {}
  virtual void OnExhaustFinish() {}
  virtual void OnPullBegin() {}
  virtual void OnPullFinish() {}
  virtual void OnRecoverBegin() {}
  // An override calls this.
  virtual void OnRecoverFinish() { isExhausted = false; }

  bool isExhausted = false;

 protected:
  // Asked when its health has run out.
  virtual bool MayDieOf(const fight_actor* damage_instigator) const = 0;
  // At the blow that it survives.
  virtual void OnExhausted() {}

  float RankStat(std::string_view name) const { return data_character()->Get_RankInfo_Stat(rank(), name); }
};
