#pragma once

#include "Engine/Core/Event.h"

namespace engine {

// The running program as the game sees it: its pace, whether the player is there, and its end.
class Application {
 public:
  // The system's events, the world's step and its drawing, frame after frame, until Quit. The window is open.
  static void RunInWindow();

  // Frames follow the wall's clock. In a play or a test they don't, and whoever waits for a thread must block.
  static bool IsInRealTime();

  // Frames a second in a window, at most.
  static void SetTargetFrameRate(int framesPerSecond);
  static int TargetFrameRate();

  // Components hear of changes only. A paused window runs no frames; one without the focus goes on.
  static void SetPaused(bool paused);
  static void SetFocused(bool focused);
  static bool IsPaused();

  // The player closes the window. Whoever listens saves and then calls Quit; without a listener it quits at once.
  static void RequestClose();
  static Event<>& OnCloseRequested();

  // The frame that is running is the last.
  static void Quit();
  static bool HasQuit();
};

}  // namespace engine
