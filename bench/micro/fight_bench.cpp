// Fights without drawing: a crowd that no floor has, an ordinary minute, and the building of a fight.
#include <benchmark/benchmark.h>

#include "AllocationCounter.h"
#include "Data/data.h"
#include "DevTools/QuickStart.h"
#include "Engine/Draw/Drawing.h"
#include "Engine/Tree/World.h"
#include "Scenes/fight/actors/Characters.h"
#include "Scenes/fight/actors/CrowdStagger.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/skills/fight_skill.h"
#include "User/Account/User.h"
#include "Utilities/Prefabs/PrefabVarietyPooler.h"
#include "game/Fight.h"

namespace {

// Holds what a fight needs around it for the length of one benchmark. It must exist before
// BeginFight is called, and its end clears the world first and the user after, so that the next
// benchmark starts anew.
class BenchedFight {
 public:
  BenchedFight() {
    engine::SetLogFilter(engine::LogLevel::Warning);
    QuickStart::RunWithoutAccount();
  }
  ~BenchedFight() {
    engine::World::Reset();
    User::Forget(false);
  }

  // Nobody dies, so that every frame has the same crowd.
  void Step(int frames = 1) {
    for (int i = 0; i < frames; ++i) {
      for (auto* actor : fight_manager::ins->actors->GetAllAnimates())
        actor->hpHandler->hp_now = actor->hpHandler->hp_max();
      engine::World::Step(1 / 60.0f);
    }
  }
  // Of a minute: those in which nothing is spawned, and no cast begins then or, having been asked for, in the next.
  void CountQuietFrames(benchmark::State& state) {
    // The handlers below keep a reference to this local, so the fight must not be stepped again
    // after this function returns. Its callers use it as their last act.
    int casts = 0, quietFrames = 0;
    for (auto* actor : fight_manager::ins->actors->GetAllAnimates())
      actor->skill->A_OnSkillBegin.Add([&casts](fight_skill*) { ++casts; });
    int64_t quietAllocations = 0, ofLast = 0;
    bool wasQuiet = false;
    for (int frame = 0; frame < 3600; ++frame) {
      const int castsBefore = casts;
      const uint64_t usesBefore = Uses();
      const AllocationCounter allocations;
      Step();
      // A frame is judged one frame late, because a cast asked for in it may begin only in the
      // next. If frame 11 begins a cast, frame 10 is dropped; if frame 11 only spawns something,
      // frame 10 still counts. The last of the 3600 has no successor and is left out.
      if (wasQuiet && casts == castsBefore) ++quietFrames, quietAllocations += ofLast;
      wasQuiet = casts == castsBefore && Uses() == usesBefore;
      ofLast = allocations.Count();
    }
    // Both counters are totals over the minute, not values per frame.
    state.counters["quiet frames"] = quietFrames;
    state.counters["their allocations"] = static_cast<double>(quietAllocations);
  }
  // Grows with every spawn.
  static uint64_t Uses() {
    uint64_t uses = 0;
    for (const auto& pool : fight_manager::ins->prefabVarietyPooler->GetNode().Children()) {
      for (const auto& copy : pool->Children()) uses += copy->UseNumber();
    }
    return uses;
  }
  // Counts the active copies directly below each pool of the fight, whatever they are.
  static int CopiesOut() {
    int out = 0;
    for (const auto& pool : fight_manager::ins->prefabVarietyPooler->GetNode().Children()) {
      for (const auto& copy : pool->Children()) out += copy->IsActiveSelf();
    }
    return out;
  }
};

void Fight_CrowdFrame(benchmark::State& state) {
  BenchedFight bench;
  fight_manager& fight = BeginFight(
      "heroes=hero_000,hero_001,hero_002 against=40 strength=1 seed=1 "
      "monsters=monster_000_small*12,monster_000_big*4,monster_000_range*32");
  // Nine more heroes, three of each kind in the setup.
  for (int i = 0; i < 9; ++i) fight.actors->SpawnHero(fight.fightData->heroes()[i % 3].hero);
  // Fifteen seconds of game time, for the crowd to gather before it is counted.
  bench.Step(900);
  const int actors = static_cast<int>(fight.actors->GetAllAnimates().size());
  state.counters["actors"] = actors;
  // Actors are among the active copies of the pooler, so they are taken off to leave the rest.
  state.counters["shots and effects"] = bench.CopiesOut() - actors;
  // Stepping alone draws nothing, so one frame is drawn here to have draw calls to read. It stays
  // outside the measured loop.
  engine::CaptureScreen();
  state.counters["draw calls"] = engine::LastDrawCounts().calls;

  const AllocationCounter allocations;
  for (auto _ : state) bench.Step();
  state.counters["allocations"] = allocations.Per(state.iterations());
  bench.CountQuietFrames(state);
}
// The fixed count makes the measured part one minute of game time at 60 frames a second.
BENCHMARK(Fight_CrowdFrame)->Iterations(3600)->Unit(benchmark::kMillisecond);

void Fight_OrdinaryMinute(benchmark::State& state) {
  BenchedFight bench;
  BeginFight("000_001 heroes=hero_000,hero_001,hero_002 against=40 strength=1 seed=1");
  bench.Step(600);
  // One iteration is a whole minute, so the reported time is for 3600 frames and not for one.
  for (auto _ : state) bench.Step(3600);

  bench.CountQuietFrames(state);
}
BENCHMARK(Fight_OrdinaryMinute)->Iterations(2)->Unit(benchmark::kMillisecond);

void Fight_Building(benchmark::State& state) {
  BenchedFight bench;
  for (auto _ : state) {
    // From the second iteration on, the time includes taking down the fight before, which
    // BeginFight does first. The step adds the first frame of the new fight.
    BeginFight("000_004 heroes=hero_000,hero_001,hero_002");
    bench.Step();
  }
}
BENCHMARK(Fight_Building)->Iterations(10)->Unit(benchmark::kMillisecond);

// Five cooks on one spot find their places, which they do every ninth frame.
void Fight_CrowdPlaces(benchmark::State& state) {
  BenchedFight bench;
  const bool walks = state.range(0) != 0;
  fight_manager& fight = BeginFight(
      "heroes=hero_000,hero_001,hero_002,hero_003,hero_004 against=40 strength=1 seed=1 monsters=monster_000_big");
  bench.Step(300);
  auto* stagger = fight.actors->GetMainHeroes().front()->GetNode().Get<CrowdStagger>();
  float x = 0;
  for (auto _ : state) {
    // Moves the spot by 0.01 an iteration from 0 to about 1 and then starts over; without walking
    // it stays at 0.
    if (walks) x = x < 1 ? x + 0.01f : 0;
    // All are put back on one spot each time, so that every search starts from the same full
    // overlap.
    for (fight_actor_animate* hero : fight.actors->GetMainHeroes()) hero->GetNode().SetWorldPosition({x, 0, 0});
    // Nine calls hold one search whatever the count stood at, so iterations are comparable. Only
    // the first hero's component is run.
    for (int frame = 0; frame < 9; ++frame) stagger->LateFrame();
  }
}
BENCHMARK(Fight_CrowdPlaces)->ArgName("walks")->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond);

}  // namespace
