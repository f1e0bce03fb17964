/*
 * Sums the damage shares of a skill's actions and preloads what a cast uses. Preload runs down the
 * tree, from the skill to its animations and actions, and from each action to its subactions.
 */
#include "Data/Skills/Skill.h"

#include "Data/Loading/Keys.h"
#include "Data/Lookups.h"

RECORD_KEYS(data_skillaction_element, lookSkillTargetAgain, attackPropertyType, playHitSFX, damage_effectiveness_rate,
            subactions)
RECORD_KEYS(data_skill_element, typeID, checkGlobalCooltime, addGlobalCooltime, globalCooltimeField, isTimelineType,
            isTimelineWithoutAnimation, timelineTimeRaw, animationInfoPlayType, animationInfos, skill_cast_target_type,
            skill_cast_target_point_type, pointing_position, pointing_positions, pointing_pivots, animationSpeedField,
            cooltimeField, totalDamageEffectivenessField, applyDamageBonus, damageBonusData, fixCooltimeAfter_data,
            count_cooltime_oninit, initialCooltimeType, count_cooltime_oninit_rate, count_cooltime_oninit_sec,
            castConditionData, targetConditionData, blockIfLayerOverflow, overflowCheckLayer, dragMarkerPrefabPath,
            dragMarkerInfo, actions)

void data_skillaction_element::Preload() const {
  for (const auto& subaction : subactions) subaction->Preload();
}

const engine::Template* data_skill_element::dragMarkerPrefab() const {
  return data::lookups::FindPrefab(dragMarkerPrefabPath);
}

// Shares of 0.5 and 0.25 give 0.75, and a skill without actions gives 0. The sum is not scaled to
// 1.
float data_skill_element::TotalDamageEffectivenessRate() const {
  float sum = 0;
  for (const auto& action : actions) sum += action->damage_effectiveness_rate;
  return sum;
}

void data_skill_element::Preload() const {
  // The result is dropped; the call is made only so that the prefab is looked up ahead of the
  // cast.
  dragMarkerPrefab();
  for (const SkillAnimationInfo& animation : animationInfos) animation.Preload();
  for (const auto& action : actions) action->Preload();
}
