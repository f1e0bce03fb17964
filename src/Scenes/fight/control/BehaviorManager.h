#pragma once

#include <vector>

#include "Utilities/Vocabulary.h"

class BehaviorTree;

// The behaviour trees of one fight. Its manager owns it and ticks it once a frame, late, unless the player has paused
// or is restarting. A tree enters itself when it is switched on.
class BehaviorManager {
 public:
  // In the order they were switched on. One that comes meanwhile has its turn, too.
  void Tick();

  void Add(BehaviorTree* tree);
  void Remove(BehaviorTree* tree);

 private:
  std::vector<Ref<BehaviorTree>> trees;
};
