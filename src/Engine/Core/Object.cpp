#include "Engine/Core/Object.h"

#include <unistd.h>

#include <cassert>
#include <stdexcept>
#include <vector>

#include "Engine/Core/Firings.h"

namespace engine {
namespace {

uint32_t noSlots[1] = {0};

struct Slots {
  std::vector<uint32_t> generations{0};
  std::vector<uint32_t> free;
};

// Never destroyed: static objects may end in any order.
Slots& AllSlots() {
  static auto* slots = new Slots;
  return *slots;
}

}  // namespace

uint32_t* Lifetime::generations = noSlots;

Object::Object() {
  // The table of lifetimes has no lock. So no table row may hold an Object: a second thread reads those.
  assert(gettid() == getpid() && "an Object is made off the main thread");
  Slots& slots = AllSlots();
  if (slots.free.empty()) {
    lifetime.slot = static_cast<uint32_t>(slots.generations.size());
    slots.generations.push_back(1);
    Lifetime::generations = slots.generations.data();
  } else {
    lifetime.slot = slots.free.back();
    slots.free.pop_back();
  }
  lifetime.generation = slots.generations[lifetime.slot];
}

Object::~Object() {
  detail::StrikeFromFirings(lifetime);
  EndLifetime();
}

void Object::EndLifetime() {
  if (IsDestroyed()) return;
  ++Lifetime::generations[lifetime.slot];
  AllSlots().free.push_back(lifetime.slot);
}

void detail::ThrowMissingObject() { throw std::logic_error("a reference is not set, or its object was destroyed"); }

}  // namespace engine
