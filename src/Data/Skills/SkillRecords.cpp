/*
 * Binds the shared skill records to the keys of their data files and holds the little logic they
 * have. A SkillStatField is filled by ReadJson, from a short or a long form, and becomes a plain
 * number in GetValue once the stats of a cast are known. The other methods turn stored paths and
 * names into clips, layers and lengths; an empty path or name gives null, and a missing clip or
 * rig gives a length of 0.
 */
#include "Data/Skills/SkillRecords.h"

#include <cmath>

#include "Data/Loading/Keys.h"
#include "Data/Skills/Layers.h"
#include "Data/data.h"
#include "Engine/Animation/Clip.h"
#include "Engine/Animation/Rig.h"
#include "Engine/Assets/Resources.h"
#include "Engine/Assets/Template.h"

RECORD_KEYS(SkillStatField, fromSkillStat, statID, rawValue)
RECORD_KEYS(SkillAnimationInfo, animationType, engineAnimationClipPath, animation_name, isLooping,
            skillActionEventCounts, loopFinishCondition, loop_count, duration_field)
RECORD_KEYS(SkillCastConditionData, cast_condition, cast_condition_id)
RECORD_KEYS(SkillTargetConditionData, target_condition, target_teammates, ignoreZeroWeightTarget, targetLayerInfoName,
            targetCountsField, distanceField)
RECORD_KEYS(SkillDamageBonusData, targetTypes, damageBonusRateField)
RECORD_KEYS(SkillDOTData, dotTotalDamageEffectivenessField, durationField)
RECORD_KEYS(DragmarkerInfo, type, follow_cursor, snap_ground, snap_playarea, area)
RECORD_KEYS(SummonInfo, summon_at_type, pos, offset, pivot, summon_slot, snap_ground, snap_playarea, attatchpoint_type,
            boneName, follow_attatchpoint_object)

void MinionSpawnInfo::Describe(engine::Class<MinionSpawnInfo>& c) {
  MEMBERS(OPTIONAL(minion_prefab));
  KEYS(MinionSpawnInfo, isHeroMinion, spawn_layer, spawn_layer_hero, spawnShape, spawnShapeAt, spawnRule,
       spawnShapePivot, spawnShapePivots, shapeSnapPlayArea, shapeFillPlayAreaX, spawnShapePos, spawnShapeOffset,
       spawnShapeWidth, spawnShapeHeight, shapeSnapGround)
}

// The rect is the result of the last layout and not a setting, so the copy starts with an empty
// one and keeps all else.
MinionSpawnInfo MinionSpawnInfo::Clone() const {
  MinionSpawnInfo clone = *this;
  clone.spawnShapeRect = {};
  return clone;
}

// Takes a number, a text or an object with the record's own keys; null leaves the field as it was.
void SkillStatField::ReadJson(const engine::Json& json, engine::JsonReader& reader) {
  if (json.IsNumber()) {
    *this = {};
    // The reset above clears fromSkillStat and statID, so a field that named a stat before becomes
    // fixed: 4 gives rawValue 4.
    engine::ReadJson(rawValue, json, reader);
  } else if (json.IsText()) {
    // rawValue keeps its old value, but GetValue does not look at it while fromSkillStat is set.
    fromSkillStat = true;
    engine::ReadJson(statID, json, reader);
  } else if (!json.IsNull()) {
    engine::ClassOf<SkillStatField>().Read(this, json, reader);
  }
}

float SkillStatField::GetValue(const SkillStatMap* statDictionary) const {
  if (!fromSkillStat) return rawValue;
  // Only a named stat needs the dictionary; a fixed value has already returned, so it works with
  // null.
  if (!statDictionary) return 0;
  const auto found = statDictionary->find(statID);
  return found == statDictionary->end() ? 0 : found->second;
}

const engine::Clip* SkillAnimationInfo::engineAnimationClip() const {
  // The check needs the extension, while Load takes the path without it.
  const bool exists = !engineAnimationClipPath.empty() && engine::Resources::Exists(engineAnimationClipPath + ".clip");
  return exists ? engine::Clip::Load(engineAnimationClipPath) : nullptr;
}

float SkillAnimationInfo::animation_length_skelanim(const engine::Rig* rig) const {
  return rig ? rig->AnimationLength(animation_name) : 0;
}

float SkillAnimationInfo::animation_length_engine() const {
  const engine::Clip* clip = engineAnimationClip();
  return clip ? clip->length : 0;
}

const data_skill_targetLayerInfo_element* SkillTargetConditionData::targetLayerInfoData() const {
  return targetLayerInfoName.empty() ? nullptr : data::targetLayerInfo().Get_element(targetLayerInfoName);
}

bool SkillTargetConditionData::IsDefaultGotoTargetCondition(const SkillTargetConditionData& condition) {
  const SkillStatField& count = condition.targetCountsField;
  return condition.target_condition == TargetConditionType::closest && !condition.ignoreZeroWeightTarget &&
         (!count.fromSkillStat || std::trunc(count.rawValue) == 1) && !condition.target_teammates &&
         condition.targetLayerInfoData();
}
