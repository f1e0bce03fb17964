#include "Scenes/fight/actors/TiringBoss.h"

#include "Engine/Describe/Describe.h"
#include "Scenes/fight/core/fight_manager.h"

DESCRIBE(TiringBoss, fight_actor_animate_character_monster_boss);

void TiringBoss::Initialize(const Value& value) {
  isExhausted = false;
  fight_actor_animate_character_monster_boss::Initialize(value);
}

HPHandler::HealthDecrementInfo TiringBoss::DecrementHealthAndCheckDead(fight_actor* damage_instigator, float amount,
                                                                       bool isDefaultAttack, bool ignore_shield,
                                                                       bool ignore_defence, bool ignore_lifesave) {
  const HealthDecrementInfo info = DecrementHealth(amount, isDefaultAttack, ignore_shield, ignore_defence);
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
