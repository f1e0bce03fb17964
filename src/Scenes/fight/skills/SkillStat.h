#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "Data/Skills/SkillRecords.h"

class fight_actor;
class fight_actor_animate;

// The numbers of one skill at one rank and weapon level; what it lacks reads as 0. It is cheap to copy, and stands
// wherever a field asks for a table: `areaField.GetValue(skillStat)`.
class SkillStat {
 public:
  static const SkillStat EMPTY;

  SkillStat() = default;
  // A view of the numbers that a skill's table keeps.
  explicit SkillStat(const SkillStatMap& kept) : statDictionary(&kept) {}
  // Sums the character's rows anew, for a name that has no table.
  static SkillStat Get_SkillStat(std::string_view characterID, std::string_view skillName, int rank, int weaponLv);

  float Get(std::string_view fieldName) const;
  bool ContainsField(std::string_view fieldName) const;
  operator const SkillStatMap*() const { return statDictionary; }

  float area() const { return Get("area"); }
  float cooltime() const { return Get("cooltime"); }
  float duration() const { return Get("duration"); }
  float damageEffectiveness() const { return Get("damageEffectiveness"); }
  float hpEffectiveness() const { return Get("hpEffectiveness"); }
  float animationSpeed() const { return Get("animationSpeed"); }
  float shieldDamageReductionFactor() const { return Get("shieldDamageReductionFactor"); }
  std::string DebugToString() const;

  const SkillStatMap* statDictionary = nullptr;

 private:
  std::shared_ptr<const SkillStatMap> built;
};

// The records of a skill's data, with their fields turned into numbers.

struct SkillTargetConditionRuntime {
  SkillTargetConditionRuntime() = default;
  SkillTargetConditionRuntime(const SkillStat& skillStat, const SkillTargetConditionData& data);

  // None without a name. The row is looked up once for each name.
  const data_skill_targetLayerInfo_element* targetLayerInfo() const;

  TargetConditionType target_condition = TargetConditionType::self;
  bool target_teammates = false, ignoreZeroWeightTarget = false;
  std::string targetLayerInfoName;
  int target_counts = 0;
  float distance = 0;

 private:
  mutable const data_skill_targetLayerInfo_element* layers = nullptr;
};

struct SkillDOTRuntime {
  SkillDOTRuntime() = default;
  SkillDOTRuntime(const SkillStat& skillStat, const SkillDOTData& data);
  SkillDOTRuntime(float totalDamageEffectiveness, float duration)
      : dotTotalDamageEffectiveness(totalDamageEffectiveness), duration(duration) {}

  float GetTotalRawDamage(const fight_actor* caster) const;

  float dotTotalDamageEffectiveness = 0, duration = 0;
};

struct SkillDamageBonusRuntime {
  SkillDamageBonusRuntime() = default;
  SkillDamageBonusRuntime(const SkillStat& skillStat, const SkillDamageBonusData& data);

  // A hero's bonus is for certain sizes of monster; anybody else's is for every target.
  bool ShouldApplyDamageBonus(const fight_actor* caster, const fight_actor_animate* target) const;

  MonsterType targetTypes{};
  float damageBonusRate = 0;
};
