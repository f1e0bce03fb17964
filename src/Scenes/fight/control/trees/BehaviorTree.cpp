#include "Scenes/fight/control/trees/BehaviorTree.h"

#include <utility>

#include "Engine/Behaviour/Tree.h"
#include "Engine/Describe/Describe.h"
#include "Scenes/fight/actors/fight_actor_animate.h"
#include "Scenes/fight/control/BehaviorManager.h"
#include "Scenes/fight/core/fight_manager.h"

REGISTER_CLASS(BehaviorTree);
void BehaviorTree::Describe(Class<BehaviorTree>& c) {
  c.Base<Component>();
  MEMBERS(tree);
  c.Validate(&BehaviorTree::CheckTemplate);
}

std::string BehaviorTree::CheckTemplate() const { return tree ? "" : "it names no tree"; }

void BehaviorTree::Prepare() {
  actor = GetNode().Get<fight_actor>();
  animate = GetNode().Get<fight_actor_animate>();
  SetTree(tree);
}

void BehaviorTree::EnableBehavior() {
  if (!std::exchange(isOn, true)) fight_manager::ins->behaviorManager->Add(this);
}

void BehaviorTree::DisableBehavior(bool pause) {
  if (!pause) Rewind();
  if (std::exchange(isOn, false) && fight_manager::ins) fight_manager::ins->behaviorManager->Remove(this);
}
