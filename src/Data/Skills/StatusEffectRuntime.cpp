/*
 * Turns an effect preset into one with fixed numbers, and reads those numbers back by key with a
 * linear search that stops at the first match.
 */
#include "Data/Skills/StatusEffectRuntime.h"

float StatusEffectRuntime::GetStat(std::string_view key) const {
  for (const Stat& stat : statsDict) {
    if (stat.key == key) return stat.value;
  }
  return 0;
}

StatusEffectRuntime StatusEffectData::GetRuntime(const SkillStatMap* skillStatFrom_statDictionary) const {
  Runtime runtime{effType, accumulateType, durationField.GetValue(skillStatFrom_statDictionary)};
  for (const auto& [key, field] : statsDict) {
    // The runtime keeps only a view of key, so this preset must outlive it. A field that names a
    // stat the cast lacks is still added, with 0.
    runtime.statsDict.push_back({key, field.GetValue(skillStatFrom_statDictionary)});
  }
  return runtime;
}

std::optional<StatusEffectData> StatusEffectDataFactory::CreateData(Type effectType, Accumulate accumulateType,
                                                                    SkillStatField durationField,
                                                                    StatusEffectFieldDictionary statsDict) {
  if (effectType == Type::None) return std::nullopt;
  return StatusEffectData{effectType, std::move(durationField), accumulateType, std::move(statsDict)};
}
