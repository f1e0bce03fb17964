#pragma once

#include "App/Startup/WarningPanel.h"

// Stands over every scene for the day on which the disk refuses a save. It tells the player once and keeps trying; and
// since the save that counts most is the one at the end, it holds the first attempt to close the game.
class Main_SaveWatch : public WarningPanel {
 public:
  Main_SaveWatch() : WarningPanel("startup_warning") {}
  static void Describe(Class<Main_SaveWatch>& c);

  void Frame() override;
  // Asked after the last save. False when that has failed and the player does not know it yet.
  bool LetsQuit();

 private:
  static constexpr float kRetrySeconds = 10;

  bool hasTold = false, hasHeldQuit = false;
  float untilRetry = 0;
};
