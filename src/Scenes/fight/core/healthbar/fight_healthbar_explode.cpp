/*
 * Shows a bomb's timer as a burning rope. The scale override ignores the health it is handed,
 * keeps the base bar at full scale and widens a mask over the rope by the share of the fuse that
 * has passed, with the spark placed at the mask's edge. Without a timer the rope stays as it is.
 */
#include "Scenes/fight/core/healthbar/fight_healthbar_explode.h"

#include "Engine/Describe/Describe.h"
#include "Presentation/Effects/FxElement.h"
#include "Scenes/fight/actors/fight_actor_animate.h"
#include "Scenes/fight/actors/fight_actorcomp_optional.h"

DESCRIBE(fight_healthbar_explode, fight_healthbar, ropeMask, burnParticle, maskMaxScale);

void fight_healthbar_explode::Initialize(fight_actor_animate* parent) {
  timer = parent->GetNode().Get<fight_actorcomp_optional_timer>();
  fight_healthbar::Initialize(parent);
  burnParticle->GetNode().SetActive(true);
  burnParticle->Play();
}

void fight_healthbar_explode::ManualUpdate() {
  fight_healthbar::ManualUpdate();
  if (timer && timer->timeOut && burnParticle->isPlaying()) burnParticle->Stop();
}

void fight_healthbar_explode::setHealthbarScale(float) {
  fight_healthbar::setHealthbarScale(1);
  if (!timer) return;
  const float fuse = timer->aliveTime();
  // With a maskMaxScale of 3 and 1 of 4 seconds gone, burnt is 0.75 and the spark stands 1.5 left
  // of the mask. A fuse of zero counts as burnt out, which also avoids the division.
  const float burnt = maskMaxScale * (fuse > 0 ? engine::Clamp01(timer->aliveTimeCount / fuse) : 1);
  ropeMask->SetLocalScale({burnt, healthbar_height(), 1});
  burnParticle->GetNode().SetLocalPosition(ropeMask->LocalPosition() - Vec3(2 * burnt, 0, 0));
}

// The fuse of a bomb that flies and bounces: it rides along, where other bars keep their height.
class fight_healthbar_monster_s4_boss004Bomb : public fight_healthbar_explode {
 public:
  FIELDS(fight_healthbar_explode);

  void ManualUpdate() override {
    SetTargetY(GetNode().WorldPosition().y);
    fight_healthbar_explode::ManualUpdate();
  }
};
REGISTER_CLASS(fight_healthbar_monster_s4_boss004Bomb);
