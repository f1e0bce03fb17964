/*
 * Supplies the numbers and data rows for actors without health. Kinds that stand for a character
 * look their row up by `code` on first use and build their stats from the floor's monster level,
 * rank and attack multiplier. Kinds that a skill spawns copy the current stats of the caster
 * behind their subaction, so SetSubactionFrom has to run before InitializeStat. A projectile also
 * keeps its init data, from which its target position is read later.
 */
#include "Scenes/fight/actors/fight_actor_inanimate.h"

#include <stdexcept>

#include "Data/data.h"
#include "Engine/Describe/Describe.h"
#include "Scenes/fight/core/StatSets.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/skills/fight_skill.h"

DESCRIBE(fight_actor_inanimate, fight_actor);
DESCRIBE(fight_actor_inanimate_impl, fight_actor_inanimate);
DESCRIBE(InanimateCharacter, fight_actor_inanimate);
DESCRIBE(fight_actor_inanimate_skill, fight_actor_inanimate);
DESCRIBE(fight_actor_inanimate_skill_projectile, fight_actor_inanimate_skill);

REGISTER_CLASS(fight_actor_inanimate_character_object);
void fight_actor_inanimate_character_object::Describe(Class<fight_actor_inanimate_character_object>& c) {
  c.Base<InanimateCharacter>();
  // Templates know the member as "characterCode", so renaming that string cuts them off from
  // `code`.
  c.Field("characterCode", &InanimateCharacter::code);
}

// The row is cached once found, so a later change of `code` goes unnoticed; a failed lookup leaves
// the cache null and is tried again on the next call.
const data_character_element* InanimateCharacter::data_character() const {
  if (!row) row = data::character().Find(code);
  return row;
}

// The call in the condition also fills `row`, which the return line then dereferences.
const data_character_element& InanimateCharacter::Row() const {
  if (!data_character()) throw std::logic_error(GetNode().Name() + ": no character \"" + code + "\"");
  return *row;
}

void InanimateCharacter::OnStart() {
  fight_actor_inanimate::OnStart();
  // In test mode nobody may have spawned the actor with data, so it initializes itself with an
  // empty value unless that has already happened.
  if (fight_manager::ins && fight_manager::ins->isTestMode() && !initialized) Initialize({});
}

// Null both when the code has no row and when the row belongs to another kind of character.
const data_character_element_object* fight_actor_inanimate_character_object::data_object() const {
  return dynamic_cast<const data_character_element_object*>(data_character());
}

std::unique_ptr<fight_stat> fight_actor_inanimate_character_object::InitializeStat() {
  const FightData& floor = *fight_manager::ins->fightData;
  // The floor's monster level serves as both levels here, whereas a skill's actor passes on its
  // caster's two separately.
  const fight_stat_object::Levels levels(floor.monsterLv, floor.monsterLv, floor.monsterRank());
  return std::make_unique<fight_stat_object>(*this, levels, Row(), floor.monsterAttackPowerMult());
}

// Shares ownership of the subaction; null lets go of the one held so far.
void IFromSkillActor::SetSubactionFrom(fight_skill_subaction* from) { subaction = from ? from->Shared() : nullptr; }

std::unique_ptr<fight_stat> fight_actor_inanimate_skill::InitializeStat() {
  const fight_actor* caster = subaction_from() ? subaction_from()->caster() : nullptr;
  if (!caster || !caster->stat) throw std::logic_error(GetNode().Name() + " has no caster to take its numbers from");
  const fight_stat& from = *caster->stat;
  // HP is taken from the caster's maximum, not from what it has left, so a wounded caster spawns
  // no weaker actor.
  const fight_stat_object::Numbers numbers{.HP = from.HPMax(),
                                           .AttackPower = from.AttackPower(),
                                           .Defense = from.Defense(),
                                           .Hardening = from.Hardening(),
                                           .CriticalProbability = from.CriticalProbability(),
                                           .MoveSpeed = from.MoveSpeed(),
                                           .AttackSpeed = from.AttackSpeed()};
  const fight_stat_object::Levels levels(caster->damageLv(), caster->hpLv(), caster->rank());
  return std::make_unique<fight_stat_object>(*this, levels, numbers);
}

void fight_actor_inanimate_skill_projectile::Initialize(const Value& value) {
  // Stored before the base runs, so that whatever starts up in there can already ask for the
  // target.
  _initData = value.AsShared<const InitData>();
  fight_actor_inanimate_skill::Initialize(value);
}

// Writes `targetPos` even when it fails, with a default Vec3, so callers must check the result
// before they aim at it.
bool fight_actor_inanimate_skill_projectile::TryGetInitDataTargetPos(Vec3& targetPos) const {
  if (!_initData) LogWarning("InitData null!");
  targetPos = _initData ? _initData->targetPos : Vec3{};
  return _initData != nullptr;
}
