/*
 * Both classes keep their copy in a Ref and make one only while that is empty, so a copy that was
 * destroyed is replaced at the next call or enabling.
 */
#include "Utilities/Prefabs/PrefabInstantiator.h"

#include "Engine/Describe/Describe.h"
#include "Utilities/Prefabs/PrefabCopies.h"

void PrefabInstantiator::Describe(engine::Class<PrefabInstantiator>& c) {
  MEMBERS(prefab, parent, instantiateInWorldSpace);
}

void PrefabInstantiator::Instantiate(const engine::Value& initData) {
  if (!copy) {
    copy = &PrefabCopies::MakeAsleep(prefab, *parent, instantiateInWorldSpace);
    copy->SetActive(true);
  }
  // Tested again, because hooks run by the activation may have destroyed the copy.
  if (copy) PrefabCopies::Initialize(*copy, initData);
}

DESCRIBE(PrefabInstantiatorComp, Component, prefab, instantiateInWorldSpace);

void PrefabInstantiatorComp::Enabled() {
  if (myPrefab) return;
  myPrefab = &PrefabCopies::MakeAsleep(prefab, GetNode(), instantiateInWorldSpace);
  myPrefab->SetActive(true);
}
