/*
 * Takes the one tree through a frame: Step advances the time, then alternates between the
 * Scheduler's hooks and the events that other systems join. What a hook destroys stays in memory
 * until the late hooks are done and is freed before OnLayout. SetPaused and SetFocused reach the
 * components directly, outside that order.
 */
#include "Engine/Tree/World.h"

#include "Engine/Core/Time.h"
#include "Engine/Tree/Node.h"
#include "Engine/Tree/Scheduler.h"

namespace engine {
namespace {

struct Events {
  Event<> input, animate, layout, reset;
};

Events& AllEvents() {
  static Events events;
  return events;
}

void TellAll(void (Component::*hook)(bool), bool value) {
  for (Component* component : World::Root().GetAllBelow<Component>()) {
    // Asked right before the call, since an earlier hook may have switched this one off.
    if (component->IsActiveAndEnabled()) CallHook(*component, hook, value);
  }
}

}  // namespace

// Never destroyed: when the process exits, the services that components would call are gone already.
Node& World::Root() {
  static Node* const root = [] {
    auto* node = new Node("");
    node->activeInTree = true;
    return node;
  }();
  return *root;
}

void World::Step(float seconds) {
  Scheduler& scheduler = Scheduler::Instance();
  Time::Advance(seconds);
  OnInput().Invoke();
  scheduler.RunFrameHooks();
  ResumeRoutines();
  scheduler.RunAnimateHooks();
  OnAnimate().Invoke();
  scheduler.RunLateHooks();
  scheduler.FreeDoomed();
  OnLayout().Invoke();
}

Event<>& World::OnInput() { return AllEvents().input; }
Event<>& World::OnAnimate() { return AllEvents().animate; }
Event<>& World::OnLayout() { return AllEvents().layout; }
Event<>& World::OnReset() { return AllEvents().reset; }

void World::SetPaused(bool paused) { TellAll(&Component::Paused, paused); }
void World::SetFocused(bool focused) { TellAll(&Component::Focused, focused); }

uint64_t World::StructureVersion() { return Scheduler::Instance().structureVersion; }

// FreeDoomed edits the lists that a frame's hook loops walk, so this must not run inside one. The
// root itself stays, which is why its own components are destroyed one by one.
void World::Reset() {
  Root().DestroyChildren();
  while (!Root().components.empty()) Root().components.back()->Destroy();
  Scheduler::Instance().FreeDoomed();
  Time::Reset();
  OnReset().Invoke();
}

}  // namespace engine
