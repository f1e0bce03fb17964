/*
 * Measures how long the data tables take to load in each of two forms, how much heap one loaded
 * copy keeps, and what single look-ups cost in time and allocations.
 */
#include <benchmark/benchmark.h>
#include <malloc.h>

#include "AllocationCounter.h"
#include "Data/Loading/TableLoader.h"
#include "Data/Tables.h"

namespace {

double HeapMegabytes() { return static_cast<double>(mallinfo2().uordblks) / (1 << 20); }

void Tables_Load(benchmark::State& state, data::TableForm form) {
  for (auto _ : state) benchmark::DoNotOptimize(data::ReadTables(form));
  // Read just before the copy that is kept, so whatever the timed loop left on the heap isn't
  // counted as part of it.
  const double before = HeapMegabytes();
  const auto kept = data::ReadTables(form);
  state.counters["MB kept"] = HeapMegabytes() - before;
}
BENCHMARK_CAPTURE(Tables_Load, plain, data::TableForm::PlainIfThere)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(Tables_Load, packed, data::TableForm::Packed)->Unit(benchmark::kMillisecond);

template <class LookUp>
void Tables_LookUp(benchmark::State& state, LookUp lookUp) {
  // One call beforehand keeps whatever a first look-up has to set up out of both time and count.
  lookUp();
  const AllocationCounter allocations;
  for (auto _ : state) benchmark::DoNotOptimize(lookUp());
  state.counters["allocations"] = allocations.Per(state.iterations());
}
BENCHMARK_CAPTURE(Tables_LookUp, row, [] { return data::character().Get_element("monster_007_bossArcherBee"); });
BENCHMARK_CAPTURE(Tables_LookUp, text, [] { return &data_language::Get_element("food_info", "food_012", "en"); });
BENCHMARK_CAPTURE(Tables_LookUp, damage, [] { return data::character().list()[0]->Get_damage(120, 25, 1); });

}  // namespace
