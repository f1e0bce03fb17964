#pragma once

#include "Engine/Tree/Component.h"
#include "Utilities/Prefabs/IPrefabInitializable.h"

// The base of pooled things that must know whether this use came with a value. Every deactivation ends that.
class KervoPrefabElement : public engine::Component, public IPrefabInitializable {
 public:
  static void Describe(engine::Class<KervoPrefabElement>& c);

  // An override calls this one.
  void Initialize(const engine::Value& value) override { initialized = true; }

  void Enabled() override { OnEnabled(initialized); }
  void Disabled() override;

 protected:
  virtual void OnEnabled(bool initialized) {}
  virtual void OnDisabled(bool initialized) {}

  bool initialized = false;
};
