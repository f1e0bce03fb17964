// The home screen over the town. Memory is the whole process's, so run the case that reports it alone:
// micro_bench --benchmark_filter=Home
#include <benchmark/benchmark.h>
#include <epoxy/gl.h>

#include <algorithm>

#include "AllocationCounter.h"
#include "App/Main.h"
#include "App/Server/LocalServer.h"
#include "Data/data.h"
#include "DevTools/QuickStart.h"
#include "Engine/Assets/Resources.h"
#include "Engine/Assets/Template.h"
#include "Engine/Draw/Drawing.h"
#include "Engine/Platform/Device.h"
#include "Engine/Platform/Files.h"
#include "Engine/Platform/Window.h"
#include "Engine/Play/Playthrough.h"
#include "Engine/Tree/World.h"
#include "Scenes/outgame/hud/outgame_ui_earnings.h"
#include "Scenes/outgame/outgame.h"
#include "Scenes/town/actors/town_guests.h"
#include "Scenes/town/actors/town_hero.h"
#include "Scenes/town/town.h"
#include "Scenes/town/town_eventCurrency.h"
#include "Scenes/town/town_furniture.h"
#include "Scenes/town/town_input.h"
#include "Scenes/town/town_skin.h"
#include "User/Account/User.h"
#include "User/Belongings/Hero.h"
#include "User/Belongings/Pet.h"
#include "User/Town/Town.h"
#include "game/Cost.h"

namespace {

// A minimum: heroes the street already has count towards it, and copies make up the rest.
constexpr size_t kWalkers = 12;

void Draw() {
  engine::Window::EnsureOpen();
  // Ends after three frames at which no picture was still loading. While loading goes on, the step
  // adds false, which is 0, so the loop lasts as long as the loading does, and figures read after
  // it include the pictures that were asked for.
  for (int frame = 0; frame < 3; frame += !engine::IsLoadingPictures()) {
    engine::DrawFrame();
    engine::Window::Present();
    glFinish();  // as a screen would: frames that pile up in the driver are memory, too
  }
}

// Takes the heroes already in the street and tops them up with copies of the first hero in the
// list, wearing that hero's skin. With seven there, five are added; with more than twelve, all are
// returned.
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

// Starts the app from a named save of the test fixtures and plays on until the home screen has
// settled, so that the arrival isn't measured. Callers set the device's home folder first.
void ComeHome(engine::Playthrough& player, const std::string& save) {
  QuickStart::Run(nullptr,
                  engine::files::Read(engine::Resources::ProjectFolder() + "/tests/fixtures/saves/" + save + ".json"));
  player.Do("until home\nwait 3");
}

// Clears what the process shares between benchmarks, so the next one can come home afresh. The
// tree goes before the user, as the street in it refers to the user's data.
void LeaveHome() {
  engine::World::Reset();
  User::Forget(false);
  LocalServer::Kill();
}

// A furnished street with twelve walkers in view.
void Home_Frame(benchmark::State& state) {
  // Declared before the playthrough, so it is destroyed after it: the folder must last as long as
  // the app may use it.
  const engine::files::TemporaryFolder home;
  engine::Device::SetHome(home.Path());
  engine::Playthrough player;
  ComeHome(player, "furnished");

  const std::vector<town_hero_prefab*> walkers = GatherWalkers(*outgame::ins->town);
  // Hands out whole numbers from -6 upwards, so twelve walkers get -6 to 5, one apart around the
  // middle.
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
    // Sends the walkers off again before they can stray too far; in 3600 iterations this happens
    // six times, at frames 600, 1200 and so on.
    if (++frame % 600 == 0) lineUp();
    player.StepFrames(1);
  }
  state.counters["allocations"] = allocations.Per(state.iterations());

  // From here on the timed loop is over and the allocations are reported, so the rest only leads
  // the app through further states whose memory is recorded.
  player.Do("clock +18m\nwait 6");
  Draw();
  state.counters["MB by night"] = Megabytes("VmRSS:");
  // Makes 21 stops from -40 to 40 and draws at each until loading is done, so the next figure
  // includes the pictures met on the way.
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
  // The highest resident size since the process began, not only in this last state.
  state.counters["peak MB"] = Megabytes("VmHWM:");
  LeaveHome();
}
// With a fixed count the library runs the function once, instead of calling it again and again to
// find a fitting number of iterations.
BENCHMARK(Home_Frame)->Iterations(3600)->Unit(benchmark::kMillisecond);

// What flies home, in all the frames in which nothing does.
void Home_NothingFlies(benchmark::State& state) {
  const engine::files::TemporaryFolder home;
  engine::Device::SetHome(home.Path());
  engine::Playthrough player;
  ComeHome(player, "day3");
  const AllocationCounter allocations;
  // Called directly, without stepping the world, so the rest of a frame isn't in the figure.
  for (auto _ : state) outgame::Ui().earnings->LateFrame();
  state.counters["allocations"] = allocations.Per(state.iterations());
  LeaveHome();
}
BENCHMARK(Home_NothingFlies);

// Every kind in turn, side by side from one end of the street to the other. Answers how many stand.
size_t FillLine(town& street, std::string_view line) {
  const auto kinds = data::skin().Get_SkinList(data_skin_element::Category::furniture, line, "");
  // Starts at the left edge and moves on by the width of each piece, so that no gap is left: a
  // piece of width 3 at cell -5 puts the next at -2. The kinds repeat by turn, which needs at
  // least one kind for the line. The first piece that would reach beyond the grid ends it.
  for (int cell = -GridPosWidth::TOTAL_GRID_RADIUS, turn = 0;; ++turn) {
    const auto* kind = static_cast<const data_skin_element_furniture*>(kinds[turn % kinds.size()]);
    const GridPosWidth span{cell, town_skin_furniture::GridWidthOf(*kind)};
    if (!span.isInsideTotalGrid()) return street.furniture->Get_ObjectList(line).size();
    // The user's town takes the piece first; the scene is then given what that returns.
    street.furniture->Add(street.userData->town->furniture.Add(cell, kind, 0), false);
    cell += span.width;
  }
}

// All heroes, guests, pets and neighbours at their business, an event's parcels, and no free cell: two minutes of it.
void Town_Fullest(benchmark::State& state) {
  const engine::files::TemporaryFolder home;
  engine::Device::SetHome(home.Path());
  engine::Playthrough player;
  ComeHome(player, "late");

  town& street = *outgame::ins->town;
  UserData& user = *street.userData;
  for (const auto* hero : UserData::Hero::heroList()) user.hero->Get_element(hero)->hiddenStatus = HiddenStatus::isNew;
  // The saved layout and actor states go, and the street is told, before anything is added, so
  // FillLine starts on an empty grid.
  user.town->furniture = {};
  user.town->actorState = {};
  street.OnTownStateChange();
  street.etc->TryAddETC000();
  for (const auto* pet : data::pet().list()) {
    street.Mode_SetPetSkin(pet, pet->GetDefaultSkinInfo());
    user.pet->Get_element(pet)->reward_charged = 2;
  }
  town_eventCurrency& parcels = *street.GetNode().GetBelow<town_eventCurrency>();
  parcels.testing = parcels.testIsEvent = true;
  parcels.testNeedAmount = 12;
  state.counters["pieces"] = FillLine(street, "back") + FillLine(street, "front");
  player.Do("wait 20");
  Draw();
  // Entries may be null, so the pointer is tested before its node is asked.
  state.counters["actors"] =
      std::ranges::count_if(street.everybody, [](const auto& actor) { return actor && actor->GetNode().IsActive(); });

  const AllocationCounter allocations;
  for (auto _ : state) player.StepFrames(1);
  state.counters["allocations"] = allocations.Per(state.iterations());
  LeaveHome();
}
// Two minutes at 60 frames a second are 7200 frames.
BENCHMARK(Town_Fullest)->Iterations(7200)->Unit(benchmark::kMillisecond);

}  // namespace
