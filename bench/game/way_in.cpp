// From the start of the process into the game, in real time and with the real local server, on an offscreen window:
//   way_in_bench HOME
// Run it twice on an empty folder: first as a new player, then as one who comes back. On a busy machine, go by the
// time that the main thread was at work.

#include <epoxy/gl.h>

#include <chrono>
#include <cstdio>

#include "App/Main.h"
#include "App/Startup/startup.h"
#include "Cost.h"
#include "Engine/Assets/Template.h"
#include "Engine/Draw/Drawing.h"
#include "Engine/Platform/Device.h"
#include "Engine/Platform/Window.h"
#include "Engine/Play/Application.h"
#include "Engine/Sound/Mixer.h"
#include "Engine/Tree/World.h"
#include "Scenes/Seams.h"
#include "User/Account/User.h"

namespace {

constexpr double kPatienceMillis = 30'000;
constexpr double kStayMillis = 3000;  // until a scene has played its intro and shows all that it has
constexpr double kSlowMillis = 50;

using Stopwatch = std::chrono::steady_clock;
const Stopwatch::time_point processStart = Stopwatch::now();

double Now() { return std::chrono::duration<double, std::milli>(Stopwatch::now() - processStart).count(); }

void Tell(const char* what) { std::printf("%7.0f ms  %s (%.0f ms of work)\n", Now(), what, WorkedMillis()); }

// Agrees to the terms, and tells of each scene when it came and how long its frames took at most.
class Visitor : public Component {
 public:
  Visitor() {
    engine::World::OnInput().Add(this, &Visitor::BeginFrame);
    engine::World::OnLayout().Add(this, &Visitor::EndStep);
  }

 private:
  void BeginFrame() {
    glFinish();  // No display holds an offscreen window back, so frames would pile up unfinished.
    if (Time::FrameNumber() > 2) NoteFrame(Now() - frameStart, WorkedMillis() - workedBefore);
    wasCovered = engine::IsLoadingPictures();
    frameStart = Now();
    workedBefore = WorkedMillis();
    if (Time::FrameNumber() == 2) Tell("first frame shown");
    if (framesUncovered < 3 && Time::FrameNumber() > 1 && !engine::IsLoadingPictures() && ++framesUncovered == 2)
      Tell("title shown");

    const std::string_view shown = Main::ins()->Get_CurrentScene();
    if (shown != scene && !shown.empty()) Enter(shown);
    if (auto* start = Main::ins()->GetNode().GetBelow<startup>();
        start && start->agreement->IsActiveSelf() && framesUncovered >= 2) {
      Tell("the terms wait for a tap");
      start->OnClick_Agree();
    }
    if (!User::initialized || Main::ins()->isSceneChanging()) arrived = Now();
    const bool isPlaying = Now() - arrived > kStayMillis;
    if (isPlaying || Now() > kPatienceMillis) {
      Enter(isPlaying ? "playing" : "stuck");
      Main::ins()->ForceAppQuit();
    }
  }
  void NoteFrame(double millis, double work) {
    if (!wasCovered && !engine::IsLoadingPictures()) mostWork = std::max(mostWork, work);
    longestFrame = std::max(longestFrame, millis);
    if (millis > kSlowMillis)
      std::printf("%7.0f ms    frame %d took %.0f ms (%.0f ms of work)\n", Now(), int(Time::FrameNumber() - 1), millis,
                  work);
  }
  void EndStep() { longestStep = std::max(longestStep, Now() - frameStart); }

  void Enter(std::string_view next) {
    std::printf(
        "%7.0f ms  %s; until here the longest step took %.1f ms, the longest frame with drawing %.1f ms, the most work "
        "in one in view %.1f ms\n",
        Now(), std::string(next).c_str(), longestStep, longestFrame, mostWork);
    scene = next;
    longestStep = longestFrame = mostWork = 0;
  }

  std::string scene = "startup";
  double arrived = 0, frameStart = 0, longestStep = 0, longestFrame = 0, workedBefore = 0, mostWork = 0;
  int framesUncovered = 0;
  bool wasCovered = true;
};

}  // namespace

int main(int argumentCount, char** arguments) {
  FillSeams();
  if (argumentCount > 1) engine::Device::SetHome(arguments[1]);
  if (!engine::Window::Open({.offscreen = true})) return 1;
  Tell("window open");
  engine::Mixer::Open();
  Template::Load("prefabs/app/main")->Instantiate(engine::World::Root()).Add<Visitor>();
  engine::Application::RunInWindow();
  engine::World::Reset();
  engine::Mixer::Close();
  engine::Window::Close();
}
