/*
 * Holds a status effect whose numbers are already worked out, and the makers that build one
 * directly in code. Such an effect comes either from StatusEffectData::GetRuntime, which resolves
 * a preset's fields for one cast, or from a maker here, which pairs a type with the keys that
 * GetStat is asked for. The named makers pass their numbers on unchanged, so sign and scale are up
 * to the caller. CreateData yields a preset instead, which still has to go through GetRuntime.
 */
#pragma once

#include <optional>

#include "Data/Skills/StatusEffect.h"
#include "Engine/Core/InlineList.h"

// An effect as it is handed to an actor, with all its numbers known. It allocates nothing, since areas apply theirs
// again in every frame; so its keys are literals, or those of a preset that outlives it.
struct StatusEffectRuntime {
  // Copying a Stat copies the view and not the text, so the text behind key must live as long as
  // any copy of the runtime.
  struct Stat {
    std::string_view key;  // the name of a coefficient
    float value;
  };
  using Stats = engine::InlineList<Stat, 4>;

  // 0 for one that it does not have.
  float GetStat(std::string_view key) const;

  // GetRuntime and the makers below fill these four fields by position, so moving one changes what
  // their braces mean.
  StatusEffectType effType = StatusEffectType::None;
  StatusEffectAccumulateType accumulateType = StatusEffectAccumulateType::Overwrite;
  float duration = 0;
  // The named makers use one or two of the four places.
  Stats statsDict;
};

// The effects that code applies without a table. Slows and weakenings are negative numbers.
namespace StatusEffectDataFactory {

using Accumulate = StatusEffectAccumulateType;
using Runtime = StatusEffectRuntime;
using Type = StatusEffectType;

// None for the type None.
std::optional<StatusEffectData> CreateData(Type effectType, Accumulate accumulateType, SkillStatField durationField,
                                           StatusEffectFieldDictionary statsDict = {});
// The general form, for a type without a maker of its own. Without statsDict, GetStat gives 0 for
// every key. Keys handed in must outlive the runtime, as literals do. Type::None is taken as it
// is, where CreateData gives nullopt.
inline Runtime CreateRuntime(Type effectType, Accumulate accumulateType, float duration,
                             const Runtime::Stats& statsDict = {}) {
  return {effectType, accumulateType, duration, statsDict};
}

// A damageBuffFactor of 0.2 comes back from GetStat as 0.2 for DamageBuff, and any other key gives
// 0.
inline Runtime CreateRageRuntime(Accumulate accumulateType, float duration, float damageBuffFactor) {
  return {Type::Rage, accumulateType, duration, {{"DamageBuff", damageBuffFactor}}};
}
// Attack speed comes before move speed here, while the slows below take move speed first. Both are
// plain floats, so swapped arguments still compile.
inline Runtime CreateBloodRuntime(Accumulate accumulateType, float duration, float attackspeedBuffFactor,
                                  float movespeedBuffFactor) {
  return {Type::Blood,
          accumulateType,
          duration,
          {{"AttackSpeedBuff", attackspeedBuffFactor}, {"MoveSpeedBuff", movespeedBuffFactor}}};
}
// The key is spelled like the type, but the two are separate: GetStat compares the text alone and
// never looks at effType.
inline Runtime CreateLeechDefaultRuntime(Accumulate accumulateType, float duration, float leechRate) {
  return {Type::Leech_Default, accumulateType, duration, {{"Leech_Default", leechRate}}};
}
// Shares its key with CreateSpiritIceBuffRuntime. The types differ, so the two do not count as the
// same effect for accumulateType.
inline Runtime CreateHero010CollectionDefaultAttackBuff(Accumulate accumulateType, float duration, float buffAmount) {
  return {
      Type::Hero010_Collection_DefaultAttackBuff, accumulateType, duration, {{"defaultAttackDamageBuff", buffAmount}}};
}
// Increases and weakenings share the key Defense_All: a positive number goes in here, a negative
// one in CreateWeakenRuntime, each under its own type.
inline Runtime CreateIncreaseDefenseAllRuntime(Accumulate accumulateType, float duration, float increaseAmount) {
  return {Type::IncreaseDefense_All, accumulateType, duration, {{"Defense_All", increaseAmount}}};
}
// Has the key of CreateIncreaseDefenseAllRuntime but its own type, so the accumulate rule does not
// set the two against each other.
inline Runtime CreateHero000S3IncreaseDefenseRuntime(Accumulate accumulateType, float duration, float increaseAmount) {
  return {Type::Hero000_S3_IncreaseDefense, accumulateType, duration, {{"Defense_All", increaseAmount}}};
}
// No sign is flipped here: a moveSpeedFactor of -0.3 is stored as -0.3 under MoveSpeedDebuff.
inline Runtime CreateSlowRuntime(Accumulate accumulateType, float duration, float moveSpeedFactor,
                                 float attackSpeedFactor) {
  return {Type::Slow,
          accumulateType,
          duration,
          {{"MoveSpeedDebuff", moveSpeedFactor}, {"AttackSpeedDebuff", attackSpeedFactor}}};
}
// The keys carry a prefix, so asking this runtime for MoveSpeedDebuff gives 0; a reader has to ask
// for the MazeIceboss_ keys.
inline Runtime CreateMazeIcebossStackableSlowRuntime(Accumulate accumulateType, float duration, float moveSpeedFactor,
                                                     float attackSpeedFactor) {
  return {Type::MazeIcebossStackableSlow,
          accumulateType,
          duration,
          {{"MazeIceboss_MoveSpeedDebuff", moveSpeedFactor}, {"MazeIceboss_AttackSpeedDebuff", attackSpeedFactor}}};
}
// Works like the slow above with S2boss_ keys. Changing a key here means changing whatever asks
// for it, as a key that does not match reads as 0 without an error.
inline Runtime CreateS2bossStackableSlowRuntime(Accumulate accumulateType, float duration, float moveSpeedFactor,
                                                float attackSpeedFactor) {
  return {Type::S2bossStackableSlow,
          accumulateType,
          duration,
          {{"S2boss_MoveSpeedDebuff", moveSpeedFactor}, {"S2boss_AttackSpeedDebuff", attackSpeedFactor}}};
}
// Raises Defense_Default and not Defense_All; CreateHero009HuntersMarkRuntime uses the same key to
// lower it.
inline Runtime CreateHardeningRuntime(Accumulate accumulateType, float duration, float hardeningFactor) {
  return {Type::IncreaseDefense_Default, accumulateType, duration, {{"Defense_Default", hardeningFactor}}};
}
// Expects a negative weakenFactor such as -0.25; a positive one would read as an increase of
// Defense_All.
inline Runtime CreateWeakenRuntime(Accumulate accumulateType, float duration, float weakenFactor) {
  return {Type::DecreaseDefense_All, accumulateType, duration, {{"Defense_All", weakenFactor}}};
}
inline Runtime CreateIncreaseCriticalRuntime(Accumulate accumulateType, float duration, float criticalAmount) {
  return {Type::IncreaseCritical, accumulateType, duration, {{"Critical", criticalAmount}}};
}
// Type and key have the same name here and in the next two makers, yet the key is a text of its
// own that does not follow a rename of the enum value.
inline Runtime CreateHero007ShieldDamageBuffRuntime(Accumulate accumulateType, float duration, float damageBuffAmount) {
  return {Type::Hero007_Shield_DamageBuff, accumulateType, duration, {{"Hero007_Shield_DamageBuff", damageBuffAmount}}};
}
inline Runtime CreateHero003ShieldDamageBuffRuntime(Accumulate accumulateType, float duration, float damageBuffAmount) {
  return {Type::Hero003_Shield_DamageBuff, accumulateType, duration, {{"Hero003_Shield_DamageBuff", damageBuffAmount}}};
}
inline Runtime CreateHero004CollectionMovespeedBuffRuntime(Accumulate accumulateType, float duration,
                                                           float movespeedBuffAmount) {
  return {Type::Hero004_Collection_MovespeedBuff,
          accumulateType,
          duration,
          {{"Hero004_Collection_MovespeedBuff", movespeedBuffAmount}}};
}
// Damage and defense share one duration but have separate keys, and neither key is the name of the
// type.
inline Runtime CreateHero006CollectionTauntBuffRuntime(Accumulate accumulateType, float duration,
                                                       float damageBuffAmount, float defenseBuffAmount) {
  return {Type::Hero006_Collection_TauntBuff,
          accumulateType,
          duration,
          {{"Hero006_Taunt_DamageBuff", damageBuffAmount}, {"Hero006_Taunt_DefenseBuff", defenseBuffAmount}}};
}
// The rate is not negated in spite of its name, so a mark that lowers defense takes a negative
// one, such as -0.1.
inline Runtime CreateHero009HuntersMarkRuntime(Accumulate accumulateType, float duration,
                                               float defenseDefaultDecrementRate) {
  return {Type::Hero009_HuntersMark, accumulateType, duration, {{"Defense_Default", defenseDefaultDecrementRate}}};
}
inline Runtime CreateS2CollectionGlobalBuffRuntime(Accumulate accumulateType, float duration, float damageBuffRate) {
  return {Type::S2Collection_GlobalBuff, accumulateType, duration, {{"S2Collection_DamageBuff", damageBuffRate}}};
}
// Concerns skills, while the ice buff below concerns the default attack; neither key carries a
// prefix for the spirit.
inline Runtime CreateSpiritFireBuffRuntime(Accumulate accumulateType, float duration,
                                           float skillEffectivenessBuffRate) {
  return {Type::Spirit_Fire_Buff, accumulateType, duration, {{"skillEffectivenessBuff", skillEffectivenessBuffRate}}};
}
inline Runtime CreateSpiritIceBuffRuntime(Accumulate accumulateType, float duration,
                                          float defaultAttackDamageBuffRate) {
  return {Type::Spirit_Ice_Buff, accumulateType, duration, {{"defaultAttackDamageBuff", defaultAttackDamageBuffRate}}};
}
// Carries a buff and a debuff at once. They have separate keys and are not summed, so a reader
// picks the one that applies; the debuff is the negative one.
inline Runtime CreateS3Boss001ChocoRuntime(Accumulate accumulateType, float duration, float chocoMovespeedBuffFactor,
                                           float chocoMovespeedDebuffFactor) {
  return {Type::S3_Boss001_Choco,
          accumulateType,
          duration,
          {{"S3ChocoMovespeedBuffFactor", chocoMovespeedBuffFactor},
           {"S3ChocoMovespeedDebuffFactor", chocoMovespeedDebuffFactor}}};
}
// Takes damage first, then attack speed. The keys are written S3Boss000Doctor, without the
// underscore that the type has after S3.
inline Runtime CreateS3Boss000DoctorBuffRuntime(Accumulate accumulateType, float duration, float damageBuffFactor,
                                                float attackspeedBuffFactor) {
  return {Type::S3_Boss000Doctor_Buff,
          accumulateType,
          duration,
          {{"S3Boss000DoctorDamageBuff", damageBuffFactor}, {"S3Boss000DoctorAttackspeedBuff", attackspeedBuffFactor}}};
}
// Uses the two keys of CreateSlowRuntime under another type, so a reader of those keys finds this
// slow too, while it stays a separate effect from Slow.
inline Runtime CreateBoss004BubbleSlowRuntime(Accumulate accumulateType, float duration, float moveSpeedFactor,
                                              float attackSpeedFactor) {
  return {Type::S3_Boss004Bubble_Slow,
          accumulateType,
          duration,
          {{"MoveSpeedDebuff", moveSpeedFactor}, {"AttackSpeedDebuff", attackSpeedFactor}}};
}
// The prefix keeps this bonus apart from the plain defaultAttackDamageBuff, which reads as 0 here.
inline Runtime CreateS3Collection_02_002_Buff_Runtime(Accumulate accumulateType, float duration,
                                                      float defaultAttackBuffFactor) {
  return {Type::S3Collection_02_002_Buff,
          accumulateType,
          duration,
          {{"S3Collection_02_002_defaultAttackDamageBuff", defaultAttackBuffFactor}}};
}
// Differs from the maker above in both type and key, so the two bonuses can be held and read side
// by side.
inline Runtime CreateS4Collection_02_001_Buff_Runtime(Accumulate accumulateType, float duration,
                                                      float defaultAttackBuffFactor) {
  return {Type::S4Collection_02_001_Buff,
          accumulateType,
          duration,
          {{"S4Collection_02_001_defaultAttackDamageBuff", defaultAttackBuffFactor}}};
}
// Has its own pair of keys, as the two stackable boss slows do, and takes negative factors in the
// same order.
inline Runtime CreateEpiloguePaellaIceDebuffRuntime(Accumulate accumulateType, float duration, float moveSpeedFactor,
                                                    float attackSpeedFactor) {
  return {
      Type::Epilogue_Paella_Icedebuff,
      accumulateType,
      duration,
      {{"Epilogue_Paella_MoveSpeedDebuff", moveSpeedFactor}, {"Epilogue_Paella_AttackSpeedDebuff", attackSpeedFactor}}};
}
// Uses Defense_All with a negative amount like CreateWeakenRuntime, but its own type keeps the two
// from replacing or extending each other.
inline Runtime CreateCreamAttackTargetWeakenRuntime(Accumulate accumulateType, float duration, float weakenAmount) {
  return {Type::Cream_AttackTarget_Weaken, accumulateType, duration, {{"Defense_All", weakenAmount}}};
}
// Sets Defense_Skill alone: Defense_All and Defense_Default both read as 0 from this runtime.
inline Runtime CreateEpilogueCollection_02_003_Debuff(Accumulate accumulateType, float duration,
                                                      float defenseSkillWeakenAmount) {
  return {
      Type::EpilogueCollection_02_003_Debuff, accumulateType, duration, {{"Defense_Skill", defenseSkillWeakenAmount}}};
}

}  // namespace StatusEffectDataFactory
