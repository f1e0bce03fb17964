#pragma once

#include "Scenes/fight/stages/FloorStages.h"

// The Stockpot's floor, whose level climbs with the damage that the pot has taken.
class fight_stage_daily : public fight_stage_floor {
 public:
  static void Describe(Class<fight_stage_daily>& c);

  float reachedLvPercentage() const override { return Get_CurrentLvPercentage() - 1; }

  static int GetTargetLv(float accumulatedDamage);
  // What it takes to pass that level.
  static float GetAccumulateDamageForTargetLevel(int targetLevel);
  // The level, and as its fraction the way towards the next. 1 while there is no pot.
  static float Get_CurrentLvPercentage();
  static int Get_MaxLv();
  static double Get_CurrentLvPercentageReward();
};
