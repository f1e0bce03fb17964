#pragma once

#include "Scenes/fight/actors/Characters.h"

// What the party keeps alive: the drill, the larder, a ship. Its health grows with the monsters' level, no crowd
// control takes hold of it, and its control is told "Awake" when the fight begins.
class DefendedObject : public fight_actor_animate_character_object {
 public:
  static void Describe(Class<DefendedObject>& c);

  void Initialize(const Value& value) override;
  void OnStunned() override {}
  void OnRaged() override {}
  void OnTaunted(fight_actor_animate* taunter) override {}
  // With it the fight is lost, whoever still stands: that must be seen.
  void OnActorDying(fight_actor* death_instigator) override;

 protected:
  virtual void OnFightBegin();

  std::unique_ptr<fight_stat> InitializeStat() override;
  const Template* LoadHealthbarPrefab() const override;

 private:
  void StepForward();
};
