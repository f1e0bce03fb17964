/*
 * Warns when preferences were refused, and tries again every kRetrySeconds of unscaled time. Both
 * flags reset once nothing is refused any more.
 */
#include "App/Main_SaveWatch.h"

#include "App/Main.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Platform/Preferences.h"
#include "User/Account/User.h"

DESCRIBE(Main_SaveWatch, WarningPanel);

void Main_SaveWatch::Frame() {
  if (!User::initialized || !engine::Preferences::HasRefused()) {
    if (hasTold) panel->SetActive(false);
    hasTold = hasHeldQuit = false;
    return;
  }
  if (!std::exchange(hasTold, true)) {
    Show("SaveFailed", "ok", nullptr);
    untilRetry = kRetrySeconds;
  }
  untilRetry -= Time::UnscaledDelta();
  if (untilRetry > 0) return;
  untilRetry = kRetrySeconds;
  engine::Preferences::Retry();
}

bool Main_SaveWatch::LetsQuit() {
  // A flush that works lets the quit through. Otherwise the first call holds it and the second
  // passes, unless the retry button has cleared hasHeldQuit.
  if (engine::Preferences::Flush() || std::exchange(hasHeldQuit, true)) return true;
  hasTold = true;
  untilRetry = kRetrySeconds;
  Show("SaveFailed.Quit", "retry", [this] {
    hasHeldQuit = false;
    Main::ins()->ForceAppQuit();
  });
  return false;
}
