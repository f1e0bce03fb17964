// The home screen over a furnished town, with twelve walkers in view. Memory is the whole process's, so run this
// case alone: micro_bench --benchmark_filter=Home
#include <benchmark/benchmark.h>
#include <epoxy/gl.h>

#include <fstream>

#include "AllocationCounter.h"
#include "App/Main.h"
#include "App/Server/LocalServer.h"
#include "DevTools/QuickStart.h"
#include "Engine/Assets/Resources.h"
#include "Engine/Assets/Template.h"
#include "Engine/Draw/Drawing.h"
#include "Engine/Platform/Device.h"
#include "Engine/Platform/Files.h"
#include "Engine/Platform/Window.h"
#include "Engine/Play/Playthrough.h"
#include "Engine/Tree/World.h"
#include "Scenes/outgame/outgame.h"
#include "Scenes/town/actors/town_hero.h"
#include "Scenes/town/town.h"
#include "Scenes/town/town_input.h"
#include "User/Account/User.h"
#include "User/Belongings/Hero.h"
#include "User/Town/Town.h"

namespace {

constexpr size_t kWalkers = 12;

double Megabytes(std::string_view measure) {
  std::ifstream status("/proc/self/status");
  double kilobytes = 0;
  for (std::string word; status >> word;) {
    if (word == measure) status >> kilobytes;
  }
  return kilobytes / 1024;
}

void Draw() {
  engine::Window::EnsureOpen();
  for (int frame = 0; frame < 3; frame += !engine::IsLoadingPictures()) {
    engine::DrawFrame();
    engine::Window::Present();
    glFinish();  // as a screen would: frames that pile up in the driver are memory, too
  }
}

std::vector<town_hero_prefab*> GatherWalkers(town& street) {
  std::vector<town_hero_prefab*> walkers;
  for (const auto& [id, hero] : street.hero->heroes) walkers.push_back(hero);
  while (walkers.size() < kWalkers) {
    const auto* row = UserData::Hero::heroList()[0];
    walkers.push_back(street.hero->prefab_hero->Instantiate(*street.hero->parent_hero).Get<town_hero_prefab>());
    walkers.back()->Initialize(street, town_hero_prefab::InitData{row, street.userData->town->Get_HeroSkin(row)});
  }
  return walkers;
}

void Home_Frame(benchmark::State& state) {
  const engine::files::TemporaryFolder home;
  engine::Device::SetHome(home.Path());
  engine::Playthrough player;
  QuickStart::Run(nullptr,
                  engine::files::Read(engine::Resources::ProjectFolder() + "/tests/fixtures/saves/furnished.json"));
  player.Do("until home\nwait 3");

  const std::vector<town_hero_prefab*> walkers = GatherWalkers(*outgame::ins->town);
  const auto lineUp = [&] {
    for (float x = -6; town_hero_prefab * walker : walkers) walker->Video_ForceWalk(x++, 40);
  };
  lineUp();
  player.StepFrames(30);
  engine::LoadPicturesBehind(engine::kBlack);  // as on arrival, with its spare layers
  Draw();
  state.counters["draw calls"] = engine::LastDrawCounts().calls;
  state.counters["MB by day"] = Megabytes("VmRSS:");

  const AllocationCounter allocations;
  for (int frame = 0; auto _ : state) {
    if (++frame % 600 == 0) lineUp();
    player.StepFrames(1);
  }
  state.counters["allocations"] = allocations.Per(state.iterations());

  player.Do("clock +18m\nwait 6");
  Draw();
  state.counters["MB by night"] = Megabytes("VmRSS:");
  for (float x = -40; x <= 40; x += 4) {
    outgame::ins->town->input->Set_TargetPos(x);
    player.StepFrames(30);
    Draw();
  }
  state.counters["MB after a walk"] = Megabytes("VmRSS:");
  outgame::ins->town->input->Set_TargetPos(0);
  lineUp();
  player.Do("tap home/upgrade\nwait 1");
  Draw();
  state.counters["MB with a window"] = Megabytes("VmRSS:");
  state.counters["peak MB"] = Megabytes("VmHWM:");

  engine::World::Reset();
  User::Forget(false);
  LocalServer::Kill();
}
BENCHMARK(Home_Frame)->Iterations(3600)->Unit(benchmark::kMillisecond);

}  // namespace
