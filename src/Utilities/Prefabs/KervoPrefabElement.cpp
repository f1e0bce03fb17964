/*
 * Tells OnDisabled whether this use had a value before forgetting it for the next.
 */
#include "Utilities/Prefabs/KervoPrefabElement.h"

#include "Engine/Describe/Describe.h"

void KervoPrefabElement::Describe(engine::Class<KervoPrefabElement>& c) { c.Base<Component>(); }

void KervoPrefabElement::Disabled() {
  OnDisabled(initialized);
  initialized = false;
}
