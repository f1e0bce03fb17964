/*
 * Sets up a decoy that lives for a set time: the initialize data brings that time, each playing
 * update counts towards it, and then the control is told to die.
 */
#include "Scenes/fight/actors/Taunter.h"

#include <stdexcept>

#include "Engine/Describe/Describe.h"
#include "Presentation/FightContext.h"
#include "Scenes/fight/control/fight_actorcomp_control.h"
#include "Scenes/fight/core/StatSets.h"

DESCRIBE(fight_actor_animate_hero_006_taunter, fight_actor_animate);

void fight_actor_animate_hero_006_taunter::Initialize(const Value& value) {
  fight_actor_animate::Initialize(value);
  duration_count = 0;
}

void fight_actor_animate_hero_006_taunter::UseInitializeData(const Value& init_value) {
  fight_actor_animate::UseInitializeData(init_value);
  taunterInitData = init_value.AsShared<const TaunterInitData>();
  // duration() and tauntWidth() read this data without a check, so it has to be there from here
  // on.
  if (!taunterInitData) throw std::logic_error("A taunter was not told who presents it");
  SetSubactionFrom(taunterInitData->subaction_from.get());
}

std::unique_ptr<fight_stat> fight_actor_animate_hero_006_taunter::InitializeStat() {
  const fight_actor& hero = *spawner();
  return std::make_unique<fight_stat_object>(
      *this, fight_stat_object::Levels(hero.damageLv(), hero.hpLv(), hero.rank()),
      fight_stat_object::Numbers{.HP = 1, .AttackPower = 0, .Defense = 0, .Hardening = 0, .MoveSpeed = 0});
}

void fight_actor_animate_hero_006_taunter::Update_Playing() {
  fight_actor_animate::Update_Playing();
  duration_count += FightContext::Step();
  // Time also counts outside Idle_Fight, so a decoy that is overdue, or ended by FinishImmediate,
  // dies once it is idle again.
  if (control->Is(status::Idle_Fight) && duration_count >= duration()) control->PlayStatus(status::Dying);
}
