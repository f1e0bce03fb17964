#pragma once

#include <cstddef>

// Fights the bosses of season 1 twice each, without heeding their signs and doing what they ask, and prints the party's
// health that is left: how much an answer is worth.
void PrintBossAnswers(size_t jobs, int seed);
