/*
 * Keeps the account of one fight: time played, damage dealt, damage taken and healed, and the
 * health left on each side. Two maps hold a record for each hero, and each record holds amounts by
 * skill name, from which the getters add up their answers. Frame advances the clock, and three
 * calculators answer the health rates. Feeds for a hero find no record before Initialize has
 * filled the maps.
 */
#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "Engine/Core/NameMap.h"
#include "Utilities/Vocabulary.h"

class HPRateCalculatorBase;
class data_character_element;
class fight_actor;
class fight_actor_animate;
class fight_skill;
class fight_ui_statistics;

// Who did what on this floor. Hits and heals feed it, the panels read it, and nothing of it outlives the fight.
// Only the party has records: for anybody else feeding does nothing and every answer is 0.
class fight_statistics : public Component {
 public:
  using Hero = const data_character_element*;

  // Has to stay an aggregate: Initialize assigns it from a braced list with only the name.
  struct FloorPlayTimeInfo {
    std::string floor_name;
    float play_time = 0;
  };

  // The amounts are summed from skillDamagePair on demand, so AddDamage is all that has to be
  // called to keep them right. The two counts are kept separately by the owner.
  struct FloorDamageInfo {
    float damageTotalAmount() const;
    float defaultAttackDamageTotalAmount() const;
    float skillDamageTotalAmount() const;
    void AddDamage(std::string_view skill_name, float amount);

    std::string instigator;
    // Default attacks only; the second is a part of the first. Both can be 0, so check before
    // dividing.
    int defaultAttackCount = 0, defaultAttackCriticalCount = 0;
    engine::NameMap<float> skillDamagePair;
  };

  // What one skill took from a hero's defence, shield and health, and what it healed.
  struct DefensiveStatisticsInfo {
    float defenceDecrementAmount = 0, shieldDecrementAmount = 0, healthDecrementAmount = 0, healAmount = 0;
  };

  struct FloorDefensiveInfo {
    float defenceDecrementAmount() const { return Sum(&DefensiveStatisticsInfo::defenceDecrementAmount); }
    float shieldDecrementAmount() const { return Sum(&DefensiveStatisticsInfo::shieldDecrementAmount); }
    float healthDecrementAmount() const { return Sum(&DefensiveStatisticsInfo::healthDecrementAmount); }
    float healAmount() const { return Sum(&DefensiveStatisticsInfo::healAmount); }
    float totalAmount() const;
    // Adds up one chosen amount over all skills; the four getters above differ only in the member
    // they pass.
    float Sum(float DefensiveStatisticsInfo::*amount) const;
    void AddDecrementInfo(std::string_view skill_name, float defence, float shield, float health);
    void AddHealInfo(std::string_view skill_name, float heal);

    std::string instigator;
    engine::NameMap<DefensiveStatisticsInfo> skillDefensivePair;
    // Fed by AddHeroOriginalDamage alone and not split by skill. It does not enter totalAmount.
    float totalOriginalDamage = 0;
  };

  static void Describe(Class<fight_statistics>& c);

  fight_statistics();
  // Defined in the source file, where HPRateCalculatorBase is complete: the unique_ptr members
  // cannot delete a type that is only declared here.
  ~fight_statistics() override;

  // Once the party and the floor's sleepers stand, before the first wave.
  void Initialize();
  void ToggleUI();

  // A skill may be none.
  void AssignHeroAttackDamageStatistics(const fight_actor* hero, const fight_skill* damaged_skill, float damage_amount,
                                        bool isCritical);
  // Counts by skill alone, whoever used it.
  void AddSkillAttackDamageStatistics(std::string_view skillID, float damage);
  void AssignHeroDefenseDamageStatistics(const fight_actor* receiver, const fight_skill* damaged_skill,
                                         float defenceDecrementAmount, float shieldDecrementAmount,
                                         float healthDecrementAmount);
  void AddHeroOriginalDamage(const fight_actor* receiver, float originalDamage);
  void AssignHeroHealStatistics(const fight_actor* receiver, const fight_skill* damaged_skill, float healAmount);
  // For a monster that the floor's waves do not list.
  void OnStageMonsterSpawned(fight_actor_animate* monster);
  // Applies to the listed monsters too, as their health is in the total from the start.
  void OnStageMonsterDead(fight_actor_animate* monster);

  float play_time() const { return current_playtime_info.play_time; }
  const std::string& floor_name() const { return current_playtime_info.floor_name; }

  // The hero must not be null in this and the other getters that take one: its name is read
  // unchecked.
  float GetHeroDefaultAttackDamageAmount(Hero data) const;
  float GetHeroSkillAttackDamageAmount(Hero data) const;
  float GetHeroTotalAttackDamageAmount(Hero data) const;
  int GetHeroTotalDefaultAttackCount(Hero data) const;
  int GetHeroTotalDefaultAttackCriticalCount(Hero data) const;
  float GetHeroMaxTotalAttackDamageAmount() const;  // -1 without a party
  float GetAllHeroTotalAttackDamageAmount() const;
  float GetHeroTotalAttackDPS() const;

  float GetHeroHealthAmount(Hero data) const;
  float GetHeroShieldAmount(Hero data) const;
  float GetHeroDefenceAmount(Hero data) const;
  float GetHeroHealAmount(Hero data) const;
  // Includes what was healed, besides the losses of defence, shield and health.
  float GetHeroTotalDefenceDamageAmount(Hero data) const;
  float GetMaxTotalDefenseDamageAmount() const;
  float GetTotalDefenseDamageAmount() const;

  float GetHeroHPLeftRate() const;
  float GetEnemyHPLeftRate() const;
  // 0 on a floor without defence objects.
  float GetDefenceObjectHPLeftRate() const;

  void Frame() override;

  Ref<fight_ui_statistics> ui_statistics;
  engine::NameMap<float> skill_damage_info_dict;  // by the table of the skill that began it

 private:
  // Refers to the record itself or to a shared one full of zeros. Do not keep it past Initialize,
  // which clears the records.
  const FloorDamageInfo& AttacksOf(Hero data) const;
  const FloorDefensiveInfo& DefenceOf(Hero data) const;

  FloorPlayTimeInfo current_playtime_info;
  // Both maps are keyed by the character's name and get the same keys in Initialize, so a hero has
  // either both records or neither.
  OrderedMap<std::string, FloorDamageInfo> hero_attackDamage_info_dict;
  OrderedMap<std::string, FloorDefensiveInfo> hero_defense_info_dict;
  // Never null: the constructor fills them with placeholders that Initialize replaces.
  std::unique_ptr<HPRateCalculatorBase> heroHPRateCalc, defenceObjHPRateCalc, enemyHPRateCalc;
};
