#pragma once

#include <string>

#include "User/Growth/GlobalStat.h"

// One of the player's bonuses in words.
namespace StatBreakdown {

std::string Title(UserData& user, UserData::GlobalStat::StatType type);
// What each source adds.
std::string Detail(UserData& user, UserData::GlobalStat::StatType type);

}  // namespace StatBreakdown
