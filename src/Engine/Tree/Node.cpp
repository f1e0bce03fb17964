/*
 * Keeps flags, ownership and component hooks in step while the tree changes. Switching or moving a
 * node settles its flags and links before hooks run, because a hook may change the tree again;
 * Component::Reconcile then acts on the flags found at its turn. Destroying marks the subtree as
 * ending, runs its last hooks and only then unlinks it. Ownership passes through Detach to Adopt
 * or to Scheduler::Doom.
 */
#include "Engine/Tree/Node.h"

#include <algorithm>

#include "Engine/Core/Log.h"
#include "Engine/Tree/Scheduler.h"
#include "Engine/Tree/World.h"

namespace engine {
namespace {

// The components whose hooks are about to run. Hooks start walks of their own, so all share one stack, and a hook that
// changes the tree cannot derail a walk: what it destroys stays in memory until the frame ends.
class Touched {
 public:
  ~Touched() { stack.resize(first); }

  template <class Action>
  void ForEach(Action action) {
    // The end is fixed first: a nested walk appends above it and removes its part again. Indices
    // are used because that appending may reallocate the vector.
    for (size_t i = first, end = stack.size(); i < end; ++i) action(*stack[i]);
  }
  void AddAll(const Node& node) {
    for (const auto& component : node.Components()) stack.push_back(component.get());
  }

  static inline std::vector<Component*> stack;

 private:
  size_t first = stack.size();
};

// Level by level, so that the nearest match wins.
Node* FindAtDepth(const Node& node, int depth, std::string_view name, std::string_view rest, bool& goesDeeper) {
  for (const auto& child : node.Children()) {
    Node* found = nullptr;
    if (depth > 0) {
      found = FindAtDepth(*child, depth - 1, name, rest, goesDeeper);
    } else {
      goesDeeper |= child->ChildCount() > 0;
      // If the rest of the path fails below this match, the loop goes on to the next node of the
      // same name.
      if (child->Name() == name) found = child->Find(rest);
    }
    if (found) return found;
  }
  return nullptr;
}

}  // namespace

Node::Node(std::string name) : name(std::move(name)) {
  static int lastId = 0;
  id = ++lastId;
}

Node::~Node() = default;

std::string Node::Path() const { return parent && !parent->name.empty() ? parent->Path() + "/" + name : name; }

void Node::SetActive(bool active) {
  if (activeSelf == active || ending || this == &World::Root()) return;
  // A hook may give this copy back and let it out again. The number then differs, and the new use
  // must not be ended here.
  const uint32_t use = useNumber;
  activeSelf = active;
  Reconcile();
  if (!activeSelf && useNumber == use) EndUse();
  if (parent) parent->TellTreeChanged();
}

void Node::Reconcile() {
  const bool parentActive = parent && parent->activeInTree;
  if (activeInTree == (activeSelf && parentActive)) return;
  Touched touched;
  Spread(parentActive, Touched::stack);
  touched.ForEach([](Component& component) {
    // An earlier Created may have switched this node off again, so the flag is read at each
    // component's turn.
    if (component.node->activeInTree) component.Create();
  });
  touched.ForEach([](Component& component) { component.Reconcile(); });
}

void Node::Spread(bool parentActive, std::vector<Component*>& touched) {
  // Unchanged here means unchanged below. A child that is switched off thus keeps its whole
  // subtree out when its parent becomes active.
  if (activeInTree == (activeSelf && parentActive)) return;
  activeInTree = !activeInTree;
  ++Scheduler::Instance().structureVersion;
  for (const auto& component : components) touched.push_back(component.get());
  for (const auto& child : children) child->Spread(activeInTree, touched);
}

// Runs Created without Enabled, so that a later activation finds `created` set. Inactive nodes
// below the start are left for their own activation.
void Node::CreateAsleep() {
  Touched touched;
  Visit([&touched](Node& node) { touched.AddAll(node); }, Inactive::Skip);
  touched.ForEach([](Component& component) { component.Create(); });
}

void Node::Destroy() {
  if (ending || !parent) return;
  // Set on the whole subtree before any hook runs, so that a hook's SetActive, SetParent or
  // Destroy on these nodes returns at once.
  Visit([](Node& node) { node.ending = true; });
  activeSelf = false;
  Reconcile();

  // Collected after the Disabled hooks, so that components which they added are ended too.
  Touched touched;
  Visit([&touched](Node& node) { touched.AddAll(node); });
  touched.ForEach([](Component& component) { component.End(); });
  Visit([](Node& node) {
    for (const auto& component : node.components) component->EndLifetime();
    node.EndLifetime();
    // Set again because the hooks may have added children since the first pass.
    node.ending = true;
    node.taken = false;
  });
  Node& oldParent = *parent;
  Scheduler::Instance().Doom(Detach());
  oldParent.TellTreeChanged();
}

void Node::DestroyChildren() {
  // A hook may remove siblings as well. If destroying the last of 5 leaves only 2, the next index
  // is min(4, 2) - 1 = 1, which is still in range.
  for (size_t i = children.size(); i > 0; i = std::min(i - 1, children.size())) children[i - 1]->Destroy();
}

void Node::SetLayer(int value, bool withChildren) {
  layer = static_cast<uint8_t>(value);
  if (withChildren) Visit([this](Node& node) { node.layer = layer; });
  ++Scheduler::Instance().structureVersion;
}

Node* Node::FindChild(std::string_view childName) const {
  for (const auto& child : children) {
    if (child->name == childName) return child.get();
  }
  return nullptr;
}

Node* Node::Find(std::string_view path) const {
  constexpr size_t kLongestPath = 2048;  // every step of a path takes stack
  if (path.size() > kLongestPath) return nullptr;
  if (path.empty()) return const_cast<Node*>(this);
  const size_t slash = path.find('/');
  const std::string_view first = path.substr(0, slash), rest = slash == path.npos ? "" : path.substr(slash + 1);
  if (first.empty() || first == ".") return Find(rest);
  if (first == "..") return parent ? parent->Find(rest) : nullptr;

  bool goesDeeper = true;
  // Each pass looks one level deeper and sets the flag again if a node on that level has children,
  // so the search ends after the deepest level.
  for (int depth = 0; std::exchange(goesDeeper, false); ++depth) {
    if (Node* found = FindAtDepth(*this, depth, first, rest, goesDeeper)) return found;
  }
  return nullptr;
}

bool Node::IsAtOrBelow(const Node& ancestor) const {
  return this == &ancestor || (parent && parent->IsAtOrBelow(ancestor));
}

Node& Node::AddChild(std::string childName, bool active) {
  auto owned = std::make_unique<Node>(std::move(childName));
  Node& child = *owned;
  child.layer = layer;
  child.activeSelf = active;
  // Set without Reconcile: a new node has no components and so no hooks to run.
  child.activeInTree = active && activeInTree;
  Adopt(std::move(owned));
  TellTreeChanged();
  return child;
}

void Node::SetParent(Node& newParent, bool keepWorldPlace) {
  if (&newParent == parent || ending || !parent) return;
  // Below itself, a node would be owned by its own subtree and cut off from the root.
  if (newParent.IsAtOrBelow(*this)) return LogError(Path(), " cannot become a child of ", newParent.Path());
  if (newParent.ending) return Destroy();

  // Read before Detach, while the old parent still counts.
  const Vec3 worldPosition = WorldPosition(), worldScale = WorldScale();
  const Quat worldRotation = WorldRotation();
  Node& oldParent = *parent;
  newParent.Adopt(Detach());
  if (keepWorldPlace) {
    const Vec3 above = newParent.WorldScale();
    // World scale 2 below a parent at 4 gives a local 0.5. With a 0 above there is no such
    // quotient, and the local scale stays.
    if (above.x != 0 && above.y != 0 && above.z != 0) SetLocalScale(worldScale / above);
    SetWorldPosition(worldPosition);
    SetWorldRotation(worldRotation);
  }
  Reconcile();
  oldParent.TellTreeChanged();
  newParent.TellTreeChanged();
  TellTreeChanged();
}

void Node::Adopt(std::unique_ptr<Node> child) {
  child->parent = this;
  child->Moved();
  children.push_back(std::move(child));
  ++Scheduler::Instance().structureVersion;
}

// Needs a parent. The caller takes over the ownership, and the active flags stay as they were
// until a Reconcile.
std::unique_ptr<Node> Node::Detach() {
  const auto own = parent->children.begin() + SiblingIndex();
  std::unique_ptr<Node> self = std::move(*own);
  parent->children.erase(own);
  parent = nullptr;
  ++Scheduler::Instance().structureVersion;
  return self;
}

int Node::SiblingIndex() const {
  // Searches from the back, so the last child is found at once. Index 0 is the answer when no
  // other fits.
  int index = parent ? parent->ChildCount() - 1 : 0;
  while (index > 0 && parent->children[index].get() != this) --index;
  return index;
}

void Node::SetSiblingIndex(int index) {
  if (!parent) return;
  const auto from = parent->children.begin() + SiblingIndex();
  const auto to = parent->children.begin() + std::clamp(index, 0, parent->ChildCount() - 1);
  if (from == to) return;
  // Moving A in A B C D to index 2 gives B C A D; moving D to index 1 gives A D B C.
  from < to ? std::rotate(from, from + 1, to + 1) : std::rotate(to, from, from + 1);
  ++Scheduler::Instance().structureVersion;
  parent->TellTreeChanged();
}

uint32_t Node::TreeOrder() const {
  static uint64_t numberedAt = 0;
  // The first question after a change numbers the whole world in one walk; later ones just read. A
  // node outside the root's tree keeps its old number.
  if (std::exchange(numberedAt, World::StructureVersion()) != World::StructureVersion()) {
    uint32_t next = 0;
    World::Root().Visit([&next](Node& node) { node.treeOrder = next++; });
  }
  return treeOrder;
}

Component& Node::Attach(std::unique_ptr<Component> owned) {
  static uint32_t lastSerial = 0;
  Component& component = *owned;
  component.node = this;
  component.serial = ++lastSerial;
  components.push_back(std::move(owned));
  // The component is linked and stored by now, since its hooks may use the node or destroy the
  // component.
  component.Reconcile();
  return component;
}

void Node::TellTreeChanged() {
  for (size_t i = 0; i < components.size(); ++i) {
    if (components[i]->created && !ending) CallHook(*components[i], &Component::TreeChanged);
  }
}

void Node::BeginUse() {
  // Starts at 1, as 0 means never pooled. A Use from an earlier round no longer matches and reads
  // as none.
  ++useNumber;
  taken = true;
}

int LayerNamed(std::string_view name) {
  static std::vector<std::string> names{"default"};
  // An index is a position in this list, from which no name is removed, so it stays valid. When
  // the list is full, a new name falls back to 0.
  const auto found = std::find(names.begin(), names.end(), name);
  if (found != names.end()) return static_cast<int>(found - names.begin());
  if (names.size() == 32) {
    LogError("There is no room for the layer \"", name, "\"");
    return 0;
  }
  names.emplace_back(name);
  return static_cast<int>(names.size()) - 1;
}

}  // namespace engine
