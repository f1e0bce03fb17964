/*
 * Switches off the two lists that were not chosen, then switches on the chosen one, passing over
 * null entries.
 */
#include "Utilities/Prefabs/ObjectEnabler_ByPlatform.h"

#include "Engine/Describe/Describe.h"

namespace {

void SetActive(const ObjectEnabler_ByPlatform::Nodes& nodes, bool active) {
  for (engine::Node* node : nodes) {
    if (node) node->SetActive(active);
  }
}

}  // namespace

DESCRIBE(ObjectEnabler_ByPlatform, Component, ios, android, fallback);

void ObjectEnabler_ByPlatform::ShowOnly(const Nodes& chosen) {
  for (const Nodes* list : {&ios, &android, &fallback}) {
    // Compared by address, so `chosen` must be one of the three members, not a copy.
    if (list != &chosen) SetActive(*list, false);
  }
  // Comes last, so that a node on several lists ends up shown.
  SetActive(chosen, true);
}
