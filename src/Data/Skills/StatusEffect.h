#pragma once

#include "Data/DataContainer.h"
#include "Data/Skills/SkillStatField.h"
#include "Engine/Core/OrderedMap.h"

enum class StatusEffectType {
  None,
  Stun,
  Freeze,
  Entangle,
  Invincible,
  Taunt,
  Blood,
  Rage,
  Slow,
  IncreaseDefense_Default,
  DecreaseDefense_Default,
  DecreaseDefense_All,
  IncreaseDefense_All,
  Leech_Default,
  IncreaseCritical,
  IncreaseBaseDefense_Overwrite,
  MazeIcebossStackableSlow,
  S2bossStackableSlow,
  Spirit_Fire_Buff,
  Spirit_Ice_Buff,
  Hero003_Shield_DamageBuff,
  Hero007_Shield_DamageBuff,
  Hero004_Collection_MovespeedBuff,
  Hero002_Entangle_Weaken,
  Hero006_Collection_TauntBuff,
  Hero009_HuntersMark,
  S2Collection_GlobalBuff,
  S3_Boss001_Choco,
  S3_Boss000Warrior_TotemBuff,
  S3_Boss000Doctor_Buff,
  Hero000_S3_IncreaseDefense,
  S3_Boss004Bubble_Slow,
  Hero010_Collection_DefaultAttackBuff,
  S3Collection_02_002_Buff,
  S4Collection_02_001_Buff,
  Epilogue_Paella_Icedebuff,
  Cream_Protect_Buff,
  Cream_AttackTarget_Weaken,
  EpilogueCollection_02_003_Debuff,
};

// What happens when an effect meets one of its own type.
enum class StatusEffectAccumulateType { Overwrite, Extend, Duplicate, OverwriteIfLonger };

// What all effects of one type have in common.
class data_statuseffect : public DataElement_Json {
 public:
  static void Describe(engine::Class<data_statuseffect>& c);

  static const data_statuseffect* DataFromType(StatusEffectType effectType);

  StatusEffectType effectType = StatusEffectType::None;
  bool isBuffType = false;
  bool cancelSkill = false;
  bool loseVelocityOnHit = false;
  bool blockSelfMove = false, blockExternalMove = false;
  bool isStackable = false;
  int maxStack = 0;
  Codes relatedCoeffNames;  // the coefficients of the actor that it changes
};

class data_statuseffect_container : public DataContainer_Json<data_statuseffect> {};

struct StatusEffectRuntime;
using StatusEffectFieldDictionary = engine::OrderedMap<std::string, SkillStatField>;

// An effect as a skill's table asks for it.
struct StatusEffectData {
  using Runtime = StatusEffectRuntime;

  static void Describe(engine::Class<StatusEffectData>& c);

  // With the numbers of one cast; what the cast lacks is 0.
  Runtime GetRuntime(const SkillStatMap* skillStatFrom_statDictionary) const;

  StatusEffectType effType = StatusEffectType::None;
  SkillStatField durationField;
  StatusEffectAccumulateType accumulateType = StatusEffectAccumulateType::Overwrite;
  StatusEffectFieldDictionary statsDict;
};
