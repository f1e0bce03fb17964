#pragma once

#include <concepts>
#include <iterator>
#include <optional>
#include <vector>

#include "Engine/Assets/Template.h"
#include "Utilities/Prefabs/IPrefabInitializable.h"

// A pool of one template, whose copies are this node's children. A copy is taken from Obtain on, active or not, and
// goes back when it is deactivated (or by PrefabCopies::Release); nobody calls the pool for that.
class PrefabPoolerComp : public engine::Component {
 public:
  using Place = std::optional<engine::Vec3>;  // In the world.

  static void Describe(engine::Class<PrefabPoolerComp>& c);
  void Created() override { Add_To_Pool(preSpawnCounts); }

  // Placed, initialised, then activated.
  engine::Node& Obtain(const engine::Value& value, Place position = {});
  // Not initialised. (A template, or every pointer and number would count as this flag.)
  engine::Node& Obtain(std::same_as<bool> auto activate, Place position = {}) {
    engine::Node& copy = Take(position);
    copy.SetActive(activate);
    return copy;
  }

  // Hides every copy, then initialises and shows one for each value. The answer holds until the next call.
  const std::vector<engine::Node*>& ClearAndPool(const std::vector<engine::Value>& valueList);
  template <class List>
  const std::vector<engine::Node*>& ClearAndPool(const List& valueList) {
    values.assign(std::begin(valueList), std::end(valueList));
    return ClearAndPool(values);
  }

  // The new copies, all inactive.
  std::vector<engine::Node*> Add_To_Pool(int num);
  // The copies that still exist, in the order they were made.
  const std::vector<engine::Ref<engine::Node>>& childs();
  int Count(bool activeOnly = false);

  const engine::Template* prefab = nullptr;
  bool worldPositionStays = false;
  int preSpawnCounts = 0;
  // At `maxSpawnCount` a limited pool stops growing, and takes back the copy that it handed out longest ago.
  bool limitMaximum = false;
  int maxSpawnCount = 1;

 private:
  engine::Node& Take(Place position);
  engine::Node* FindFree() const;
  void BeginUse(engine::Node& copy);
  void InitializeAndActivate(engine::Node& copy, const engine::Value& value);

  std::vector<engine::Ref<engine::Node>> copies;
  std::vector<engine::Ref<engine::Node>> byHandOut;  // Oldest first; kept by limited pools only.
  std::vector<engine::Value> values;
  std::vector<engine::Node*> inUse;
};
