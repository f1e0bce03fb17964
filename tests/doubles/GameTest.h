#pragma once

#include <gmock/gmock.h>

#include "support/LogCapture.h"
#include "support/TemporaryHome.h"

// Undoes all that a game leaves in the process: the world, the player, the sign-in, the local server.
void ResetRoots();

// The base of every fixture that runs a scene: a home of its own, a watched log, no missing text on the screen
// when it ends, and nothing left behind.
class GameTest : public testing::Test {
 protected:
  void TearDown() override;

  TemporaryHome home;
  LogCapture log;
};
