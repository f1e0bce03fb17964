/*
 * Pairs copies with values by index: missing copies are made, the first ones are initialised and
 * shown, and the surplus is hidden. While no copy is destroyed, the same index gets the same copy
 * in each call.
 */
#include "Utilities/Prefabs/PrefabPooler.h"

#include "Engine/Describe/Describe.h"
#include "Utilities/Prefabs/PrefabCopies.h"

using engine::Node;

void PrefabPooler::Describe(engine::Class<PrefabPooler>& c) { MEMBERS(prefab, parent, worldPositionStays); }

const std::vector<engine::Ref<Node>>& PrefabPooler::pool() {
  std::erase_if(copies, [](const Node* copy) { return !copy; });
  return copies;
}

std::vector<Node*> PrefabPooler::Add_To_Pool(int num) {
  std::vector<Node*> made;
  for (int i = 0; i < num; ++i) {
    made.push_back(&PrefabCopies::MakeAsleep(prefab, *parent, worldPositionStays));
    copies.emplace_back(made.back());
  }
  return made;
}

const std::vector<Node*>& PrefabPooler::ClearAndPool(const std::vector<engine::Value>& valueList) {
  // Negative when there are copies to spare, which makes none: 3 values and 5 copies give -2, and
  // the last two are hidden below.
  Add_To_Pool(static_cast<int>(valueList.size()) - Count());
  inUse.clear();
  for (size_t i = 0; i < copies.size(); ++i) {
    Node* copy = copies[i];
    // Hooks of an earlier copy may have destroyed this one since the count.
    if (!copy) continue;
    if (i < valueList.size()) {
      PrefabCopies::Initialize(*copy, valueList[i]);
      inUse.push_back(copy);
    }
    copy->SetActive(i < valueList.size());
  }
  return inUse;
}
