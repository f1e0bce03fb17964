/*
 * Measures the processor time and the allocations of a frame with sixty animated things in the
 * world, once with skinned heroes and once with plain animators. Each benchmark fills the world
 * and hands one frame's work to a shared loop, which warms up, measures and then empties the
 * world.
 */
#include <benchmark/benchmark.h>

#include "AllocationCounter.h"
#include "Engine/Animation/Animator.h"
#include "Engine/Animation/Skeleton.h"
#include "Engine/Assets/Template.h"
#include "Engine/Describe/JsonReader.h"
#include "Engine/Draw/Batch.h"
#include "Engine/Tree/World.h"
#include "Presentation/Animation/KervoAnimationHelper.h"

using namespace engine;

namespace {

constexpr int kCount = 60;
constexpr float kFrame = 1 / 60.0f;

// After two seconds of frames, in which the lists grow to their size.
void MeasureFrames(benchmark::State& state, auto frame) {
  for (int i = 0; i < 120; ++i) frame();
  // Made after the warm-up, so that growing lists are not counted in the allocations per frame.
  const AllocationCounter allocations;
  for (auto _ : state) frame();
  state.counters["allocations"] = allocations.Per(state.iterations());
  // Destroys the nodes, so pointers to their components must not be used once this function has
  // returned.
  World::Reset();
}

// The game's own skins behind the facade, with swaying hats, bone followers and events: animated, posed and batched.
void SixtyHeroes(benchmark::State& state) {
  std::vector<Skeleton*> skeletons;
  for (int i = 0; i < kCount; ++i) {
    // Ten skins, hero_000 to hero_009, each used six times.
    const std::string hero = Concat("hero_00", i % 10);
    Node& skin =
        Template::Load(Concat("prefabs/skins/hero/", hero, "/hero.", hero, ".default.000"))->Instantiate(World::Root());
    auto& facade = skin.Add<KervoAnimationHelper>();
    facade.updateMode = KervoAnimationHelper::UpdateMode::EngineUpdate;
    facade.FindAndInitialize();
    // Speeds run from 1 to 1.59, so heroes with the same clip drift apart instead of reaching
    // their keys in the same frame.
    facade.SetAnimation(i % 2 ? "Run_Fight" : "Idle_Fight", {.loop = true, .speed = 1 + 0.01f * static_cast<float>(i)});
    skeletons.push_back(skin.Get<Skeleton>());
  }
  Batch batch;
  MeasureFrames(state, [&] {
    World::Step(kFrame);
    batch.Begin(Mat4(1));
    for (Skeleton* skeleton : skeletons) skeleton->Submit(batch);
  });
  // The world is already empty here, but the batch is a local of this function and still holds the
  // last frame.
  state.counters["quads"] = batch.QuadCount();
}
BENCHMARK(SixtyHeroes)->Unit(benchmark::kMicrosecond);

void SixtyAnimators(benchmark::State& state) {
  JsonReader reader;
  // The animators are given a pointer to this local, which outlives them because the world is
  // reset before the function returns.
  AnimatorController controller;
  controller.ReadJson(
      *reader.Parse(R"({"states": {"off": {}, "pulse": {"on": "Pulse", "length": 1, "loop": true, "keys": {
    "scale": [[0, 1], [0.5, 1.2]], "rotation": [[0, -5], [0.5, 5]], "position.y": [[0, 0], [0.5, 1]]}}}})"),
      reader);
  for (int i = 0; i < kCount; ++i) {
    auto& animator = World::Root().AddChild("badge").Add<Animator>();
    animator.SetController(&controller);
    animator.SetTrigger("Pulse");
  }
  MeasureFrames(state, [] { World::Step(kFrame); });
}
BENCHMARK(SixtyAnimators)->Unit(benchmark::kMicrosecond);

}  // namespace
