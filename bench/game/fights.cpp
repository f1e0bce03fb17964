// The work of every frame of real fights, one after the other: the rules, and drawing into a tiny window (everything is
// submitted and hardly a pixel filled). Each fight is played several times, and each frame counts with its quickest, so
// that a busy machine does not show.
//   LP_NUM_THREADS=0 fights_bench [STYLE…]       without one: all floors, which takes some minutes

#include <epoxy/gl.h>

#include <algorithm>
#include <cstdio>
#include <limits>
#include <vector>

#include "Cost.h"
#include "Data/Stages/FloorStyle.h"
#include "Data/data.h"
#include "DevTools/QuickStart.h"
#include "Engine/Assets/Template.h"
#include "Engine/Core/Log.h"
#include "Engine/Draw/Drawing.h"
#include "Engine/Draw/Pages.h"
#include "Engine/Platform/Window.h"
#include "Engine/Tree/World.h"
#include "Fight.h"
#include "Scenes/Seams.h"
#include "Scenes/fight/actors/Characters.h"
#include "Scenes/fight/core/Roster.h"

namespace {

constexpr int kRounds = 3, kFrames = 40 * 60;

struct Frames {
  std::vector<double> millis = std::vector<double>(kFrames, std::numeric_limits<double>::max());

  void Note(int frame, double worked) { millis[frame] = std::min(millis[frame], worked); }
  void Tell(const char* what) {
    std::ranges::sort(millis);
    std::printf(" | %s %5.2f %5.2f %5.2f", what, millis[kFrames / 2], millis[kFrames * 99 / 100], millis.back());
  }
};

// In milliseconds.
double StepAndDraw(double& drawing) {
  const double start = WorkedMillis();
  engine::World::Step(1 / 60.f);
  const double stepped = WorkedMillis();
  engine::DrawFrame();
  glFinish();
  drawing = WorkedMillis() - stepped;
  return stepped - start;
}

void Measure(const data_floorstyle_element& floor) {
  Frames rules, drawings;
  double building = std::numeric_limits<double>::max(), drawing = 0;
  for (int round = 0; round < kRounds; ++round) {
    const double start = WorkedMillis();
    BeginFight(engine::Concat(floor.name, kParty));
    building = std::min(building, WorkedMillis() - start);
    engine::LoadPicturesBehind(engine::kBlack);
    while (engine::IsLoadingPictures()) StepAndDraw(drawing);

    for (int frame = 0; frame < kFrames; ++frame) {
      for (auto* hero : fight_manager::ins->actors->GetAllHeroesAlive())
        hero->hpHandler->hp_now = hero->hpHandler->hp_max();
      rules.Note(frame, StepAndDraw(drawing));
      drawings.Note(frame, drawing);
    }
  }
  std::printf("%-22s built in %3.0f ms", floor.name.c_str(), building);
  rules.Tell("rules");
  drawings.Tell("drawing");
  std::printf(" | pages take %3.0f of %3.0f MB\n", static_cast<double>(engine::Pages::Get().TextureBytes()) / (1 << 20),
              Megabytes("VmRSS:"));
  std::fflush(stdout);
}

}  // namespace

int main(int count, char** arguments) {
  FillSeams();
  engine::SetLogFilter(engine::LogLevel::Error);
  if (!engine::Window::Open({.size = {160, 90}, .offscreen = true})) return 1;
  QuickStart::RunWithoutAccount();
  std::vector<const data_floorstyle_element*> floors;
  for (int i = 1; i < count; ++i) floors.push_back(data::floorstyle().Get_element(arguments[i]));
  if (floors.empty()) floors = data::floorstyle().list();
  std::erase_if(floors, [](auto* floor) { return !floor || !engine::Template::Exists(floor->prefab_background_path); });

  std::puts("milliseconds a frame: the median, one in a hundred, the longest");
  for (const auto* floor : floors) Measure(*floor);
  engine::World::Reset();
  engine::Window::Close();
}
