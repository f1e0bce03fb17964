#pragma once

#include "Data/Skills/SubActions.h"

class data_skill_element;

enum class AttackPropertyType {
  None,
  Melee,
  Slash,
  Range,
  Fire,
  Ice,
  Water,
  Poison,
  Lightening,
  Beam,
  Punch,
  DOT,
  Bite
};

// What happens at one action event of a cast.
class data_skillaction_element : public engine::Described, public KervoPreloadable {
 public:
  static void Describe(engine::Class<data_skillaction_element>& c);

  void Preload() const override;

  const data_skill_element* parent_skill = nullptr;
  bool lookSkillTargetAgain = false;
  AttackPropertyType attackPropertyType = AttackPropertyType::None;
  bool playHitSFX = true;
  float damage_effectiveness_rate = 0;  // its share of the skill's damage
  std::vector<std::unique_ptr<data_skillsubaction_element>> subactions;
};

enum class SkillAnimationInfoPlayType { InARow, PickOneRandom };
enum class TargetType { Actor, Point };
// Target: where the one whom it would aim at stands when it is cast.
enum class TargetPointType { Manual, Random, PlayAreaCenter, Random_Vector2, Random_Pivot, Target };
enum class InitialCooltimeCountType { Rate, Seconds };

// One level of a skill: when it may be cast, at whom, how that looks and what it does. The fight gives these their
// meaning, and builds some by hand.
class data_skill_element : public engine::Described, public KervoPreloadable {
 public:
  static void Describe(engine::Class<data_skill_element>& c);

  const engine::Template* dragMarkerPrefab() const;
  float TotalDamageEffectivenessRate() const;
  void Preload() const override;

  const data_skilltable_element* parent = nullptr;
  int typeID = 0;

  // The cooldown that all skills of a fight share.
  bool checkGlobalCooltime = false, addGlobalCooltime = false;
  SkillStatField globalCooltimeField = 3;

  bool isTimelineType = true;  // false: cast in an instant
  bool isTimelineWithoutAnimation = false;
  float timelineTimeRaw = 0;
  SkillAnimationInfoPlayType animationInfoPlayType = SkillAnimationInfoPlayType::InARow;
  std::vector<SkillAnimationInfo> animationInfos;
  SkillStatField animationSpeedField = 1;

  TargetType skill_cast_target_type = TargetType::Actor;
  TargetPointType skill_cast_target_point_type = TargetPointType::Manual;
  engine::Vec2 pointing_position{};
  std::vector<engine::Vec2> pointing_positions;
  std::vector<KervoPivot> pointing_pivots;

  SkillStatField totalDamageEffectivenessField;
  bool applyDamageBonus = false;
  SkillDamageBonusData damageBonusData;

  SkillStatField cooltimeField;
  float fixCooltimeAfter_data = 0;     // seconds of the cast after which the cooldown is due in any case
  bool count_cooltime_oninit = false;  // begins the fight cooling down
  InitialCooltimeCountType initialCooltimeType = InitialCooltimeCountType::Rate;
  float count_cooltime_oninit_rate = 0.5f, count_cooltime_oninit_sec = 0;

  SkillCastConditionData castConditionData;
  SkillTargetConditionData targetConditionData;
  bool blockIfLayerOverflow = false;
  MonsterLayer overflowCheckLayer = MonsterLayer::None;

  std::string dragMarkerPrefabPath;
  DragmarkerInfo dragMarkerInfo;

  std::vector<std::unique_ptr<data_skillaction_element>> actions;
};
