/*
 * Measures a frame of many particle effects from the step of the world to the filled batch,
 * without submitting anything to the graphics chip. The effects, the draw list and the batch are
 * kept from frame to frame, so after the warm-up the loop shows the steady cost.
 */
#include <benchmark/benchmark.h>

#include "AllocationCounter.h"
#include "Engine/Assets/Template.h"
#include "Engine/Draw/Batch.h"
#include "Engine/Draw/Camera.h"
#include "Engine/Draw/DrawList.h"
#include "Engine/Particles/ParticleSystem.h"
#include "Engine/Tree/World.h"
#include "Presentation/Effects/EffectLoader.h"

using namespace engine;

namespace {

// As much as a busy fight may show, about 400 particles: stepped, sorted and batched. A hit that is over starts again.
void BusyFightOfEffects(benchmark::State& state) {
  std::vector<Node*> effects;
  // Eight copies of five effects make forty.
  for (int i = 0; i < 8; ++i) {
    for (const char* path : {"public/hit_Melee", "public/hit_Fire", "public/status_Stun", "public/shield",
                             "hero/008/hero_008_default_000"}) {
      effects.push_back(&EffectLoader::GetEffectPrefab(path)->Instantiate(World::Root()));
    }
  }
  const Camera& camera = World::Root().AddChild("camera").Add<Camera>();
  DrawList list;
  Batch batch;
  const auto frame = [&] {
    for (Node* effect : effects) effect->SetActive(true);
    World::Step(1.0f / 60);
    list.Gather(World::Root());
    list.Fill(batch, camera, 1);
  };
  // Ten seconds of game time, so that the lists have grown before anything is counted.
  for (int i = 0; i < 600; ++i) frame();

  int64_t particles = 0;
  const AllocationCounter allocations;
  for (auto _ : state) frame();
  // Read before the counters are filled, as building their map allocates too.
  const double allocated = allocations.Per(state.iterations());
  // A snapshot after the last frame, not an average. It must come before the reset, which destroys
  // the effects.
  for (const Node* effect : effects) particles += effect->Get<ParticleSystem>()->LiveCount();
  state.counters = {{"allocations", allocated}, {"particles", particles}, {"calls", batch.Calls().size()}};
  World::Reset();
}
BENCHMARK(BusyFightOfEffects)->Unit(benchmark::kMicrosecond);

}  // namespace
