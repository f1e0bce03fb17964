/*
 * Starts an energy bar animation as the actor is set up, at a speed that fits it to the life given
 * by the actor's timer.
 */
#include "Scenes/fight/actors/fight_actorcomp_optional.h"
#include "Scenes/fight/control/trees/fight_actorcomp_control_BT.h"
#include "Scenes/fight/skills/kit/Kit.h"

// The small grinder of boss 005, which shows how long it has left to run.
class fight_actorcomp_control_animate_BT_005_bossGrinder : public fight_actorcomp_control_animate_BT {
 public:
  FIELDS(fight_actorcomp_control_animate_BT);

  void Initialize(fight_actor* actor) override {
    fight_actorcomp_control_animate_BT::Initialize(actor);
    const auto* timer = GetNode().Get<fight_actorcomp_optional_timer>();
    const float aliveTime = timer ? timer->aliveTime() : 0;
    // At 1 / aliveTime, a clip of one second lasts the whole life: 8 seconds give a speed of
    // 0.125. No timer, or a time of zero, means no bar.
    if (aliveTime > 0) PlayOnce("Blend_EnergyBar", {.track = 1, .speed = 1 / aliveTime});
  }
};
REGISTER_CLASS(fight_actorcomp_control_animate_BT_005_bossGrinder);
