#include "Utilities/Prefabs/PrefabVarietyPooler.h"

#include <stdexcept>

#include "Engine/Describe/Describe.h"
#include "Utilities/Prefabs/PrefabCopies.h"

using engine::Node;

namespace {

Node& Prepare(Node& copy, const engine::Value& value, bool activate) {
  PrefabCopies::Initialize(copy, value);
  if (copy.IsTaken()) copy.SetActive(activate);
  return copy;
}

}  // namespace

void PrefabVarietyPooler::InitializeInfo::Describe(engine::Class<InitializeInfo>& c) {
  c.Field("prefab", &InitializeInfo::prefab).Required();
  MEMBERS(preSpawnCounts, limitMaximum, maxSpawnCount);
}

DESCRIBE(PrefabVarietyPooler, Component, prefabs);

void PrefabVarietyPooler::Created() {
  for (const InitializeInfo& info : prefabs) {
    if (!AddPooler(info)) engine::LogError(GetNode().Path(), " lists ", info.prefab->Path(), " twice");
  }
}

Node& PrefabVarietyPooler::Obtain(Prefab prefab, const engine::Value& value, bool activate) {
  return Prepare(PoolOf(prefab).Obtain(false), value, activate);
}

Node& PrefabVarietyPooler::Obtain(Prefab prefab, engine::Vec3 position, const engine::Value& value, bool activate) {
  return Prepare(PoolOf(prefab).Obtain(false, position), value, activate);
}

Node& PrefabVarietyPooler::Obtain(Prefab prefab, bool activate) { return PoolOf(prefab).Obtain(activate); }

Node& PrefabVarietyPooler::Obtain(Prefab prefab, engine::Vec3 position, bool activate) {
  Node& copy = Obtain(prefab, activate);
  copy.SetWorldPosition(position);
  return copy;
}

bool PrefabVarietyPooler::AddPooler(const InitializeInfo& info) {
  if (!info.prefab) throw std::logic_error(GetNode().Path() + " was asked for a pool of no template");
  if (pools.contains(info.prefab)) return false;

  auto& pool = GetNode().AddChild(info.prefab->Name() + "Pooler").Add<PrefabPoolerComp>();
  pool.prefab = info.prefab;
  pool.worldPositionStays = true;
  pool.limitMaximum = info.limitMaximum;
  pool.maxSpawnCount = info.maxSpawnCount;
  pools.emplace(info.prefab, &pool);
  pool.Add_To_Pool(info.preSpawnCounts);
  return true;
}

PrefabPoolerComp& PrefabVarietyPooler::PoolOf(Prefab prefab) {
  AddNewPooler(prefab);
  return *pools.at(prefab);
}
