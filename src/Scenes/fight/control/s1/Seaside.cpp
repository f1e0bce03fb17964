/*
 * Leaves the crab's ordinary fight to the base class and adds two statuses, which PlayStatus
 * catches before the base class sees them. SkillFail plays once and names RunAway as the status to
 * follow. RunAway is then played frame by frame, until the crab has left the field and is put into
 * its dead status.
 */
#include "Scenes/fight/control/trees/fight_actorcomp_control_BT.h"
#include "Scenes/fight/skills/kit/Kit.h"

// The crab of boss 002. With its lemon delivered or lost it counts as beaten, and runs off to the left.
class fight_actorcomp_control_animate_BT_002_bossCrab : public fight_actorcomp_control_animate_BT {
 public:
  FIELDS(fight_actorcomp_control_animate_BT);

  void Initialize(fight_actor* actor) override {
    fight_actorcomp_control_animate_BT::Initialize(actor);
    PlayOnce("Blend_Clean", {.track = 1});
  }

  bool PlayStatus(Status action, StatusArgument actionParams = {}) override {
    if (action == SkillFail) return PlaySkillFail();
    if (action == RunAway) return PlayRunAway();
    return fight_actorcomp_control_animate_BT::PlayStatus(action, actionParams);
  }

  bool PlayCastSkill(SkillType skillType) override {
    conduct::HideHealthbar(*actor);
    return fight_actorcomp_control_animate_BT::PlayCastSkill(skillType);
  }

 private:
  static constexpr Status SkillFail{"SkillFail"}, RunAway{"RunAway"};

  bool PlaySkillFail() {
    if (Is(SkillFail)) return true;
    conduct::HideHealthbar(*actor);
    Enter({SkillFail, kOnce, RunAway});
    PlayOnce("Blend_Dirty", {.track = 1});
    actor_animate->CureAllDebuffStatusEffects();
    return true;
  }

  // One frame of it.
  bool PlayRunAway() {
    constexpr float kHaste = 3, kOutOfSight = 8;
    // The status set in here closes the block, so the speed bonus and the first suicide come once,
    // though the method runs each frame. The bonus is added before GetRunAnimSpeed is asked.
    if (!Is(RunAway)) {
      actor->AddStatCoeff(CoeffName::MoveSpeedBuff, kHaste);
      CurrentStatus = RunAway;
      if (fight_actor::IsAlive(actor)) actor_animate->Suicide();
      Loop(RunAway.name, {.speed = GetRunAnimSpeed()});
    }
    conduct::Walk(*actor, -1);
    // With the left edge at 0, it walks on until x is below -8.
    if (Position().x >= PlayArea().x - kOutOfSight) return true;
    actor_animate->Suicide();
    PlayDead();
    return true;
  }
};
REGISTER_CLASS(fight_actorcomp_control_animate_BT_002_bossCrab);
