#pragma once

#include "Scenes/fight/actors/Characters.h"

// The Bubbling Stockpot. It never loses health: what it takes is added up, and raises its level and the floor's.
class fight_actor_animate_character_monster_daily_000 : public fight_actor_animate_character_monster_boss {
 public:
  static void Describe(Class<fight_actor_animate_character_monster_daily_000>& c);

  void Initialize(const Value& value) override;
  void OnFightFinished(bool playerWin) override;
  HealthDecrementInfo DecrementHealth(float damageAmount, const HitOption& hit) override;
  void Suicide() override {}

  std::optional<bool> IsMaxDamageReached() const override { return accumulatedDamage >= maxLvHP; }

  float accumulatedDamage = 0, maxLvHP = 0;
  int maxLv = 0;

 protected:
  std::unique_ptr<fight_stat> InitializeStat() override;

 private:
  static int GetMaxLv();
};
