/*
 * Plain data that pairs kinds of hits and status effects with the templates to show for them,
 * beside single templates for shield, damage over time and heal. Load hands out shared mappers as
 * const, so their users look things up and change nothing.
 */
#pragma once

#include <string_view>
#include <vector>

#include "Data/Skills/Skill.h"
#include "Data/Skills/StatusEffect.h"
#include "Utilities/Vocabulary.h"

// The effects that every fighter shows alike: heal, shield, damage over time, hits and status effects.
struct EffectPrefabMapper {
  struct AttackPropertyPrefabPair {
    static void Describe(Class<AttackPropertyPrefabPair>& c);

    const Template* EffectPrefab = nullptr;
    AttackPropertyType attackPropertyType = AttackPropertyType::None;
    bool follow = false;
    int initialPoolCount = 10;
  };

  // Beyond what a hit entry holds, it names the slot to attach to, the body unless the data says
  // otherwise.
  struct StatusEffectPrefabPair {
    static void Describe(Class<StatusEffectPrefabPair>& c);

    const Template* EffectPrefab = nullptr;
    StatusEffectType statusEffectType = StatusEffectType::None;
    SlotType attatchAt = SlotType::Slot_Body;
    bool followSlot = false;
    int initialPoolCount = 5;
  };

  static void Describe(Class<EffectPrefabMapper>& c);
  // By resource path without ".json", such as "data/effectPrefabMapper/default".
  static const EffectPrefabMapper* Load(std::string_view path);

  // Null when no entry has the type. Otherwise the result points into the list below, so it is
  // valid as long as the mapper lives and that list is not changed.
  const AttackPropertyPrefabPair* getAttackPropertyPair(AttackPropertyType attackPropertyType) const;
  const StatusEffectPrefabPair* getStatusEffectPair(StatusEffectType statusEffectType) const;

  const Template* ShieldEffectPrefab = nullptr;
  const Template* DotEffectPrefab = nullptr;
  const Template* HealEffectPrefab = nullptr;
  std::vector<AttackPropertyPrefabPair> attackPropertyPrefabPairList;
  std::vector<StatusEffectPrefabPair> statusEffectPairList;
};
