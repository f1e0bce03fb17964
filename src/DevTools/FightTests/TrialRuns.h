#pragma once

#include <string>
#include <vector>

#include "DevTools/FightTests/FightTrial.h"

// A trial in a process of its own, so that a crash costs one line and all cores have work.
struct TrialRun {
  std::string title;
  FightTrial trial;
  FightTrial::Result result{};
  double processorSeconds = 0;

  // So many at once. What the trials share, the caller loads beforehand. Throws when no process can be started.
  static void PlayAll(std::vector<TrialRun>& runs, size_t jobs);
};
