#pragma once

#include "Engine/Core/Value.h"

// How a copy of a template is told what it stands for, anew on every use. Pools call it and then activate the copy;
// the swapper and the instantiator activate first.
class IPrefabInitializable {
 public:
  virtual void Initialize(const engine::Value& value) = 0;

 protected:
  ~IPrefabInitializable() = default;
};
