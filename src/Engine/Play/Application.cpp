#include "Engine/Play/Application.h"

#include <algorithm>
#include <atomic>
#include <chrono>
#include <cstdlib>
#include <thread>
#include <utility>

#include "Engine/Draw/Drawing.h"
#include "Engine/Input/Input.h"
#include "Engine/Platform/FileWriter.h"
#include "Engine/Platform/Window.h"
#include "Engine/Play/SystemEvents.h"
#include "Engine/Tree/World.h"

namespace engine {
namespace {

using Stopwatch = std::chrono::steady_clock;

// After a stall the game goes on a little later, instead of leaping.
constexpr float kLongestStep = 1.0f / 3;
constexpr std::chrono::milliseconds kPausedNap(50);
// Where the display already keeps the pace, a nap up to the very end of the frame would miss its beat.
constexpr std::chrono::microseconds kEarlyWaking(500);

struct State {
  int targetFrameRate = 60;
  bool inRealTime = false, paused = false, focused = true, quit = false;
} state;

// An emptied world is a new run.
[[maybe_unused]] const bool resetsWithTheWorld = (World::OnReset().Add([] { state = {}; }), true);

const std::thread::id gameThread = std::this_thread::get_id();
std::atomic<bool> hasLostDisplay = false;

[[noreturn]] void SaveAndEnd() {
  static bool isSaving = false;
  if (!std::exchange(isSaving, true)) Application::RequestClose();
  FileWriter::Get().Finish();
  std::_Exit(EXIT_FAILURE);
}

// A thread that draws may be the first to notice. Then the game's own saves between two frames, unless it already waits
// for the same display.
void OnDisplayLost() {
  constexpr std::chrono::seconds kLongestFrame(3);
  if (std::this_thread::get_id() == gameThread) SaveAndEnd();
  hasLostDisplay = true;
  std::this_thread::sleep_for(kLongestFrame);
  SaveAndEnd();
}

void Listen() {
  if (hasLostDisplay) SaveAndEnd();
  PumpSystemEvents();
}

}  // namespace

bool Application::IsInRealTime() { return state.inRealTime; }

void Application::RunInWindow() {
  state.inRealTime = true;
  ListenForHangUp();
  Window::WhenDisplayGoes(OnDisplayLost);
  Stopwatch::time_point lastFrame = Stopwatch::now();
  while (Listen(), !state.quit) {
    if (state.paused) {
      std::this_thread::sleep_for(kPausedNap);
      lastFrame = Stopwatch::now();
      continue;
    }
    const Stopwatch::time_point now = Stopwatch::now();
    World::Step(std::min(std::chrono::duration<float>(now - lastFrame).count(), kLongestStep));
    lastFrame = now;
    DrawFrame();
    Window::Present();
    std::this_thread::sleep_until(now + std::chrono::microseconds(1'000'000 / state.targetFrameRate) - kEarlyWaking);
  }
  ReleasePages();  // A thread may still be making room for them, and must not outlive the window.
}

void Application::SetTargetFrameRate(int framesPerSecond) { state.targetFrameRate = std::max(framesPerSecond, 1); }
int Application::TargetFrameRate() { return state.targetFrameRate; }

void Application::SetPaused(bool paused) {
  if (std::exchange(state.paused, paused) != paused) World::SetPaused(paused);
}

void Application::SetFocused(bool focused) {
  if (std::exchange(state.focused, focused) == focused) return;
  if (!focused) Input::Cancel();
  World::SetFocused(focused);
}

bool Application::IsPaused() { return state.paused; }

void Application::RequestClose() { OnCloseRequested().ListenerCount() > 0 ? OnCloseRequested().Invoke() : Quit(); }

Event<>& Application::OnCloseRequested() {
  static Event<> event;
  return event;
}

void Application::Quit() { state.quit = true; }
bool Application::HasQuit() { return state.quit; }

}  // namespace engine
