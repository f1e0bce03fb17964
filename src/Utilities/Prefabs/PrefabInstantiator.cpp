#include "Utilities/Prefabs/PrefabInstantiator.h"

#include "Engine/Describe/Describe.h"
#include "Utilities/Prefabs/PrefabCopies.h"

void PrefabInstantiator::Describe(engine::Class<PrefabInstantiator>& c) {
  c.Field("prefab", &PrefabInstantiator::prefab);
  c.Field("parent", &PrefabInstantiator::parent);
  c.Field("instantiateInWorldSpace", &PrefabInstantiator::instantiateInWorldSpace);
}

void PrefabInstantiator::Instantiate(const engine::Value& initData) {
  if (!copy) {
    copy = &PrefabCopies::MakeAsleep(prefab, *parent, instantiateInWorldSpace);
    copy->SetActive(true);
  }
  if (copy) PrefabCopies::Initialize(*copy, initData);
}

REGISTER_CLASS(PrefabInstantiatorComp);

void PrefabInstantiatorComp::Describe(engine::Class<PrefabInstantiatorComp>& c) {
  c.Base<Component>();
  c.Field("prefab", &PrefabInstantiatorComp::prefab);
  c.Field("instantiateInWorldSpace", &PrefabInstantiatorComp::instantiateInWorldSpace);
}

void PrefabInstantiatorComp::Enabled() {
  if (myPrefab) return;
  myPrefab = &PrefabCopies::MakeAsleep(prefab, GetNode(), instantiateInWorldSpace);
  myPrefab->SetActive(true);
}
