#include "Scenes/fight/actors/DefendedObject.h"

#include "Engine/Assets/Template.h"
#include "Engine/Describe/Describe.h"
#include "Scenes/fight/control/fight_actorcomp_control.h"
#include "Scenes/fight/core/StatSets.h"
#include "Scenes/fight/core/fight_manager.h"

DESCRIBE(DefendedObject, fight_actor_animate_character_object);

void DefendedObject::Initialize(const Value& value) {
  fight_actor_animate_character_object::Initialize(value);
  fight_manager::ins->onFightBegin.Remove(this, &DefendedObject::OnFightBegin);
  fight_manager::ins->onFightBegin.Add(this, &DefendedObject::OnFightBegin);
}

void DefendedObject::OnFightBegin() { control->PlayStatus(status::Awake); }

std::unique_ptr<fight_stat> DefendedObject::InitializeStat() {
  const FightData& fight = *fight_manager::ins->fightData;
  const float health = data_character()->Get_hp(fight.monsterLv, fight.monsterRank(), fight.monsterAttackPowerMult());
  return std::make_unique<fight_stat_object>(
      *this, fight_stat_object::Levels(fight.monsterLv, fight.monsterLv, fight.monsterRank()),
      fight_stat_object::Numbers{.HP = health, .MoveSpeed = 0, .AttackSpeed = 0});
}

const Template* DefendedObject::LoadHealthbarPrefab() const {
  return Template::Load("prefabs/scenes/fight/healthbar/HeroHealthbar");
}
