#pragma once

#include <string_view>

class fight_actor;
class fight_skill_subaction;

// How long the sign that this subaction puts up must stay: until the cast's next action that strikes, as the caster's
// animations have it. An error, and a moment, where they don't tell: nothing strikes later, or a loop lies between.
float SecondsToBlow(const fight_skill_subaction& sign);
// From the beginning of that animation until it performs its first action; 0 if it performs none.
float SecondsToCue(const fight_actor& animated, std::string_view animation);
