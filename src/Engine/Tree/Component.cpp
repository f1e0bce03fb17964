#include "Engine/Tree/Component.h"

#include <algorithm>

#include "Engine/Describe/Describe.h"
#include "Engine/Tree/Node.h"
#include "Engine/Tree/Scheduler.h"

namespace engine {

void Component::Describe(Class<Component>& c) { MEMBERS(enabled); }

void Component::SetEnabled(bool value) {
  enabled = value;
  if (node) Reconcile();
}

void Component::Destroy() {
  if (ending || node->ending) return;
  End();
  EndLifetime();
  auto& siblings = node->components;
  const auto own = std::find_if(siblings.begin(), siblings.end(), [this](auto& other) { return other.get() == this; });
  Scheduler::Instance().Doom(std::move(*own));
  siblings.erase(own);
}

void Component::Create() {
  if (!ending && !std::exchange(created, true)) CallHook(*this, &Component::Created);
}

// Runs the hook, if any, that brings the component in line with the flags as they are now. Hooks change flags, so
// whoever changed one calls this instead of deciding on the hook beforehand.
void Component::Reconcile() {
  if (node->activeInTree) Create();
  const bool present = node->activeInTree && !ending;
  if (!present) StopAllRoutines();
  if (running == (present && enabled)) return;

  running = !running;
  if (running) {
    Scheduler::Instance().Enlist(*this);
    CallHook(*this, &Component::Enabled);
  } else {
    Scheduler::Instance().NoteStopped();
    CallHook(*this, &Component::Disabled);
  }
}

void Component::End() {
  if (std::exchange(ending, true)) return;
  Reconcile();
  if (created) CallHook(*this, &Component::Destroyed);
}

}  // namespace engine
