/*
 * Turns short descriptions of a blow into the table rows that a skill is cast from. The Row() of
 * each piece allocates one subaction or decoration. BuildFromRows hangs these under a new table
 * with one level and one action, fills what the recipe leaves open from the spawning skill and
 * action, and creates the skill from that. Rows change hands as unique_ptr until the table owns
 * them, and a null decoration stands for nothing to add.
 */
#include "Scenes/fight/skills/kit/SkillRecipe.h"

#include <cmath>

#include "Data/Skills/SkillTable.h"
#include "Scenes/fight/skills/kit/fight_actorcomp_control_skill.h"

namespace {

template <class Row>
void SetDotOfRow(Row& row, const std::optional<SkillDOTRuntime>& dot) {
  row.applyDOT = dot.has_value();
  if (dot) row.dotData = {dot->dotTotalDamageEffectiveness, dot->duration};
}

template <class Row>
void SetBonusOfRow(Row& row, bool apply, const SkillDamageBonusRuntime* bonus) {
  row.applyDamageBonus = apply;
  if (apply && bonus) row.damageBonusData = {bonus->targetTypes, bonus->damageBonusRate};
}

}  // namespace

namespace skill_pieces {

Subaction Targeting::Row() const {
  auto row = std::make_unique<data_skillsubaction_element_targeting>();
  row->physicsForceField = force;
  SetDotOfRow(*row, dot);
  return row;
}

Subaction Hitbox::Row() const {
  auto row = std::make_unique<data_skillsubaction_element_hitbox>();
  row->widthField = width;
  row->summonInfo = where;
  row->physicsForceField = force;
  row->physicsForcePivot = forceFrom;
  SetDotOfRow(*row, dot);
  return row;
}

Subaction SpawnObject::Row() const {
  auto row = std::make_unique<data_skillsubaction_element_objectspawn>();
  row->objectprefab_ref_runtime = prefab;
  row->summonInfo = where;
  return row;
}

Subaction SpawnMinion::Row() const {
  auto row = std::make_unique<data_skillsubaction_element_minionspawn>();
  row->minionSpawnInfo = info.Clone();
  return row;
}

// Null for an effect without a type or with a duration of about 0. The test takes the absolute
// value, so a negative duration such as -1 still makes a row.
Decoration Afflict::Row() const {
  if (effect.effType == StatusEffectType::None || std::abs(effect.duration) < 1e-6f) return nullptr;
  auto row = std::make_unique<data_skillsubaction_decoration_element_statuseffect>();
  StatusEffectData& preset = row->statusEffectData.emplace();
  preset.effType = effect.effType;
  preset.durationField = effect.duration;
  preset.accumulateType = effect.accumulateType;
  for (const auto& stat : effect.statsDict) preset.statsDict[std::string(stat.key)] = stat.value;
  return row;
}

// Goes through Afflict, so a stun of 0 seconds becomes null as well and adds nothing.
Decoration Stun::Row() const { return Afflict{{StatusEffectType::Stun, accumulate, seconds}}.Row(); }

Decoration Shove::Row() const {
  auto row = std::make_unique<data_skillsubaction_decoration_element_knuckbackeffect>();
  row->directionType = direction;
  row->moveType = KnuckbackMoveType::Distance;
  row->moveX = true;
  row->xAmount = distance;
  row->xMoveTime = seconds;
  return row;
}

}  // namespace skill_pieces

// Needs a spawning subaction, as skill_snapshot() and Origin() throw without one. Moves the
// subaction and the decorations out of the caller's hands.
std::shared_ptr<fight_skill> fight_actorcomp_control_skill::BuildFromRows(
    const SkillRecipe& recipe, skill_pieces::Subaction subaction, std::span<skill_pieces::Decoration> decorations) {
  const fight_skill::snapshot_data& spawning = skill_snapshot()->data;
  const data_skillaction_element& spawningAction = *Origin().parent_action->skillaction_data;

  const auto table = std::make_shared<data_skilltable_element>();
  table->name = recipe.name;
  table->skill_type = recipe.type;
  if (const auto* character = dynamic_cast<const ICharacterActor*>(caster())) {
    table->characterID = character->data_character()->name;
  }

  data_skill_element& level = *table->skills.emplace_back(std::make_unique<data_skill_element>());
  level.isTimelineType = false;
  level.totalDamageEffectivenessField = recipe.damage;
  // With `closest` 3 or -1 the level is cast at actors and gets the `closest` condition below;
  // with 0 it is cast at `pointing_position`.
  level.skill_cast_target_type = recipe.closest != 0 ? TargetType::Actor : TargetType::Point;
  level.pointing_position = recipe.point;
  level.blockIfLayerOverflow = recipe.needsRoomIn.has_value();
  level.overflowCheckLayer = recipe.needsRoomIn.value_or(MonsterLayer::None);

  SkillTargetConditionData& targets = level.targetConditionData;
  if (recipe.closest != 0) targets.target_condition = TargetConditionType::closest;
  targets.targetCountsField = static_cast<float>(recipe.closest);
  targets.target_teammates = recipe.teammates;
  targets.targetLayerInfoName = recipe.layer.value_or(spawning.targetConditionRuntime.targetLayerInfoName);

  data_skillaction_element& action = *level.actions.emplace_back(std::make_unique<data_skillaction_element>());
  action.attackPropertyType = recipe.property.value_or(spawningAction.attackPropertyType);
  action.playHitSFX = recipe.copyHitSound ? spawningAction.playHitSFX : recipe.hitSound;
  action.damage_effectiveness_rate = 1;

  // The level takes the bonus of the spawning skill, the subaction that of the spawning subaction.
  // The latter is optional, hence the pointer that may be null.
  if (recipe.copyBonus) {
    const auto& own = *Origin().GetLastTakenSnapshot();
    SetBonusOfRow(level, spawning.applyDamageBonus, &spawning.damageBonus);
    SetBonusOfRow(*subaction, own.applyDamageBonus, own.damageBonus ? &*own.damageBonus : nullptr);
  }
  // Build ends its array with a null, so that it is never empty; that one and the effects left out
  // are skipped here.
  for (auto& decoration : decorations) {
    if (decoration) subaction->decorations.push_back(std::move(decoration));
  }
  // The pointer is empty after this move, so bonuses and decorations have to be set before it.
  action.subactions.push_back(std::move(subaction));
  table->LinkPieces();

  // ForSelf gives castBy = caster and instigator = this actor; BySelf swaps them; ByCaster makes
  // the caster both.
  fight_actor* const castBy = recipe.credit == SkillRecipe::BySelf ? actor.Get() : caster();
  fight_actor* const instigator = recipe.credit == SkillRecipe::ForSelf ? actor.Get() : caster();
  // `level` lives inside `table`, so the table is handed over along with the pointer to it.
  return fight_skill::Create(castBy, instigator, &level, Skill().root_skill, table);
}
