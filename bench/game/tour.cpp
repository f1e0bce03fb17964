// The real game in real time, on an offscreen window of few pixels: it presses one thing after the other as a finger
// would, and tells of each the longest frame that followed, by the work of the main thread; not behind a fade.
//   LP_NUM_THREADS=0 tour_bench SAVE.json [STEP…]      a step is a node's path, "back", or "wait:SECONDS"

#include <epoxy/gl.h>

#include <algorithm>
#include <cstdio>
#include <string>
#include <vector>

#include "App/Main.h"
#include "Cost.h"
#include "DevTools/QuickStart.h"
#include "Engine/Core/Log.h"
#include "Engine/Draw/Drawing.h"
#include "Engine/Draw/Pages.h"
#include "Engine/Input/Input.h"
#include "Engine/Platform/Device.h"
#include "Engine/Platform/Files.h"
#include "Engine/Platform/Window.h"
#include "Engine/Play/Application.h"
#include "Engine/Play/Sight.h"
#include "Engine/Tree/World.h"
#include "Scenes/Seams.h"

namespace {

constexpr double kLongMillis = 16;
constexpr int kPressFrames = 5, kPatienceFrames = 600;

std::vector<std::string> steps{"wait:4", "home/story", "back", "dungeon/open",   "back", "home/story",
                               "back",   "home/hero",  "back", "home/upgrade",   "back", "home/food",
                               "back",   "home/stall", "back", "home/shop",      "back", "alchemy/open",
                               "back",   "top/menu",   "back", "home/furniture", "back", "shortcuts/mail",
                               "back",   "wait:12"};

class Visitor : public Component {
 public:
  Visitor() { engine::World::OnInput().Add(this, &Visitor::BeginFrame); }

 private:
  void BeginFrame() {
    glFinish();  // No display holds an offscreen window back, so frames would pile up unfinished.
    if (begun > 0 && !wasFading) Note(WorkedMillis() - begun);
    wasFading = !Main::ins() || Main::ins()->isSceneChanging() || Main::ins()->Get_CurrentScene().empty();
    begun = WorkedMillis();
    if (pressedFrames > 0) {
      if (++pressedFrames <= kPressFrames) return;
      engine::Input::ReleasePointer(point);
      pressedFrames = 0;
    }
    if (Time::UnscaledNow() < next) return;
    if (at >= 0 && misses == 0) Tell();
    TakeStep();
  }

  void TakeStep() {
    if (++at == std::ssize(steps)) return engine::Application::Quit();
    const std::string& step = steps[at];
    double stay = 2;
    if (step.starts_with("wait:")) {
      stay = std::atof(step.c_str() + 5);
    } else if (step == "back") {
      engine::Input::SetKey(engine::Key::Escape, true);
      engine::Input::SetKey(engine::Key::Escape, false);
    } else if (const Node* node = engine::sight::Find(step)) {
      engine::Input::PressPointer(point = engine::sight::ScreenCenterOf(*node));
      pressedFrames = 1;
    } else if (++misses < kPatienceFrames) {
      --at;  // It may still be on its way.
      return;
    } else {
      std::printf("there is no %s\n", step.c_str());
    }
    misses = longFrames = 0;
    longest = 0;
    next = Time::UnscaledNow() + stay;
  }

  void Note(double millis) {
    longest = std::max(longest, millis);
    longFrames += millis > kLongMillis;
  }

  void Tell() const {
    std::printf("%-20s longest frame %6.1f ms, %2d over %.0f; %2d draw calls; pages take %3.0f of %3.0f MB\n",
                steps[at].c_str(), longest, longFrames, kLongMillis, engine::LastDrawCounts().calls,
                static_cast<double>(engine::Pages::Get().TextureBytes()) / (1 << 20), Megabytes("VmRSS:"));
    std::fflush(stdout);
  }

  engine::Vec2 point;
  int at = -1, longFrames = 0, pressedFrames = 0, misses = 0;
  double begun = 0, longest = 0, next = 0;
  bool wasFading = true;
};

}  // namespace

int main(int count, char** arguments) {
  FillSeams();
  engine::SetLogFilter(engine::LogLevel::Error);
  const auto save = count > 1 ? engine::files::Read(arguments[1]) : std::nullopt;
  if (!save) return std::puts("usage: tour_bench SAVE.json [STEP…]"), 2;
  if (count > 2) steps.assign(arguments + 2, arguments + count);
  if (!engine::Window::Open({.size = {1280, 720}, .offscreen = true})) return 1;
  engine::Window::SetRenderSize({64, 36});
  QuickStart::Run(nullptr, save);
  engine::World::Root().Add<Visitor>();
  engine::Application::RunInWindow();
  engine::World::Reset();
  engine::Window::Close();
}
