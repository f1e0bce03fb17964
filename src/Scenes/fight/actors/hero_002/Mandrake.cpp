/*
 * Builds a summoned character whose strength derives from its caller's. Initialize keeps the init
 * data, and InitializeStat then reads the caller's attack power, levels and rank from it, so the
 * data must arrive first and the caller must already have its stats.
 */
#include "Scenes/fight/actors/hero_002/Mandrake.h"

#include <stdexcept>

#include "Engine/Describe/Describe.h"
#include "Scenes/fight/core/GlobalStat.h"
#include "Scenes/fight/core/StatSets.h"

namespace {
const GlobalStat collectionAttackPowerBuff{"collection_weapon_01_000.hero_002.mandrakeAttackPowerBuffAmount"};
}

DESCRIBE(fight_actor_animate_character_object_hero002_mandrake, fight_actor_animate_character_object);

void fight_actor_animate_character_object_hero002_mandrake::Initialize(const Value& value) {
  initData = value.AsShared<const InitData>();
  fight_actor_animate_character_object::Initialize(value);
}

std::unique_ptr<fight_stat> fight_actor_animate_character_object_hero002_mandrake::InitializeStat() {
  if (!initData) throw std::logic_error("A mandrake was not told who called it");
  const fight_actor& caller = *initData->spawner;
  // A caller with 200 attack power, a damageFactor of 0.5, a coefficient of 1.2 and a collection
  // bonus of 0.1 gives 200 * 0.5 * 1.2 * 1.1 = 132.
  const float attackPower = caller.stat->AttackPower() * initData->damageFactor *
                            caller.GetStatCoeff(CoeffName::SkillEffectivenessBuff) *
                            (1 + collectionAttackPowerBuff.Get());
  // Move speed is the exception: it comes from the mandrake's own row, though at the caller's
  // rank.
  return std::make_unique<fight_stat_object>(
      *this, fight_stat_object::Levels(caller.damageLv(), caller.hpLv(), caller.rank()),
      fight_stat_object::Numbers{.AttackPower = attackPower,
                                 .Defense = 0,
                                 .Hardening = 0,
                                 .MoveSpeed = data_character()->Get_moveSpeed_rank(caller.rank())});
}
