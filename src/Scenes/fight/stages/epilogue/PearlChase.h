#pragma once

#include "Scenes/fight/stages/FloorStages.h"

// The beach from which the pearls have run away.
class fight_stage_epilogue_sub_003 : public fight_stage_floor {
 public:
  static void Describe(Class<fight_stage_epilogue_sub_003>& c);

  // Lets a pearl fly from there into the panel's bar.
  void OnPearlPickedUp(Vec3 pickedWorldPos) const;
};
