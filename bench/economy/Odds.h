#pragma once

#include <cstddef>
#include <string>
#include <vector>

struct Habit;

struct OddsTable {
  std::vector<std::string> floorStyles;  // none: all
  std::vector<float> shares;             // of the monsters' shown strength, from the lowest
  size_t jobs = 4;
  bool isWatched = false;  // the player never touches the screen
  int seed = 0;            // of the first fight, and of its party
};
// Prints how many of ten fights are won at each share, on every kind of floor that a year on paper leads to: there and
// then, with ten sensible parties. The shown strength is true when that is about nine at 100 %, and about one at 70 %.
void PrintOdds(const Habit& habit, const OddsTable& table);
