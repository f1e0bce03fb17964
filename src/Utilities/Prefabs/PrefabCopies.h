#pragma once

#include "Engine/Assets/Template.h"
#include "Engine/Core/Value.h"

// What pools, instantiators and the swapper all do with copies.
namespace PrefabCopies {

// Created, but inactive. In world space it stands where the template does, wherever the parent is. Throws
// std::logic_error, naming the parent, when there is no template.
engine::Node& MakeAsleep(const engine::Template* prefab, engine::Node& parent, bool inWorldSpace);

// Hands the value to the copy's IPrefabInitializable; false when it has none.
bool Initialize(engine::Node& copy, const engine::Value& value);

// Deactivating a copy gives it back to its pool. This also gives back one that was obtained but never activated, or
// that is still being initialised, in which case the pool does not activate it.
void Release(engine::Node& copy);

}  // namespace PrefabCopies
