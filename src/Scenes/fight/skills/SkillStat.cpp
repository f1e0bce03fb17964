/*
 * Turns skill data into the numbers a fight works with. SkillStat looks values up by name in a map
 * that it either builds and shares or merely points to. The runtime records read their fields from
 * a SkillStat once, when they are constructed, and afterwards answer from their own copies.
 */
#include "Scenes/fight/skills/SkillStat.h"

#include "Data/Skills/Layers.h"
#include "Data/Skills/SkillTable.h"
#include "Data/data.h"
#include "Scenes/fight/actors/Characters.h"
#include "Utilities/Text/Format.h"

const SkillStat SkillStat::EMPTY;

SkillStat SkillStat::Get_SkillStat(std::string_view characterID, std::string_view skillName, int rank, int weaponLv) {
  SkillStat stat;
  stat.built =
      std::make_shared<SkillStatMap>(data_skilltable_element::BuildSkillStat(characterID, skillName, rank, weaponLv));
  // The pointer leads into the map that built owns. Copies share that map, so their pointers stay
  // good; a SkillStat made as a view has no such hold and needs its map to outlive it.
  stat.statDictionary = stat.built.get();
  return stat;
}

float SkillStat::Get(std::string_view fieldName) const {
  if (!statDictionary) return 0;
  const auto found = statDictionary->find(fieldName);
  return found == statDictionary->end() ? 0 : found->second;
}

// Tells a field that is stored as 0 from one that is missing, which Get cannot.
bool SkillStat::ContainsField(std::string_view fieldName) const {
  return !fieldName.empty() && statDictionary && statDictionary->contains(fieldName);
}

std::string SkillStat::DebugToString() const {
  return Format("area:{0} / cooltime:{1} / duration:{2} / damage:{3} / castSpeed:{4}", area(), cooltime(), duration(),
                damageEffectiveness(), animationSpeed());
}

SkillTargetConditionRuntime::SkillTargetConditionRuntime(const SkillStat& skillStat,
                                                         const SkillTargetConditionData& data)
    : target_condition(data.target_condition),
      target_teammates(data.target_teammates),
      ignoreZeroWeightTarget(data.ignoreZeroWeightTarget),
      targetLayerInfoName(data.targetLayerInfoName),
      target_counts(static_cast<int>(data.targetCountsField.GetValue(skillStat))),
      distance(data.distanceField.GetValue(skillStat)) {}

const data_skill_targetLayerInfo_element* SkillTargetConditionRuntime::targetLayerInfo() const {
  if (targetLayerInfoName.empty()) return nullptr;
  // The row is kept until the name changes, so a different targetLayerInfoName leads to a new
  // lookup.
  if (!layers || layers->name != targetLayerInfoName) layers = data::targetLayerInfo().Get_element(targetLayerInfoName);
  return layers;
}

SkillDOTRuntime::SkillDOTRuntime(const SkillStat& skillStat, const SkillDOTData& data)
    : SkillDOTRuntime(data.dotTotalDamageEffectivenessField.GetValue(skillStat),
                      data.durationField.GetValue(skillStat)) {}

// The damage of the whole duration, not of one tick: an attack power of 200 at 1.5 gives 300.
float SkillDOTRuntime::GetTotalRawDamage(const fight_actor* caster) const {
  return caster && caster->stat ? caster->stat->AttackPower() * dotTotalDamageEffectiveness : 0;
}

SkillDamageBonusRuntime::SkillDamageBonusRuntime(const SkillStat& skillStat, const SkillDamageBonusData& data)
    : targetTypes(data.targetTypes), damageBonusRate(data.damageBonusRateField.GetValue(skillStat)) {}

bool SkillDamageBonusRuntime::ShouldApplyDamageBonus(const fight_actor* caster,
                                                     const fight_actor_animate* target) const {
  // Decided before the target is looked at, so for other teams even a target that is no monster
  // gets the bonus.
  if (caster->GetTeam() != fight_actor::Team::Hero) return true;
  const auto* monster = dynamic_cast<const fight_actor_animate_character_monster*>(target);
  // Types are bits, and one in common is enough: a mask of 6 admits type 2 but not type 1. A
  // target that is no monster gives false.
  return monster && (static_cast<int>(monster->monsterType()) & static_cast<int>(targetTypes)) != 0;
}
