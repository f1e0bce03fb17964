#pragma once

#include "Scenes/fight/core/healthbar/fight_healthbar.h"

// A health bar with a second gauge, which its owner fills.
class fight_healthbar_monster_chargable : public fight_healthbar {
 public:
  static void Describe(Class<fight_healthbar_monster_chargable>& c);

  void Created() override;
  void UpdateChargeInfo(float chargePercentage);

 private:
  Ref<Node> chargeGauge, chargeBackground;
  float chargebarPadding = 0.02f, maxChargeGaugeScale = 0;
};
