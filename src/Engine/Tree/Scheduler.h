#pragma once

#include <memory>
#include <string>
#include <vector>

#include "Engine/Core/Log.h"
#include "Engine/Core/Running.h"
#include "Engine/Tree/Component.h"

namespace engine {

// The tree's private bookkeeping: who gets which hook in which order, and what is to be freed when the frame ends.
class Scheduler {
 public:
  static Scheduler& Instance();

  // A component that stops running is skipped, and dropped from the lists when the frame ends.
  void Enlist(Component& component);
  void NoteStopped() { anyStopped = true; }
  void RunFrameHooks();
  void RunAnimateHooks();
  void RunLateHooks();

  void Doom(std::unique_ptr<Object> object) { doomed.push_back(std::move(object)); }
  void FreeDoomed();

  uint64_t structureVersion = 1;

 private:
  Scheduler();

  struct List {
    std::vector<Component*> sorted, joining;
  };

  void Merge(Component::Phase phase);
  void RunStarts();
  // For the log: the path and class of a component, also of one that this frame has destroyed.
  std::string NameOf(Lifetime who) const;
  template <Component::Phase kPhase, void (Component::*kHook)()>
  void Run();

  List lists[Component::kPhaseCount];
  std::vector<std::unique_ptr<Object>> doomed;
  bool anyStopped = false;
};

template <class... Args>
void CallHook(Component& component, void (Component::*hook)(Args...), Args... args) {
  const Running running(component.GetLifetime());
  try {
    (component.*hook)(args...);
  } catch (...) {
    LogException("In a hook");
  }
}

// Lets every waiting routine look whether it can go on.
void ResumeRoutines();

}  // namespace engine
