#pragma once

#include <cstddef>
#include <string>
#include <vector>

class data_floorstyle_element;

// Plays these floors in every way in which a sign might lie, each with a party of `heroes`, and prints those that did.
// Answers how many blows were announced falsely.
size_t PrintSignLies(size_t jobs, int seed, const std::vector<const data_floorstyle_element*>& floors,
                     std::vector<std::string> heroes);
