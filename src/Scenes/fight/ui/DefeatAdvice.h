#pragma once

#include <optional>
#include <string>

class FightData;
enum class Question;

// What was asked by the sign of a blow that felled one of the party. None if nobody fell, or nothing announced it.
std::optional<Question> MissedSign(const FightData& lost);

// What would help this player most in the fight that was just lost, and how to get it. What costs nothing comes first.
std::string DefeatAdvice(const FightData& lost);
// However strong the party still is.
bool HasLostWhatItGuarded(const FightData& lost);
