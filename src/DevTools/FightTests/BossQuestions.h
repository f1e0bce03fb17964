#pragma once

#include <cstddef>
#include <vector>

class data_floorstyle_element;

// Fights all bosses, or just those of some floors, without heeding their signs and doing what they ask, and prints the
// party's health that is left: how much an answer is worth.
void PrintBossAnswers(size_t jobs, int seed, const std::vector<const data_floorstyle_element*>& floors);
