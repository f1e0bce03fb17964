/*
 * Keeps the listeners of events and calls them. Dispatch copies the list into a snapshot from a
 * shared stack, one level for each nested firing, and walks the copy, so listeners may change the
 * event meanwhile. Gone listeners are swept out when an event fires or its list is about to grow,
 * so queries have to skip them.
 */
#include "Engine/Core/Event.h"

#include <algorithm>

#include "Engine/Core/Firings.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/Running.h"

namespace engine {
namespace {

using detail::Listener;
using detail::Listeners;

void EraseLast(Listeners& listeners, const Listener& listener) {
  const auto last =
      std::find_if(listeners.rbegin(), listeners.rend(), [&](const Listener& other) { return other.SameAs(listener); });
  // The base of a reverse iterator lies one past its element, hence the step before erasing.
  if (last != listeners.rend()) listeners.erase(std::next(last).base());
}

void EraseGone(Listeners& listeners) {
  std::erase_if(listeners, [](const Listener& listener) { return listener.IsGone(); });
}

// One snapshot for each firing that is under way, the innermost last. They keep their memory between firings.
struct Snapshots {
  // Held by pointer, because a nested firing may grow this vector while outer firings still refer
  // to their own lists.
  std::vector<std::unique_ptr<Listeners>> byDepth;
  size_t depth = 0;
};

// Never destroyed: static objects may end in any order.
Snapshots& Firings() {
  static auto* snapshots = new Snapshots;
  return *snapshots;
}

}  // namespace

void detail::StrikeFromFirings(Lifetime object) {
  Snapshots& snapshots = Firings();
  for (size_t depth = 0; depth < snapshots.depth; ++depth) {
    for (Listener& listener : *snapshots.byDepth[depth]) {
      // Only the call is cleared: erasing would shift the list under the Dispatch that is walking
      // it.
      if (listener.lifetime == object) listener.call = nullptr;
    }
  }
}

void detail::EventBase::Clear() {
  if (listeners) listeners->clear();
}

size_t detail::EventBase::ListenerCount() const {
  if (!listeners) return 0;
  return std::count_if(listeners->begin(), listeners->end(), [](const Listener& one) { return !one.IsGone(); });
}

void detail::EventBase::Append(Listener listener) {
  if (!listeners) listeners = std::make_shared<Listeners>();
  if (listeners->size() == listeners->capacity()) EraseGone(*listeners);  // an event that never fires must not grow
  listeners->push_back(std::move(listener));
}

void detail::EventBase::DropLast(const Listener& listener) {
  if (listeners) EraseLast(*listeners, listener);
}

void detail::EventBase::DropAll(const void* object) {
  if (listeners) std::erase_if(*listeners, [object](const Listener& listener) { return listener.owner == object; });
}

bool detail::EventBase::Has(const Listener& listener) const {
  return listeners && std::any_of(listeners->begin(), listeners->end(),
                                  [&](const Listener& other) { return other.SameAs(listener) && !other.IsGone(); });
}

// Needs `listeners` to be set; Invoke returns early when it is not.
void detail::EventBase::Dispatch(void (*callOne)(const Listener&, void*), void* arguments) const {
  Snapshots& snapshots = Firings();
  if (snapshots.depth == snapshots.byDepth.size()) snapshots.byDepth.push_back(std::make_unique<Listeners>());
  Listeners& snapshot = *snapshots.byDepth[snapshots.depth++];

  EraseGone(*listeners);
  snapshot = *listeners;  // from here on the event itself may be changed or destroyed
  for (const Listener& listener : snapshot) {
    const Running running(listener.lifetime);
    try {
      // Null when the object was struck after the snapshot was taken.
      if (listener.call) callOne(listener, arguments);
    } catch (...) {
      // Caught here so that the remaining listeners are still called and the depth is counted back
      // down.
      LogException("In a listener");
    }
  }
  // Lets go of the closures but keeps the capacity. The level is given back only afterwards, so a
  // firing started by a closure's destructor takes the next one.
  snapshot.clear();
  --snapshots.depth;
}

void Subscriptions::Clear() {
  for (const auto& [event, listener] : entries) {
    // The weak pointer is empty once the event has been destroyed, and there is nothing left to
    // remove.
    if (const auto listeners = event.lock()) EraseLast(*listeners, listener);
  }
  entries.clear();
}

}  // namespace engine
