#pragma once

#include <cstddef>
#include <string>
#include <vector>

// Fights with and without the heirlooms that the combat power counts by `cpIncreaseAmount`, each at its highest level,
// and prints how much stronger a party has to be to do as well without them.
void PrintWhatHeirloomsAdd(size_t jobs);

// Prints, for each floor style of these names (none: of all), how many of ten parties win that are as strong as its
// monsters, and how many at 70 % of that. The shown strength is true when that is about nine, and about one.
void PrintOdds(const std::vector<std::string>& floorStyles, size_t jobs);
