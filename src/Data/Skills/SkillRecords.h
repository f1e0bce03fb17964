#pragma once

#include "Data/Kinds.h"
#include "Data/Skills/SkillStatField.h"
#include "Engine/Core/Math.h"
#include "Utilities/Math/KervoPivot.h"

// The small records that skill levels and their subactions share. All are plain values: a copy is a clone.

namespace engine {
struct Clip;
struct Rig;
}  // namespace engine

class data_skill_targetLayerInfo_element;

enum class BrimvaleAnimationType { Skelanim, Engine, None };
enum class LoopFinishCondition { LoopCount, By_Script, By_Duration };

struct SkillAnimationInfo {
  static void Describe(engine::Class<SkillAnimationInfo>& c);

  const engine::Clip* engineAnimationClip() const;
  // In seconds; 0 where there is no such animation.
  float animation_length_skelanim(const engine::Rig* rig) const;
  float animation_length_engine() const;
  void Preload() const { engineAnimationClip(); }

  BrimvaleAnimationType animationType = BrimvaleAnimationType::Skelanim;
  std::string engineAnimationClipPath;
  std::string animation_name;  // of the skeleton
  bool isLooping = false;
  int skillActionEventCounts = 0;  // each event performs the next action
  LoopFinishCondition loopFinishCondition = LoopFinishCondition::LoopCount;
  int loop_count = 0;
  SkillStatField duration_field;
};

enum class CastConditionType { Default, Manual };

struct SkillCastConditionData {
  static void Describe(engine::Class<SkillCastConditionData>& c);

  CastConditionType cast_condition = CastConditionType::Default;
  std::string cast_condition_id;  // which checker of the fight must allow the cast, when Manual
};

enum class TargetConditionType {
  self,
  closest,
  furthest,
  random,
  inside_range,
  inside_x_edge_distance,
  outside_range,
  fixed_distance_front_caster,
  fixed_distance_behind_caster,
  inside_range_front,
};

struct SkillTargetConditionData {
  static void Describe(engine::Class<SkillTargetConditionData>& c);

  const data_skill_targetLayerInfo_element* targetLayerInfoData() const;
  // Whether it picks whom an actor walks up to anyway: the one closest opponent.
  static bool IsDefaultGotoTargetCondition(const SkillTargetConditionData& condition);

  TargetConditionType target_condition = TargetConditionType::self;
  bool target_teammates = false;
  bool ignoreZeroWeightTarget = false;
  std::string targetLayerInfoName;
  SkillStatField targetCountsField, distanceField;
};

struct SkillDamageBonusData {
  static void Describe(engine::Class<SkillDamageBonusData>& c);

  MonsterType targetTypes{};
  SkillStatField damageBonusRateField;
};

struct SkillDOTData {
  static void Describe(engine::Class<SkillDOTData>& c);

  SkillStatField dotTotalDamageEffectivenessField;  // over the whole duration
  SkillStatField durationField;
};

enum class DragMarkerType { Box, Circle, Mark_Target };

struct DragmarkerInfo {
  static void Describe(engine::Class<DragmarkerInfo>& c);

  DragMarkerType type = DragMarkerType::Box;
  bool follow_cursor = false, snap_ground = false;
  bool snap_playarea = false;  // as its area will
  SkillStatField area;
};

enum class SlotType { None, Slot_Body, Slot_Head, Slot_Feet, Slot_Marker };

// Where a hit area, an object or an effect appears.
struct SummonInfo {
  static void Describe(engine::Class<SummonInfo>& c);

  enum class summon_at { Self, At_Targets, Absolute, PlayAreaCenter, Self_Bone, At_Pivot, Self_Slot };

  summon_at summon_at_type = summon_at::Self;
  engine::Vec2 pos{}, offset{};
  KervoPivot pivot = KervoPivot::Center;
  SlotType summon_slot = SlotType::None;
  bool snap_ground = false, snap_playarea = false;
  SlotType attatchpoint_type = SlotType::None;
  std::string boneName;
  bool follow_attatchpoint_object = false;
};

struct AttatchInfo {
  SlotType attatchpointType = SlotType::None;
  std::string boneName;
};

// Where helpers appear, and in which layer.
struct MinionSpawnInfo {
  static void Describe(engine::Class<MinionSpawnInfo>& c);

  enum class SpawnShape { Point, Line, Rect };
  enum class SpawnShapeAt { Self, Absolute, Pivot, Random, Random_Pivot };
  enum class SpawnRule { Random, InARow };

  MinionSpawnInfo Clone() const;
  void SetSpawnAtPos(engine::Vec2 spawnAt) { spawnShapePos = spawnAt; }

  const engine::Template* minion_prefab = nullptr;
  bool isHeroMinion = false;
  MonsterLayer spawn_layer = MonsterLayer::Minion_Small;
  HeroLayer spawn_layer_hero = HeroLayer::Minion;
  SpawnShape spawnShape = SpawnShape::Point;
  SpawnShapeAt spawnShapeAt = SpawnShapeAt::Self;
  SpawnRule spawnRule = SpawnRule::Random;
  KervoPivot spawnShapePivot = KervoPivot::Center;
  std::vector<KervoPivot> spawnShapePivots;
  bool shapeSnapPlayArea = true, shapeFillPlayAreaX = false;
  engine::Vec2 spawnShapePos{}, spawnShapeOffset{};
  float spawnShapeWidth = 0, spawnShapeHeight = 0;
  bool shapeSnapGround = false;

  engine::Rect spawnShapeRect;  // as the fight's DecideSpawnPoints last laid it
};
