// Plays one scene of README.md, as its environment says, and prints what a frame of it cost.
#include <SDL.h>

#include <cstdio>
#include <ctime>
#include <fstream>

#include "AllocationCounter.h"
#include "Engine/Draw/Camera.h"
#include "Engine/Draw/Drawing.h"
#include "Engine/Tree/Node.h"
#include "Engine/Tree/World.h"
#include "Scenes.h"

using namespace engine;

namespace {

constexpr int kUncounted = 60, kShotFrame = 100;
constexpr float kStep = 1.0f / 60;

double Milliseconds(clockid_t clock) {
  timespec now{};
  clock_gettime(clock, &now);
  return now.tv_sec * 1e3 + now.tv_nsec / 1e6;
}

// Skips word by word to the highest resident size, which the system gives in kilobytes. The
// division rounds down, and the answer is 0 if the entry isn't found.
int PeakMegabytes() {
  std::ifstream status("/proc/self/status");
  int kilobytes = 0;
  for (std::string word; status >> word && word != "VmHWM:";) {
  }
  status >> kilobytes;
  return kilobytes / 1024;
}

// Measures from its making to its report.
struct Lap {
  void Report(const std::string& name, int frames) const {
    // Both clocks are read before anything is formatted, so the report's own cost stays out of it.
    const double cpuUsed = Milliseconds(CLOCK_PROCESS_CPUTIME_ID) - cpu, passed = Milliseconds(CLOCK_REALTIME) - wall;
    const double allocated = allocations.Per(frames);
    std::printf(
        "%s peer=brimvale frames=%d cpu_ms_per_frame=%.4f ms_per_frame=%.4f peak_mb=%d calls=%d allocations=%.2f\n",
        name.c_str(), frames, cpuUsed / frames, passed / frames, PeakMegabytes(), LastDrawCounts().calls, allocated);
  }

  // The CPU time is that of all threads together. The wall clock is the real time, not a monotonic
  // one, so a start time taken outside the process can be compared with it.
  double cpu = Milliseconds(CLOCK_PROCESS_CPUTIME_ID), wall = Milliseconds(CLOCK_REALTIME);
  AllocationCounter allocations;
};

void AddCamera() {
  Node& node = World::Root().AddChild("camera");
  node.SetLocalPosition({640, -360, -10});
  auto& camera = node.Add<Camera>();
  // Half the height in view: 360 around y -360 shows 0 to -720, and at 16:9 x runs from 0 to 1280.
  camera.orthographicSize = 360;
  camera.background = {0.2f, 0.2f, 0.25f, 1};
}

void Run(int frames, bool draws) {
  for (int i = 0; i < frames; ++i) {
    // Events are taken and dropped, so the queue doesn't fill up.
    for (SDL_Event event; SDL_PollEvent(&event);) {
    }
    World::Step(kStep);
    if (!draws) continue;
    DrawFrame();
    Window::Present();
  }
}

void Measure(const std::string& name, bool draws) {
  const int frames = std::stoi(Setting("FRAMES"));
  // Passes before the lap begins, so first-time work stays out of the figures.
  Run(kUncounted, draws);
  const Lap lap;
  Run(frames, draws);
  lap.Report(name, frames);
}

void MeasureTree() {
  const Lap creating;
  Node& tree = BuildTreeAsleep(World::Root());
  creating.Report("tree.create", 1);

  const Lap waking;
  tree.SetActive(true);
  waking.Report("tree.activate", 1);
  Measure("tree", false);

  const Lap destroying;
  tree.Destroy();
  World::Step(kStep);  // the memory goes at the end of the frame
  destroying.Report("tree.destroy", 1);
}

}  // namespace

int main() {
  const std::string scene = Setting("SCENE"), mode = Setting("MODE");
  // The small size keeps the 16:9 shape, so the same scene is drawn with hardly any pixels to
  // fill.
  const PixelSize size = mode == "small" ? PixelSize{16, 9} : PixelSize{1280, 720};
  if (!Window::Open(
          {.title = "Benchmark", .size = size, .offscreen = Setting("DISPLAY").empty(), .verticalSync = false})) {
    return 1;
  }
  AddCamera();

  if (scene == "start") {
    Run(1, true);
    // With cpu at 0 the report covers all CPU time since the process began; STARTED_MS must be in
    // milliseconds since the epoch, as the real-time clock counts.
    Lap{.cpu = 0, .wall = std::stod(Setting("STARTED_MS"))}.Report(scene, 1);
    return 0;
  }
  if (scene == "tree") return MeasureTree(), 0;

  if (scene == "sprites") BuildSprites(World::Root());
  if (scene == "skeletons") BuildSkeletons(World::Root());
  if (scene == "ui") BuildInterface(World::Root());
  if (const std::string shot = Setting("SHOT"); !shot.empty()) {
    // Steps without drawing, so the picture shows the same simulated moment in each run.
    Run(kShotFrame, false);
    return CaptureScreen().SavePng(shot) ? 0 : 1;
  }
  // Only sim leaves out the drawing. The mode draw adds nothing to the name: ui reports as "ui"
  // when drawn and as "ui.sim" when only stepped.
  Measure(mode == "draw" ? scene : scene + "." + mode, mode != "sim");
}
