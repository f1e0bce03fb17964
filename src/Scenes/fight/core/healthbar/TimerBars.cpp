// The bars of those whose time runs out.

#include <algorithm>

#include "Engine/Describe/Describe.h"
#include "Scenes/fight/actors/fight_actor_animate.h"
#include "Scenes/fight/actors/fight_actorcomp_optional.h"
#include "Scenes/fight/core/healthbar/ChargeBar.h"

namespace {

float ShareOfLifeLeft(const fight_actorcomp_optional_timer& timer) {
  const float aliveTime = timer.aliveTime();
  return aliveTime > 0 ? std::max(0.0f, 1 - timer.aliveTimeCount / aliveTime) : 0;
}

}  // namespace

DESCRIBE(fight_healthbar_monster_chargable, fight_healthbar, chargeGauge, chargeBackground, chargebarPadding);

void fight_healthbar_monster_chargable::Created() {
  fight_healthbar::Created();
  maxChargeGaugeScale = chargeBackground->LocalScale().x - 2 * padding;
  UpdateChargeInfo(0);
}

void fight_healthbar_monster_chargable::UpdateChargeInfo(float chargePercentage) {
  Vec3 scale = chargeGauge->LocalScale();
  scale.x = maxChargeGaugeScale * chargePercentage;
  chargeGauge->SetLocalScale(scale);
}

// Its second gauge runs down with its owner's timer.
class fight_healthbar_monster_aliveTimer : public fight_healthbar_monster_chargable {
 public:
  FIELDS(fight_healthbar_monster_chargable);

  void Initialize(fight_actor_animate* parent) override {
    _timer = parent->GetNode().Get<fight_actorcomp_optional_timer>();
    fight_healthbar_monster_chargable::Initialize(parent);
  }

  void ManualUpdate() override {
    fight_healthbar_monster_chargable::ManualUpdate();
    UpdateChargeInfo(_timer ? ShareOfLifeLeft(*_timer) : 1);
  }

 private:
  Ref<fight_actorcomp_optional_timer> _timer;
};
REGISTER_CLASS(fight_healthbar_monster_aliveTimer);

// Shows the time that is left in place of health.
class fight_healthbar_timer : public fight_healthbar {
 public:
  FIELDS(fight_healthbar);

  void Initialize(fight_actor_animate* parent) override {
    timer = parent->GetNode().Get<fight_actorcomp_optional_timer>();
    fight_healthbar::Initialize(parent);
  }

  float health_percentage() const override { return 1; }
  float shield_percentage() const override { return 0; }

 private:
  void setHealthbarScale(float) override {
    if (timer) LayStrip(*healthbar, 0, ShareOfLifeLeft(*timer));
  }
  void setShieldbarScale(float, float) override {}

  Ref<fight_actorcomp_optional_timer> timer;
};
REGISTER_CLASS(fight_healthbar_timer);
