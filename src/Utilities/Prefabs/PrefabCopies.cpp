/*
 * Makes, fills and gives back copies of templates. A copy starts asleep, so that its owner can
 * place it, and initialise it if it wants, before any activation.
 */
#include "Utilities/Prefabs/PrefabCopies.h"

#include <stdexcept>

#include "Utilities/Prefabs/IPrefabInitializable.h"

using engine::Node;

Node& PrefabCopies::MakeAsleep(const engine::Template* prefab, Node& parent, bool inWorldSpace) {
  if (!prefab) throw std::logic_error(parent.Path() + " has no template to copy");
  Node& copy = prefab->Instantiate(parent, engine::Template::Start::Asleep);
  if (!inWorldSpace) return copy;

  const engine::Vec3 above = parent.WorldScale();
  // Cancels the parent's scale: a local scale of 3 below a parent of 2 becomes 1.5, which is 3
  // again in the world. A parent with a zero on some axis cannot be divided out.
  if (above.x != 0 && above.y != 0 && above.z != 0) copy.SetLocalScale(copy.LocalScale() / above);
  // The local position is still the template's own, and is now taken as a place in the world.
  copy.SetWorldPosition(copy.LocalPosition());
  if (parent.WorldRotation() != engine::Quat(1, 0, 0, 0)) copy.SetWorldRotation(copy.LocalRotation());
  return copy;
}

bool PrefabCopies::Initialize(Node& copy, const engine::Value& value) {
  auto* receiver = copy.Get<IPrefabInitializable>();
  if (receiver) receiver->Initialize(value);
  return receiver != nullptr;
}

void PrefabCopies::Release(Node& copy) {
  if (copy.IsActiveSelf()) return copy.SetActive(false);
  copy.EndUse();
}
