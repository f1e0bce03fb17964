#include "Scenes/fight/actors/TiringBoss.h"

#include "Engine/Describe/Describe.h"
#include "Scenes/fight/core/fight_manager.h"

DESCRIBE(TiringBoss, fight_actor_animate_character_monster_boss);

void TiringBoss::Initialize(const Value& value) {
  isExhausted = false;
  fight_actor_animate_character_monster_boss::Initialize(value);
}

HPHandler::HealthDecrementInfo TiringBoss::DecrementHealthAndCheckDead(fight_actor* damage_instigator, float amount,
                                                                       const HitOption& hit) {
  const HealthDecrementInfo info = DecrementHealth(amount, hit);
  if (hpNow() > 0 || isDead) return info;  // a shot may still reach the fallen

  if (MayDieOf(damage_instigator)) {
    fight_manager::ins->MarkActorDying(this, damage_instigator);
    return info;
  }
  isExhausted = true;
  // Set, not added: after a huge blow the difference to 1 rounds away.
  hpHandler->hp_now = 1;
  OnExhausted();
  return info;
}
