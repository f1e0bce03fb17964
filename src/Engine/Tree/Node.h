#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "Engine/Core/Math.h"
#include "Engine/Tree/Component.h"

namespace engine {

class Renderer;
class Template;

// Whether a search also looks at the inactive nodes below its start. The start itself always counts.
enum class Inactive { Skip, Include };

// One object of the tree: a name, a place, children and components. Its parent owns it; World::Root() owns them all.
// Hooks may change the tree, so walk by index where the loop's body runs any.
class Node final : public Object {
 public:
  explicit Node(std::string name);
  ~Node() override;

  const std::string& Name() const { return name; }
  void SetName(std::string value) { name = std::move(value); }
  int Id() const { return id; }
  // The names from the root down, joined by "/".
  std::string Path() const;
  // The template that this node is the root of a copy of, if any.
  const Template* Source() const { return source; }

  bool IsActiveSelf() const { return activeSelf; }
  // This node and all above it are active.
  bool IsActive() const { return activeInTree; }
  // Runs the hooks of the whole subtree before it returns; an unchanged flag runs nothing.
  void SetActive(bool active);
  // Disables it and takes it out of its parent at once; the memory goes at the end of the frame.
  void Destroy();
  void DestroyChildren();

  // Which cameras see it: an index made by LayerNamed.
  int Layer() const { return layer; }
  void SetLayer(int value, bool withChildren = false);

  Node* Parent() const { return parent; }
  const std::vector<std::unique_ptr<Node>>& Children() const { return children; }
  int ChildCount() const { return static_cast<int>(children.size()); }
  Node& Child(int index) const { return *children.at(index); }
  Node* FindChild(std::string_view childName) const;
  // "a/b" is a node b somewhere below a node a somewhere below this one; the nearest wins. ".." goes up, "." stays.
  Node* Find(std::string_view path) const;
  bool IsAtOrBelow(const Node& ancestor) const;
  // A new, empty last child on this node's layer.
  Node& AddChild(std::string childName, bool active = true);
  // Becomes the last child. The local place is kept unless the world place is asked for.
  void SetParent(Node& newParent, bool keepWorldPlace = false);
  int SiblingIndex() const;
  // Clamped, so a large one means "last".
  void SetSiblingIndex(int index);
  // Grows from parent to child and from sibling to sibling, over the whole world.
  uint32_t TreeOrder() const;

  // On an active node Created and Enabled run before this returns.
  template <class T, class... Args>
  T& Add(Args&&... args) {
    return static_cast<T&>(Attach(Component::Make<T>(std::forward<Args>(args)...)));
  }
  Component& Attach(std::unique_ptr<Component> component);
  const std::vector<std::unique_ptr<Component>>& Components() const { return components; }

  // T is a class, a base class or an interface. All searches go in template order and include this node.
  template <class T>
  T* Get() const {
    for (const auto& component : components) {
      if (auto* found = dynamic_cast<T*>(component.get())) return found;
    }
    return nullptr;
  }
  template <class T>
  T* GetAbove() const {
    for (const Node* at = this; at; at = at->parent) {
      if (T* found = at->Get<T>()) return found;
    }
    return nullptr;
  }
  template <class T>
  T* GetBelow(Inactive inactive = Inactive::Skip) const {
    if (T* found = Get<T>()) return found;
    for (const auto& child : children) {
      if (!child->activeSelf && inactive == Inactive::Skip) continue;
      if (T* found = child->GetBelow<T>(inactive)) return found;
    }
    return nullptr;
  }
  template <class T>
  std::vector<T*> GetAll() const {
    std::vector<T*> all;
    Collect(all);
    return all;
  }
  template <class T>
  std::vector<T*> GetAllBelow(Inactive inactive = Inactive::Skip) const {
    std::vector<T*> all;
    Visit([&all](const Node& node) { node.Collect(all); }, inactive);
    return all;
  }
  // Calls `visit(Node&)` for this node and all below, parents first. It must not change the tree.
  template <class Visitor>
  void Visit(Visitor&& visit, Inactive inactive = Inactive::Include) const {
    visit(const_cast<Node&>(*this));
    for (const auto& child : children) {
      if (child->activeSelf || inactive == Inactive::Include) child->Visit(visit, inactive);
    }
  }

  Vec3 LocalPosition() const { return position; }
  void SetLocalPosition(Vec3 value) {
    position = value;
    Moved();
  }
  Vec3 LocalScale() const { return scale; }
  void SetLocalScale(Vec3 value) {
    scale = value;
    Moved();
  }
  Quat LocalRotation() const;
  void SetLocalRotation(Quat value);
  Vec3 LocalEuler() const { return ToEuler(LocalRotation()); }
  void SetLocalEuler(Vec3 degrees);
  // A turn about z alone: the cheap, usual case. Reads back as it was set.
  float LocalAngle() const { return flat ? angle : LocalEuler().z; }
  void SetLocalAngle(float degrees) {
    angle = degrees;
    flat = true;
    Moved();
  }

  // Computed when asked for, and kept until this node or one above it moves.
  const Mat4& WorldMatrix() const {
    if (stale) Refresh();
    return world;
  }
  // Changes whenever WorldMatrix does.
  uint32_t WorldStamp() const {
    if (stale) Refresh();
    return worldStamp;
  }
  Vec3 WorldPosition() const { return Vec3(WorldMatrix()[3]); }
  void SetWorldPosition(Vec3 value);
  Quat WorldRotation() const;
  void SetWorldRotation(Quat value);
  // The product of the scales above: exact unless a turned node stands below an unevenly scaled one.
  Vec3 WorldScale() const;
  Vec3 ToWorld(Vec3 localPoint) const;
  Vec3 ToLocal(Vec3 worldPoint) const;
  Vec3 DirectionToWorld(Vec3 localDirection) const;

  // For the pools. A copy is taken from BeginUse on, active or not, until EndUse or until it deactivates itself.
  void BeginUse();
  void EndUse() { taken = false; }
  bool IsTaken() const { return taken; }
  uint32_t UseNumber() const { return useNumber; }  // 0: never pooled

  // The first of its enabled renderers, which link themselves in: drawing finds them without a search by class.
  Renderer* renderers = nullptr;

 private:
  friend class Component;
  friend class Template;
  friend class World;

  template <class T>
  void Collect(std::vector<T*>& all) const {
    for (const auto& component : components) {
      if (auto* found = dynamic_cast<T*>(component.get())) all.push_back(found);
    }
  }
  void Moved() {
    if (!stale) MarkStale();
  }
  void MarkStale();
  void Refresh() const;
  void Adopt(std::unique_ptr<Node> child);
  std::unique_ptr<Node> Detach();
  void CreateAsleep();
  void Reconcile();
  void Spread(bool parentActive, std::vector<Component*>& touched);
  void TellTreeChanged();

  // What most frames touch stands first, in one cache line.
  Vec3 position{0}, scale{1};
  float angle = 0;
  mutable bool stale = true;  // then so is every node below
  bool flat = true;           // `angle` holds the rotation
  bool activeSelf = true, activeInTree = false;
  Node* parent = nullptr;

  mutable Mat4 world{1};
  mutable uint32_t worldStamp = 0, treeOrder = 0;
  Quat rotation{1, 0, 0, 0};
  int id;
  uint32_t useNumber = 0;
  uint8_t layer = 0;
  bool taken = false, ending = false;
  const Template* source = nullptr;
  std::vector<std::unique_ptr<Node>> children;
  std::vector<std::unique_ptr<Component>> components;
  std::string name;
};

// The index of a layer, given out at the name's first use; "default" is 0 and there are 32.
int LayerNamed(std::string_view name);

// A Ref to something in a pooled copy that also reads as none once that copy has gone back, even if it is out again.
template <class T>
class Use {
 public:
  Use() = default;
  Use(std::nullptr_t) {}
  Use(T* thing) : target(thing) {
    if (!target) return;
    if constexpr (std::is_same_v<std::remove_const_t<T>, Node>) {
      copy = thing;
    } else {
      copy = &dynamic_cast<const Component&>(*thing).GetNode();
    }
    while (copy && copy->UseNumber() == 0) copy = copy->Parent();
    if (copy) useNumber = copy->UseNumber();
  }

  T* Get() const {
    return useNumber == 0 || (copy && copy->IsTaken() && copy->UseNumber() == useNumber) ? target.Get() : nullptr;
  }
  operator T*() const { return Get(); }
  T* operator->() const { return &**this; }
  T& operator*() const {
    if (!Get()) detail::ThrowMissingObject();
    return *target;
  }

 private:
  Ref<T> target;
  Ref<const Node> copy;
  uint32_t useNumber = 0;
};

}  // namespace engine
