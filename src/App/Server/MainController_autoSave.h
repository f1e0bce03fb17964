#pragma once

#include <optional>

#include "Utilities/Time/DateTime.h"

// Keeps the player data safe during play, by the server's clock: on the device every ten minutes, and on the server
// at most every thirty, when something worth keeping has happened.
class MainController_autoSave {
 public:
  static constexpr int AUTO_SAVE_SLOT = 0;
  static constexpr int SAVE_TERM_LOCAL_SEC = 600, SAVE_TERM_SERVER_SEC = 1800;

  // Every frame, by the scenes outside of fights.
  static void UpdateAuto();
  // After a won fight and the like.
  static void TrySave_LocalAndSever();

  static inline std::optional<DateTime> nextLocalSaveTime, nextServerSaveTime;

 private:
  static void SaveLocallyIfDue(DateTime now);
};
