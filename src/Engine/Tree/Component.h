#pragma once

#include <concepts>
#include <cstdint>
#include <memory>

#include "Engine/Core/Object.h"
#include "Engine/Tree/EngineSteps.h"
#include "Engine/Tree/Routine.h"

namespace engine {

class Node;
template <class T>
class Class;

// What a node can do. The node owns it; a subclass overrides the hooks that it needs and pays for no others.
// Any hook may deactivate or destroy its own node, and an exception ends only that hook.
class Component : public Object {
 public:
  // A class hides these with another step to run earlier or later; equals run in the order they were made.
  static constexpr int kFrameOrder = FrameStep::kUsual;
  static constexpr int kLateOrder = LateStep::kUsual;

  static void Describe(Class<Component>& c);

  // Not yet usable in a constructor.
  Node& GetNode() const { return *node; }

  // Its own switch, apart from the node's.
  bool IsEnabled() const { return enabled; }
  void SetEnabled(bool value);
  // Between Enabled and Disabled: switched on, on a node that is active in the tree.
  bool IsActiveAndEnabled() const { return running; }
  // Takes this one component off its node, as Node::Destroy does with a whole node.
  void Destroy();

  // Runs the routine to its first wait. It ends when the node is deactivated; on an inactive node it is refused.
  RoutineHandle StartRoutine(Routine routine);
  // The same, but it goes on only when its handle's Step is called, and it may start on an inactive node.
  RoutineHandle StartRoutineByHand(Routine routine);
  void StopAllRoutines();

  // Once, when the node is first active or is made asleep; for a whole subtree before any of its Enabled.
  virtual void Created() {}
  virtual void Enabled() {}
  // Once, before the first Frame or LateFrame.
  virtual void Started() {}
  virtual void Frame() {}
  // After the routines: for what plays by itself, such as animators and skeletons.
  virtual void Animate() {}
  virtual void LateFrame() {}
  virtual void Disabled() {}
  // Only after Created.
  virtual void Destroyed() {}
  virtual void Paused(bool paused) {}
  virtual void Focused(bool focused) {}
  // The node has a new parent, or one of its children came, went, moved in the order or was switched.
  virtual void TreeChanged() {}
  // Described fields were written behind the class's back, by a clip for instance.
  virtual void FieldsChanged() {}

  template <class T, class... Args>
  static std::unique_ptr<T> Make(Args&&... args) {
    auto component = std::make_unique<T>(std::forward<Args>(args)...);
    using Hook = void (Component::*)();
    const auto bit = [](bool inherited, int phase) { return inherited ? 0 : 1 << phase; };
    Component& base = *component;
    base.phases = bit(
                      requires { requires std::same_as<decltype(&T::Frame), Hook>; }, kFrame) |
                  bit(
                      requires { requires std::same_as<decltype(&T::Animate), Hook>; }, kAnimate) |
                  bit(
                      requires { requires std::same_as<decltype(&T::LateFrame), Hook>; }, kLate) |
                  bit(
                      requires { requires std::same_as<decltype(&T::Started), Hook>; }, kStart);
    base.frameOrder = T::kFrameOrder;
    base.lateOrder = T::kLateOrder;
    return component;
  }

 private:
  friend class Node;
  friend class Scheduler;
  friend class detail::RoutineChain;
  enum Phase { kFrame, kAnimate, kLate, kStart, kPhaseCount };

  void Create();
  void Reconcile();
  void End();

  Node* node = nullptr;
  bool running = false, enabled = true, created = false, ending = false;
  uint8_t phases = 0;  // a bit for each Phase that it takes part in
  uint8_t listed = 0;  // … and for each whose list holds it now
  int16_t frameOrder = 0, lateOrder = 0;
  uint16_t routineCount = 0;
  uint32_t serial = 0;
};

}  // namespace engine
