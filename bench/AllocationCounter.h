#pragma once

#include <cstdint>

// Counts this thread's calls of operator new from its own making on. The benchmarks replace that operator for it.
//
//   const AllocationCounter allocations;
//   for (auto _ : state) world.Step(1 / 60.0f);
//   state.counters["allocations"] = allocations.Per(state.iterations());
class AllocationCounter {
 public:
  int64_t Count() const { return Total() - start; }
  double Per(int64_t rounds) const { return static_cast<double>(Count()) / static_cast<double>(rounds); }

 private:
  static int64_t Total();

  int64_t start = Total();
};
