#pragma once

#include <string_view>

#include "Utilities/Vocabulary.h"

// Whether somebody can be heard: what no camera shows, as the town behind the kitchen, is silent. The interface always
// counts as shown.
bool IsInEarshot(const Node& actor);

// What one walks on in the fight's place (docs/places.md). Empty: nothing that makes a noise, or no fight.
std::string_view FootingOfFight();
