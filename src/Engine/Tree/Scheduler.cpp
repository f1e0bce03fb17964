/*
 * Keeps a list of components in calling order for each phase of a frame, and the objects that wait
 * to be freed. Enlist puts a component into a phase's joining list; Run first gives out the
 * pending starts, then merges the joining list into the sorted one and calls the hooks from there.
 * A hook may therefore enlist others while the loop runs. The lists hold bare pointers, so
 * FreeDoomed takes out the stopped components before it frees anything.
 */
#include "Engine/Tree/Scheduler.h"

#include <algorithm>
#include <tuple>

#include "Engine/Core/Log.h"
#include "Engine/Describe/ClassInfo.h"
#include "Engine/Tree/Node.h"
#include "Engine/Tree/World.h"

namespace engine {

// Never destroyed, like the world it serves.
Scheduler& Scheduler::Instance() {
  static auto* scheduler = new Scheduler;
  return *scheduler;
}

Scheduler::Scheduler() {
  Running::nameOf = [](Lifetime who) { return Instance().NameOf(who); };
}

std::string Scheduler::NameOf(Lifetime who) const {
  const Component* found = nullptr;
  const auto look = [&](const Node& node) {
    for (const auto& component : node.Components()) {
      if (component->GetLifetime() == who) found = component.get();
    }
  };
  World::Root().Visit(look);
  for (const auto& object : doomed) {
    if (const auto* node = dynamic_cast<const Node*>(object.get())) node->Visit(look);
    if (object && object->GetLifetime() == who) found = dynamic_cast<const Component*>(object.get());
  }
  if (!found) return {};
  const ClassInfo* info = ClassInfo::Of(*found);
  return info ? Concat(found->GetNode().Path(), ", ", info->name) : found->GetNode().Path();
}

void Scheduler::Enlist(Component& component) {
  // With phases 0b101 and listed 0b001 just bit 2 is missing, so enlisting again never lists a
  // component twice.
  const int missing = component.phases & ~component.listed;
  for (int phase = 0; phase < Component::kPhaseCount; ++phase) {
    if (missing >> phase & 1) lists[phase].joining.push_back(&component);
  }
  component.listed |= missing;
}

void Scheduler::Merge(Component::Phase phase) {
  auto& [sorted, joining] = lists[phase];
  if (joining.empty()) return;
  const auto before = [phase](const Component* a, const Component* b) {
    if (phase == Component::kLate) return std::tie(a->lateOrder, a->serial) < std::tie(b->lateOrder, b->serial);
    return std::tie(a->frameOrder, a->serial) < std::tie(b->frameOrder, b->serial);
  };
  std::sort(joining.begin(), joining.end(), before);

  // From the back, in place: std::inplace_merge would allocate.
  size_t old = sorted.size();
  sorted.resize(old + joining.size());
  // Sorted 1, 4 and joining 2, 3 move the 4 to the end, then put 3 and 2 before it. The 1 is in
  // its place already, so the loop can end once joining is empty.
  for (size_t to = sorted.size(); !joining.empty();) {
    if (old > 0 && before(joining.back(), sorted[old - 1])) {
      sorted[--to] = sorted[--old];
    } else {
      sorted[--to] = joining.back();
      joining.pop_back();
    }
  }
}

void Scheduler::RunStarts() {
  constexpr int kBit = 1 << Component::kStart;
  List& starts = lists[Component::kStart];
  // A start may enlist further components, so this goes on until none joins.
  while (!starts.joining.empty()) {
    Merge(Component::kStart);
    for (Component* component : starts.sorted) {
      // One that is not running leaves the list but keeps its phase bit, so enlisting it again
      // still brings it its start.
      component->listed &= ~kBit;
      if (!component->running) continue;
      component->phases &= ~kBit;
      CallHook(*component, &Component::Started);
    }
    starts.sorted.clear();
  }
}

template <Component::Phase kPhase, void (Component::*kHook)()>
void Scheduler::Run() {
  RunStarts();
  Merge(kPhase);
  for (Component* component : lists[kPhase].sorted) {
    // One that was switched off before its start and is on again since then is listed here, but has yet to start.
    if (component->running && !(component->phases >> Component::kStart & 1)) CallHook(*component, kHook);
  }
}

void Scheduler::RunFrameHooks() { Run<Component::kFrame, &Component::Frame>(); }
void Scheduler::RunAnimateHooks() { Run<Component::kAnimate, &Component::Animate>(); }
void Scheduler::RunLateHooks() { Run<Component::kLate, &Component::LateFrame>(); }

void Scheduler::FreeDoomed() {
  if (std::exchange(anyStopped, false)) {
    for (int phase = 0; phase < Component::kPhaseCount; ++phase) {
      const auto leaves = [phase](Component* component) {
        // With its bit cleared, Enlist can list it again later. One that is running again by now
        // keeps its place.
        if (!component->running) component->listed &= ~(1 << phase);
        return !component->running;
      };
      std::erase_if(lists[phase].sorted, leaves);
      std::erase_if(lists[phase].joining, leaves);
    }
  }
  // What a destructor dooms in its turn is still listed, and waits for the next frame.
  const size_t count = doomed.size();
  // The slot is emptied before the destructor runs, because that may call Doom and make the vector
  // move its elements.
  for (size_t i = 0; i < count; ++i) std::exchange(doomed[i], nullptr).reset();
  doomed.erase(doomed.begin(), doomed.begin() + count);
}

}  // namespace engine
