#pragma once

#include "Scenes/fight/actors/Characters.h"

// The golem of salt that the Three Sauces call. Nothing hurts it until their own poison has melted its crust.
class fight_actor_animate_character_monster_s2_bossStoneGolem : public fight_actor_animate_character_monster {
 public:
  static constexpr float PROTECTION_AMOUNT = 3, PROTECTION_DECREASE_PER_TICK = 1;

  static void Describe(Class<fight_actor_animate_character_monster_s2_bossStoneGolem>& c);

  void Initialize(const Value& value) override;
  // Also while it rises.
  bool IsInvalid() const override;
  HitResult OnHit(fight_skill_subaction* subaction_from, fight_actor* damageCauser, const HitOption& hitInfo) override;

  float currentProtectionPercentage() const { return currentProtectionAmount / PROTECTION_AMOUNT; }
  void DecreaseProtection();
  void SetDissolveAmount(float amount) { dissolveAmount = amount; }
  void OnAwakeStompPlayed() { awakeStompPlayed = true; }

  float awakeStompDelay = 2;
  bool awakeStompPlayed = false;
  float currentProtectionAmount = PROTECTION_AMOUNT;

 private:
  void Update_Playing() override;

  float dissolveAmount = 0, lazyDissolveAmount = 0;
};
