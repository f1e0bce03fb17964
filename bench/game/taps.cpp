// How long a finger waits, in game time at 60 frames a second: of each tap, the milliseconds from its release until the
// control that the player wants next can be pressed, and until that control rests.
//   XDG_DATA_HOME=$(mktemp -d) taps_bench SAVE.json

#include <cstdio>

#include "DevTools/QuickStart.h"
#include "Engine/Core/Log.h"
#include "Engine/Platform/Files.h"
#include "Engine/Play/Playthrough.h"
#include "Engine/Play/Sight.h"
#include "Engine/Tree/World.h"
#include "Scenes/Seams.h"

namespace {

struct Step {
  const char *tap, *next, *back;  // the last leads to where the next step begins
};

constexpr Step kSteps[] = {
    {"home/food", "auto_button", "back"},
    {"home/hero", "view/back", "back"},
    {"home/furniture", "view/back", "back"},
    {"home/upgrade", "goldLv/buy", ""},
    {"buttons/miningLv", "miningLv/buy", "back"},
    {"home/shop", "window/close", "back"},
    {"home/stall", "pages/gacha/free", "back"},
    {"box/mainQuest", "buttons/subQuest", "back"},
    {"top/menu", "window/close", "back"},
    {"home/story", "seats/000", ""},
    {"seats/000", "stage/search", ""},
    {"stage/search", "stageSearch/yes", "tap stageSearch/slider"},
    {"stageSearch/yes", "working/skip", ""},
    {"working/skip", "popup/reward", "wait 1\nback\nwait 1"},
    {"stage/go", "pauseButton", ""},
};

void Measure(engine::Playthrough& player, const Step& step) {
  constexpr int kMostFrames = 360, kRestFrames = 30;
  constexpr double kFrameMillis = 1000 / 60.0;
  player.Do(engine::Concat("tap ", step.tap));
  int usable = 0, atRest = 0;
  engine::Vec2 place{};
  for (int frame = 1; frame < kMostFrames && (!usable || frame < atRest + kRestFrames); ++frame) {
    player.StepFrames(1);
    const engine::Node* next = engine::sight::Find(step.next);
    if (!next) continue;
    if (!usable && engine::sight::IsInReach(*next)) usable = frame;
    const engine::Vec2 now = engine::sight::ScreenCenterOf(*next);
    if (std::exchange(place, now) != now) atRest = frame;
  }
  std::printf("%-20s %5.0f ms until %s, at rest after %.0f\n", step.tap, usable * kFrameMillis, step.next,
              atRest * kFrameMillis);
  std::fflush(stdout);
  if (*step.back) player.Do(step.back);
  player.Do("wait 1");
}

}  // namespace

int main(int count, char** arguments) {
  FillSeams();
  engine::SetLogFilter(engine::LogLevel::Error);
  const auto save = count > 1 ? engine::files::Read(arguments[1]) : std::nullopt;
  if (!save) return std::puts("usage: taps_bench SAVE.json"), 2;
  engine::Playthrough player;  // whose time the server reads, too
  QuickStart::Run(nullptr, save);
  player.Do("until home/food\nwait 4");
  for (const Step& step : kSteps) Measure(player, step);
  engine::World::Reset();
}
