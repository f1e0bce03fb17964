#pragma once

#include "Engine/Assets/Template.h"
#include "Utilities/Prefabs/IPrefabInitializable.h"

// One copy of a template, made when it is first needed; a member of the screen that needs it.
class PrefabInstantiator {
 public:
  static void Describe(engine::Class<PrefabInstantiator>& c);

  // Makes and activates the copy unless it exists, then initialises it.
  void Instantiate(const engine::Value& initData = {});
  engine::Node* instance() const { return copy; }

  const engine::Template* prefab = nullptr;
  engine::Ref<engine::Node> parent;
  bool instantiateInWorldSpace = false;

 private:
  engine::Ref<engine::Node> copy;
};

// Makes one copy of a template below its own node when it is first enabled.
class PrefabInstantiatorComp : public engine::Component {
 public:
  static void Describe(engine::Class<PrefabInstantiatorComp>& c);
  void Enabled() override;

  const engine::Template* prefab = nullptr;
  engine::Ref<engine::Node> myPrefab;
  bool instantiateInWorldSpace = false;
};
