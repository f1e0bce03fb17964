#pragma once

#include <cstddef>
#include <string>
#include <vector>

#include "SimulatedPlayer.h"

// Fights with and without the heirlooms that the combat power counts by `cpIncreaseAmount`, each at its highest level,
// and prints how much stronger a party has to be to do as well without them.
void PrintWhatHeirloomsAdd(size_t jobs);

struct OddsTable {
  std::vector<std::string> floorStyles;  // none: all
  std::vector<float> shares;             // of the monsters' shown strength
  size_t jobs = 4;
};
// Prints how many of ten fights are won at each share, on every kind of floor that a year on paper leads to: there and
// then, with ten sensible parties. The shown strength is true when that is about nine at 100 %, and about one at 70 %.
void PrintOdds(const Habit& habit, const OddsTable& table);
