#pragma once

#include "Scenes/fight/core/healthbar/fight_healthbar.h"

class FxElement;
class fight_actorcomp_optional_timer;

// A fuse in place of a bomb's health: it burns down from the right, by the bomb's timer.
class fight_healthbar_explode : public fight_healthbar {
 public:
  static void Describe(Class<fight_healthbar_explode>& c);

  void Initialize(fight_actor_animate* parent) override;
  void ManualUpdate() override;
  float health_percentage() const override { return 1; }
  float shield_percentage() const override { return 0; }

 private:
  void setHealthbarScale(float health_percentage) override;
  void setShieldbarScale(float, float) override {}

  Ref<Node> ropeMask;  // covers twice its x scale, to the left of where it stands
  Ref<FxElement> burnParticle;
  float maskMaxScale = 0;
  Ref<fight_actorcomp_optional_timer> timer;
};
