#include "AllocationCounter.h"

#include <cstdlib>
#include <new>

namespace {
thread_local int64_t total = 0;
}

int64_t AllocationCounter::Total() { return total; }

// The forms for arrays and without exceptions end in these.
void* operator new(size_t size) {
  ++total;
  if (void* memory = std::malloc(size ? size : 1)) return memory;
  throw std::bad_alloc();
}

void operator delete(void* memory) noexcept { std::free(memory); }
