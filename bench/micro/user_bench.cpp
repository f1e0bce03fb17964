/*
 * Times loading a late save, writing it back to JSON, catching up on time away and planning
 * automatic cooking. Each case gets its user from LatePlayer, which parses and initialises a fresh
 * one on every call, while LateSave reads the file only once, so the disk stays out of the timed
 * loops.
 */
#include <benchmark/benchmark.h>

#include "AllocationCounter.h"
#include "Engine/Assets/Resources.h"
#include "Engine/Platform/Files.h"
#include "User/Economy/OfflineProgress.h"

namespace {

const std::string& LateSave() {
  static const std::string text =
      engine::files::Read(engine::Resources::ProjectFolder() + "/tests/fixtures/saves/late.json").value();
  return text;
}

std::unique_ptr<UserData> LatePlayer() {
  auto user = UserData::FromJson(LateSave()).data;
  user->Initialize();
  return user;
}

void LoadLatePlayer(benchmark::State& state) {
  LatePlayer();  // reads the tables
  for (auto _ : state) benchmark::DoNotOptimize(LatePlayer());
  state.counters["bytes"] = static_cast<double>(LateSave().size());
}
BENCHMARK(LoadLatePlayer)->Unit(benchmark::kMillisecond);

void SaveLatePlayer(benchmark::State& state) {
  const auto user = LatePlayer();
  for (auto _ : state) benchmark::DoNotOptimize(user->ToJson());
}
BENCHMARK(SaveLatePlayer)->Unit(benchmark::kMillisecond);

// By the milliseconds away: a frame, a minute, a year.
void OfflineProgress(benchmark::State& state) {
  const auto user = LatePlayer();
  const int64_t left = user->time_calculated;
  const DateTime back = user->Get_time_calculated().AddMilliseconds(static_cast<double>(state.range(0)));
  // Puts the clock and the dishes back before catching up; otherwise each round would start from
  // what the last one left, with no time to make up.
  const auto comeBack = [&] {
    user->time_calculated = left;
    for (auto* dish : user->food->All()) dish->number = 1000;
    Extension_UserData_CalculateTime::CalculateTime(*user, back);
  };
  comeBack();
  const AllocationCounter allocations;
  for (auto _ : state) comeBack();
  state.counters["allocations"] = allocations.Per(state.iterations());
}
// A year is 31,536,000,000 milliseconds, too many for 32 bits, so the LL makes the product 64 bits
// wide.
BENCHMARK(OfflineProgress)->Arg(16)->Arg(60'000)->Arg(365 * 86'400'000LL)->Unit(benchmark::kMicrosecond);

void PlanAutomaticCooking(benchmark::State& state) {
  const auto user = LatePlayer();
  // A day is caught up first, so the plan starts from what that day leaves.
  Extension_UserData_CalculateTime::CalculateTime(*user, user->Get_time_calculated().AddDays(1));
  for (auto _ : state) benchmark::DoNotOptimize(user->food->AutoAddCalc(user->stamina->Get_totalStamina()));
}
BENCHMARK(PlanAutomaticCooking)->Unit(benchmark::kMillisecond);

}  // namespace
