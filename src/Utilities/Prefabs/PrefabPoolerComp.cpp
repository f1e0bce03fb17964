/*
 * Hands out children of its node and reuses those that are neither active nor taken. Obtain goes
 * through Take, which finds a free child, or has a full limited pool release its oldest, or makes
 * a new one. `copies` lists what the pool made, `byHandOut` the order of use in a limited pool,
 * and `inUse` the last answer of ClearAndPool.
 */
#include "Utilities/Prefabs/PrefabPoolerComp.h"

#include <algorithm>

#include "Engine/Describe/Describe.h"
#include "Utilities/Prefabs/PrefabCopies.h"

using engine::Node;

DESCRIBE(PrefabPoolerComp, Component, prefab, worldPositionStays, preSpawnCounts, limitMaximum, maxSpawnCount);

Node& PrefabPoolerComp::Obtain(const engine::Value& value, Place position) {
  Node& copy = Take(position);
  InitializeAndActivate(copy, value);
  return copy;
}

const std::vector<Node*>& PrefabPoolerComp::ClearAndPool(const std::vector<engine::Value>& valueList) {
  // A disable hook may destroy its copy, so the shortfall is counted afterwards.
  for (size_t i = 0; i < copies.size(); ++i) {
    // Reached by index, since a hook may obtain a copy and so change `copies` during the loop.
    if (copies[i]) PrefabCopies::Release(*copies[i]);
  }
  Add_To_Pool(static_cast<int>(valueList.size()) - GetNode().ChildCount());

  inUse.clear();
  // Values go to the node's first children, so the node should hold nothing but copies. All are
  // picked before an initialiser can change the children.
  for (size_t i = 0; i < valueList.size(); ++i) inUse.push_back(&GetNode().Child(static_cast<int>(i)));
  for (size_t i = 0; i < inUse.size(); ++i) {
    BeginUse(*inUse[i]);
    InitializeAndActivate(*inUse[i], valueList[i]);
  }
  return inUse;
}

std::vector<Node*> PrefabPoolerComp::Add_To_Pool(int num) {
  childs();  // Or a pool whose copies destroy themselves would list them for ever.
  std::vector<Node*> made;
  for (int i = 0; i < num; ++i) {
    made.push_back(&PrefabCopies::MakeAsleep(prefab, GetNode(), worldPositionStays));
    copies.emplace_back(made.back());
  }
  return made;
}

const std::vector<engine::Ref<Node>>& PrefabPoolerComp::childs() {
  std::erase_if(copies, [](const Node* copy) { return !copy; });
  return copies;
}

int PrefabPoolerComp::Count(bool activeOnly) {
  // childs() has already dropped the destroyed copies, so `copy` is not null here.
  const auto counts = [activeOnly](const Node* copy) { return !activeOnly || copy->IsActiveSelf(); };
  return static_cast<int>(std::ranges::count_if(childs(), counts));
}

Node& PrefabPoolerComp::Take(Place position) {
  Node* copy = FindFree();
  // A maximum below 1 counts as 1, so there is a child to release whenever this branch is entered.
  if (!copy && limitMaximum && GetNode().ChildCount() >= std::max(maxSpawnCount, 1)) {
    // Destroyed copies leave null entries, which are passed over. If no entry is left, the first
    // child is released instead.
    const auto oldest = std::ranges::find_if(byHandOut, [](const Node* handedOut) { return handedOut != nullptr; });
    PrefabCopies::Release(oldest != byHandOut.end() ? **oldest : GetNode().Child(0));
    copy = FindFree();  // Its disable hooks may have destroyed it, or obtained it for themselves.
  }
  // Also reached when the release freed nothing: the pool then exceeds its maximum rather than
  // leave the caller without a copy.
  if (!copy) copy = Add_To_Pool(1).front();
  BeginUse(*copy);
  if (position) copy->SetWorldPosition(*position);
  return *copy;
}

Node* PrefabPoolerComp::FindFree() const {
  for (const auto& child : GetNode().Children()) {
    if (!child->IsActiveSelf() && !child->IsTaken()) return child.get();
  }
  return nullptr;
}

void PrefabPoolerComp::BeginUse(Node& copy) {
  // Makes FindFree pass over the copy while it is still inactive; otherwise an Obtain from its own
  // initialiser could be given the same one.
  copy.BeginUse();
  if (!limitMaximum) return;
  // Moves a reused copy to the end: with A, B, C on the list, handing out A leaves B, C, A.
  std::erase_if(byHandOut, [&copy](const Node* other) { return !other || other == &copy; });
  byHandOut.emplace_back(&copy);
}

void PrefabPoolerComp::InitializeAndActivate(Node& copy, const engine::Value& value) {
  if (!PrefabCopies::Initialize(copy, value)) {
    engine::LogInfo(GetNode().Name(), " : IPrefabElement 인터페이스가 적용되지 않은 프리팹입니다.");
  }
  // The initialiser may have released the copy, and activating it then would show one that is
  // already back in the pool.
  if (copy.IsTaken()) copy.SetActive(true);
}
