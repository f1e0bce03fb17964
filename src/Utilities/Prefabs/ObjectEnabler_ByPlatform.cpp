#include "Utilities/Prefabs/ObjectEnabler_ByPlatform.h"

#include "Engine/Describe/Describe.h"

namespace {

void SetActive(const ObjectEnabler_ByPlatform::Nodes& nodes, bool active) {
  for (engine::Node* node : nodes) {
    if (node) node->SetActive(active);
  }
}

}  // namespace

REGISTER_CLASS(ObjectEnabler_ByPlatform);

void ObjectEnabler_ByPlatform::Describe(engine::Class<ObjectEnabler_ByPlatform>& c) {
  c.Base<Component>();
  c.Field("ios", &ObjectEnabler_ByPlatform::ios);
  c.Field("android", &ObjectEnabler_ByPlatform::android);
  c.Field("fallback", &ObjectEnabler_ByPlatform::fallback);
}

void ObjectEnabler_ByPlatform::ShowOnly(const Nodes& chosen) {
  for (const Nodes* list : {&ios, &android, &fallback}) {
    if (list != &chosen) SetActive(*list, false);
  }
  SetActive(chosen, true);
}
