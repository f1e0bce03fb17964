/*
 * Reads effect mappers from JSON and keeps them for the rest of the run, so that callers can hold
 * on to the pointers. The Describe functions name the fields for the reader, Load fills and caches
 * a mapper, and the two getters search its lists.
 */
#include "Presentation/Skins/EffectPrefabMapper.h"

#include "Engine/Animation/KeyReading.h"
#include "Engine/Assets/AssetCheck.h"
#include "Engine/Assets/Resources.h"
#include "Engine/Assets/Template.h"
#include "Engine/Describe/Describe.h"

namespace {

// Goes through Load, so the check reads the files by the same path as the game and leaves them
// cached.
const engine::AssetCheck check("effect mappers", [] {
  for (const std::string& path : engine::Resources::List("data/effectPrefabMapper", ".json")) {
    EffectPrefabMapper::Load(path);
  }
});

}  // namespace

void EffectPrefabMapper::AttackPropertyPrefabPair::Describe(Class<AttackPropertyPrefabPair>& c) {
  MEMBERS(EffectPrefab, attackPropertyType, follow, initialPoolCount);
}

void EffectPrefabMapper::StatusEffectPrefabPair::Describe(Class<StatusEffectPrefabPair>& c) {
  MEMBERS(EffectPrefab, statusEffectType, attatchAt, followSlot, initialPoolCount);
}

void EffectPrefabMapper::Describe(Class<EffectPrefabMapper>& c) {
  MEMBERS(ShieldEffectPrefab, DotEffectPrefab, HealEffectPrefab, attackPropertyPrefabPairList, statusEffectPairList);
}

const EffectPrefabMapper* EffectPrefabMapper::Load(std::string_view path) {
  static engine::NameMap<std::unique_ptr<EffectPrefabMapper>> loaded;
  if (const auto known = loaded.find(path); known != loaded.end()) return known->second.get();
  auto mapper = std::make_unique<EffectPrefabMapper>();
  const auto read = [&](const engine::Json& json, engine::JsonReader& reader) { ReadJson(*mapper, json, reader); };
  // A failed read is cached as null too: the file is not tried again, and callers must expect
  // null.
  if (!engine::ReadAssetFile(Concat(path, ".json"), read)) mapper.reset();
  // The map owns the mapper through a pointer, so its address holds when more are added.
  return loaded.emplace(path, std::move(mapper)).first->second.get();
}

const EffectPrefabMapper::AttackPropertyPrefabPair* EffectPrefabMapper::getAttackPropertyPair(
    AttackPropertyType attackPropertyType) const {
  // The first match wins; a later entry with the same type is never returned.
  for (const AttackPropertyPrefabPair& pair : attackPropertyPrefabPairList) {
    if (pair.attackPropertyType == attackPropertyType) return &pair;
  }
  return nullptr;
}

const EffectPrefabMapper::StatusEffectPrefabPair* EffectPrefabMapper::getStatusEffectPair(
    StatusEffectType statusEffectType) const {
  for (const StatusEffectPrefabPair& pair : statusEffectPairList) {
    if (pair.statusEffectType == statusEffectType) return &pair;
  }
  return nullptr;
}
