#pragma once

#include <string>

class FightData;

// What would help this player most in the fight that was just lost, and how to get it. What costs nothing comes first.
std::string DefeatAdvice(const FightData& lost);
// However strong the party still is.
bool HasLostWhatItGuarded(const FightData& lost);
