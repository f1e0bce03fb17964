#pragma once

#include <iterator>
#include <vector>

#include "Engine/Assets/Template.h"
#include "Utilities/Prefabs/IPrefabInitializable.h"

// The cells of a list, as a member of the screen that shows them: one copy of `prefab` for each value.
class PrefabPooler {
 public:
  static void Describe(engine::Class<PrefabPooler>& c);

  // The copies that still exist, in the order they were made.
  const std::vector<engine::Ref<engine::Node>>& pool();
  int Count() { return static_cast<int>(pool().size()); }

  // The new copies, all inactive.
  std::vector<engine::Node*> Add_To_Pool(int num);
  void Clear() { ClearAndPool({}); }

  // Initialises and shows a copy for each value, and hides the rest. One that is already shown stays so, without a
  // new Enabled, which makes this cheap enough for every frame. The answer holds until the next call.
  const std::vector<engine::Node*>& ClearAndPool(const std::vector<engine::Value>& valueList);
  template <class List>
  const std::vector<engine::Node*>& ClearAndPool(const List& valueList) {
    values.assign(std::begin(valueList), std::end(valueList));
    return ClearAndPool(values);
  }

  const engine::Template* prefab = nullptr;
  engine::Ref<engine::Node> parent;
  bool worldPositionStays = false;

 private:
  std::vector<engine::Ref<engine::Node>> copies;
  std::vector<engine::Value> values;
  std::vector<engine::Node*> inUse;
};
