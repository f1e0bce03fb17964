// A pearl dashes away, through whoever stands there.

#include "Data/Skills/SkillRecords.h"
#include "Scenes/fight/skills/families/BodyCharge.h"
#include "Scenes/fight/skills/kit/Kit.h"

// Runs its body into whoever is in its way, once. The direction is settled in Initialize and not
// corrected later, so a target that moves during the delay can be missed. OnEnabled then starts
// the attack, which waits, dashes and rams for the same number of seconds, with a trail that is
// held until the ramming ends.
class fight_actorcomp_control_skill_monster_epilogue_pearl_default_000 : public BodyCharge {
 public:
  FIELDS(BodyCharge, distanceField, moveDelayField, moveTimeField, OPTIONAL(trailFxPrefab));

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
    // The `<=` makes even a delay of 0 wait for one frame. Dying during the wait calls the dash
    // off.
    for (float waited = 0; waited <= moveDelay; waited += Step()) {
      if (CasterIs(Dead)) co_return;
      co_await NextFrame();
      co_await Thaw();
    }
    Dash(Stat(distanceField), seconds);
    Node* body = caster()->GetSlot(SlotType::Slot_Body);
    const Held trail = Fx(trailFxPrefab, body->WorldPosition(), {.direction = caster()->direction_x(), .follow = body});
    co_await Ram(seconds);
  }

  float moveTime() const {
    const float seconds = Stat(moveTimeField);
    if (seconds > 0) return seconds;
    LogWarning("MoveTime 0!");
    return 1;
  }

  SkillStatField distanceField, moveDelayField, moveTimeField;
  const Template* trailFxPrefab = nullptr;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_epilogue_pearl_default_000);
