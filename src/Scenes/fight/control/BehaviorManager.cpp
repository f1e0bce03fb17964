#include "Scenes/fight/control/BehaviorManager.h"

#include <algorithm>

#include "Engine/Core/Running.h"
#include "Scenes/fight/control/trees/BehaviorTree.h"

void BehaviorManager::Tick() {
  // By index, and a tree that leaves only empties its place: a task may spawn an actor or put one away.
  for (size_t i = 0; i < trees.size(); ++i) {
    BehaviorTree* tree = trees[i];
    if (!tree || !tree->IsActiveAndEnabled()) continue;
    const engine::Running running(tree->GetLifetime());
    try {
      tree->Tick();
    } catch (...) {
      engine::LogException("In a behaviour tree");
    }
  }
  std::erase_if(trees, [](const Ref<BehaviorTree>& tree) { return !tree; });
}

void BehaviorManager::Add(BehaviorTree* tree) { trees.emplace_back(tree); }

void BehaviorManager::Remove(BehaviorTree* tree) {
  const auto found = std::find(trees.begin(), trees.end(), tree);
  if (found != trees.end()) *found = nullptr;
}
