#pragma once

#include <unordered_map>
#include <vector>

#include "Utilities/Prefabs/PrefabPoolerComp.h"

// One pool for each template, made when it is first asked for. Fights spawn their skills, effects and warnings here.
class PrefabVarietyPooler : public engine::Component {
 public:
  using Prefab = const engine::Template*;

  struct InitializeInfo {
    static void Describe(engine::Class<InitializeInfo>& c);

    Prefab prefab = nullptr;
    int preSpawnCounts = 0;
    bool limitMaximum = false;
    int maxSpawnCount = 1;
  };

  static void Describe(engine::Class<PrefabVarietyPooler>& c);
  void Created() override;

  // False when the template has a pool already.
  bool AddNewPooler(Prefab prefab, int preSpawnCounts = 0) { return AddPooler({prefab, preSpawnCounts}); }
  bool AddNewPooler(Prefab prefab, int maxSpawnCount, int preSpawnCounts) {
    return AddPooler({prefab, preSpawnCounts, true, maxSpawnCount});
  }

  // Placed, initialised, then activated if asked. Without a template these throw std::logic_error.
  engine::Node& Obtain(Prefab prefab, const engine::Value& value, bool activate);
  engine::Node& Obtain(Prefab prefab, engine::Vec3 position, const engine::Value& value, bool activate);
  // Not initialised, and placed only after it was activated.
  engine::Node& Obtain(Prefab prefab, bool activate);
  engine::Node& Obtain(Prefab prefab, engine::Vec3 position, bool activate);
  // It would be taken for the value.
  engine::Node& Obtain(Prefab prefab, engine::Vec2 position, bool activate) = delete;

  const std::unordered_map<Prefab, engine::Ref<PrefabPoolerComp>>& prefabPoolerDictionary() const { return pools; }

  std::vector<InitializeInfo> prefabs;

 private:
  bool AddPooler(const InitializeInfo& info);
  PrefabPoolerComp& PoolOf(Prefab prefab);

  std::unordered_map<Prefab, engine::Ref<PrefabPoolerComp>> pools;
};
