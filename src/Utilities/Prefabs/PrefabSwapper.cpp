#include "Utilities/Prefabs/PrefabSwapper.h"

#include "Engine/Describe/Describe.h"
#include "Utilities/Prefabs/PrefabCopies.h"

using engine::Node;
using engine::Template;

DESCRIBE(PrefabSwapper, Component, resourcesPath, CloseAll);

bool PrefabSwapper::SwapTo(std::string_view name, const engine::Value& value) {
  const std::string path = PathOf(name);
  if (Template::Exists(path)) return SwapTo(Template::Load(path), value);
  engine::LogError("NoPrefab : ", path);
  return false;
}

bool PrefabSwapper::SwapTo(const Template* screen, const engine::Value& value) {
  if (!screen) return false;
  shown = nullptr;
  engine::Ref<Node> target = GetNode().FindChild(screen->Name());
  if (!target) {
    CloseAll();  // A new screen comes last, so all the others go before it is enabled.
    target = &screen->Instantiate(GetNode());
  }
  ShowOnly(target);
  if (target) PrefabCopies::Initialize(*target, value);
  return target != nullptr;
}

bool PrefabSwapper::CanSwapTo(std::string_view name) const {
  if (Template::Exists(PathOf(name))) return true;
  engine::LogWarning("CanSwapTo False : ", name);
  return false;
}

engine::Routine PrefabSwapper::DestroyAndUnloadAndSwapToAsync(std::string name, engine::Value value) {
  const engine::Ref<PrefabSwapper> self = this;  // The routine may run on a component that outlives this one.
  if (shown) shown->Destroy();
  co_await engine::NextFrame();
  if (self) SwapTo(name, value);
}

std::string PrefabSwapper::PathOf(std::string_view name) const { return engine::Concat(resourcesPath, "/", name); }

void PrefabSwapper::ShowOnly(Node* screen) {
  for (int i = 0; i < GetNode().ChildCount();) {
    Node& child = GetNode().Child(i);
    child.SetActive(&child == screen);
    if (&child == screen) shown = screen;
    if (!child.IsDestroyed()) ++i;  // One that destroys itself when hidden leaves its place to the next.
  }
}
