#pragma once

#include <algorithm>

#include "Scenes/fight/core/FightTypes.h"
#include "Scenes/fight/core/GlobalStat.h"

class fight_skill;

// What several heroes' skills need.

// 1 + the bonus, which counts only above 0.
inline float BonusFactor(const GlobalStat& bonus) { return 1 + std::max(bonus.Get(), 0.0f); }

// Only those of the layers that the skill aims at.
Actors TargetMonstersIn(Rect area, const fight_skill& skill);
