#pragma once

#include <cstddef>

// Fights with and without the heirlooms that the combat power counts by `cpIncreaseAmount`, each at its highest level,
// and prints how much stronger a party has to be to do as well without them.
void PrintWhatHeirloomsAdd(size_t jobs);
