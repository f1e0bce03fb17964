/*
 * Times small pieces of the engine and its utilities: notifying observers, stepping tweens,
 * refilling and searching prefab pools, and formatting text. Each benchmark builds its subject,
 * below the world's root where it needs nodes, and hands one round of work to Measure. That runs
 * the round once untimed, then in the timed loop with allocations counted, and resets the world
 * before the next case.
 */
#include <benchmark/benchmark.h>

#include <numeric>

#include "AllocationCounter.h"
#include "Engine/Animation/Tween.h"
#include "Engine/Tree/World.h"
#include "Utilities/Notification/Observer.h"
#include "Utilities/Prefabs/PrefabPooler.h"
#include "Utilities/Prefabs/PrefabPoolerComp.h"
#include "Utilities/Text/BigNumToString.h"
#include "Utilities/Text/Format.h"

namespace {

using engine::World;

constexpr float kFrame = 1 / 60.0f;

// After one round in which buffers may grow.
template <class Round>
void Measure(benchmark::State& state, Round round) {
  round();
  const AllocationCounter allocations;
  for (auto _ : state) round();
  // Read after the loop, when state.iterations() holds the number of rounds really run.
  state.counters["allocations"] = allocations.Per(state.iterations());
  // Runs before the calling benchmark returns, while the locals its components refer to, such as
  // gold and redraws, still exist.
  World::Reset();
}

struct GoldLabel : Observer {
  GoldLabel(Refresher& gold, int& redraws) : gold(gold), redraws(redraws) {}
  Refresher* refresher() override { return &gold; }
  void OnChanged() override { ++redraws; }

  Refresher& gold;
  int& redraws;
};

struct Cell : engine::Component, IPrefabInitializable {
  void Initialize(const engine::Value& value) override { benchmark::DoNotOptimize(value.As<int>()); }
};

// A frame in which 1,000 observers are notified so many times, and then redraw.
void ThousandObservers(benchmark::State& state) {
  Refresher gold;
  int redraws = 0, lastFrameRedraws = 0;
  for (int i = 0; i < 1000; ++i) World::Root().AddChild("label").Add<GoldLabel>(gold, redraws);
  Measure(state, [&] {
    // Cleared each round, so the reported figure belongs to the last frame alone: 1,000 means one
    // redraw a label, however many firings there were.
    redraws = 0;
    for (int i = 0; i < state.range(0); ++i) gold.Invoke();
    World::Step(kFrame);
    lastFrameRedraws = redraws;
  });
  state.counters["redraws"] = lastFrameRedraws;
}
BENCHMARK(ThousandObservers)->ArgName("firings")->Arg(0)->Arg(1)->Arg(5);

void ThousandTweens(benchmark::State& state) {
  using engine::Tween;
  // Looping forever keeps the tweens running for however many frames the library chooses to time.
  for (int i = 0; i < 1000; ++i) Tween::Scale(World::Root().AddChild("dot"), 2, 1).SetLoops(Tween::kForever);
  Measure(state, [] { World::Step(kFrame); });
}
BENCHMARK(ThousandTweens);

void RefillFiftyCells(benchmark::State& state) {
  const auto prefab = engine::Template::FromText("cell", "{}");
  PrefabPooler list;
  list.prefab = prefab.get();
  list.parent = &World::Root();
  // The template is empty, so each pooled node gets by hand the component that takes its value.
  for (engine::Node* cell : list.Add_To_Pool(50)) cell->Add<Cell>();
  std::vector<int> values(50);
  std::iota(values.begin(), values.end(), 0);
  Measure(state, [&] { list.ClearAndPool(values); });
}
BENCHMARK(RefillFiftyCells);

void ObtainBehindHundredInUse(benchmark::State& state) {
  const auto prefab = engine::Template::FromText("spark", "{}");
  auto& pool = World::Root().AddChild("pool").Add<PrefabPoolerComp>();
  pool.prefab = prefab.get();
  // One more than the hundred taken below, which leaves a single spare for the measured round.
  for (engine::Node* spark : pool.Add_To_Pool(101)) spark->Add<Cell>();
  for (int i = 0; i < 100; ++i) pool.Obtain(i);
  // The node is switched off at once, so nodes in use don't pile up from round to round.
  Measure(state, [&] { pool.Obtain(7).SetActive(false); });
}
BENCHMARK(ObtainBehindHundredInUse);

void FormatLabel(benchmark::State& state) {
  Measure(state, [] { benchmark::DoNotOptimize(Format("{0:N0} {1:0.#%}", 12345, 0.125f)); });
}
BENCHMARK(FormatLabel);

void BigNumberLabel(benchmark::State& state) {
  Measure(state, [] { benchmark::DoNotOptimize(BigNumToString::ToString_BigNum(1.2345e40)); });
}
BENCHMARK(BigNumberLabel);

}  // namespace
