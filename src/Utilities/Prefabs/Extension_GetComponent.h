#pragma once

#include <vector>

#include "Engine/Tree/Node.h"

// The engine's searches below a node, except that a node which is switched off finds nothing unless asked to.
namespace Extension_GetComponent {

template <class T>
T* GetComponentInParentAndChildren(const engine::Node& parent, bool includeInactive = false) {
  if (includeInactive) return parent.GetBelow<T>(engine::Inactive::Include);
  return parent.IsActiveSelf() ? parent.GetBelow<T>() : nullptr;
}

// The node's own components come first, and again among the rest.
template <class T>
std::vector<T*> GetComponentsInParentAndChildren(const engine::Node& parent, bool includeInactive) {
  if (!includeInactive && !parent.IsActiveSelf()) return {};
  std::vector<T*> all = parent.GetAll<T>();
  for (T* found : parent.GetAllBelow<T>(includeInactive ? engine::Inactive::Include : engine::Inactive::Skip)) {
    all.push_back(found);
  }
  return all;
}

}  // namespace Extension_GetComponent
