#pragma once

#include <string>

#include "Utilities/Time/DateTime.h"

// The copies of the player's data that are kept in case the clock was wrong (README, "Getting a game back").
namespace KeptSaves {

// Before progress is paid up to that moment: a long absence may as well be a clock that has leapt. A few such copies
// stay, further apart the older they are.
void KeepBeforeLongAbsence(DateTime now);
// The latest copy of this game that is not ahead of the clock; empty when there is none.
std::string FromBefore(DateTime now);

}  // namespace KeptSaves
