// A pearl dashes away, through whoever stands there.

#include "Scenes/fight/skills/families/BodyCharge.h"
#include "Scenes/fight/skills/kit/Kit.h"

class fight_actorcomp_control_skill_monster_epilogue_pearl_default_000 : public BodyCharge {
 public:
  FIELDS(BodyCharge, distanceField, moveDelayField, moveTimeField);

  void Initialize(fight_actor* actor) override {
    BodyCharge::Initialize(actor);
    const float x = X(caster());
    const auto* target = caster()->control->GetCurrentAttackTarget();
    // Without anybody to run at, it runs for the nearer edge.
    caster()->SetDirection(target ? Side(X(target) - x) : Side(x - PlayArea().Center().x));
  }

  void OnEnabled() override { Run(Attack()); }

 private:
  Routine Attack() {
    const float moveDelay = Stat(moveDelayField), seconds = moveTime();
    for (float waited = 0; waited <= moveDelay; waited += Step()) {
      if (CasterIs(Dead)) co_return;
      co_await NextFrame();
    }
    Dash(Stat(distanceField), seconds);
    co_await Ram(seconds);
  }

  float moveTime() const {
    const float seconds = Stat(moveTimeField);
    if (seconds > 0) return seconds;
    LogWarning("MoveTime 0!");
    return 1;
  }

  SkillStatField distanceField, moveDelayField, moveTimeField;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_epilogue_pearl_default_000);
