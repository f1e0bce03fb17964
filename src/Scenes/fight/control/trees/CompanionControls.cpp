#include "Engine/Describe/Describe.h"
#include "Scenes/fight/actors/Companions.h"
#include "Scenes/fight/control/trees/fight_actorcomp_control_BT.h"

// Spirits and creams have no figure on the field, so their statuses are only names. Asleep, they take no orders.
class CompanionControl : public fight_actorcomp_control_BT_Base {
 public:
  FIELDS(fight_actorcomp_control_BT_Base);

  void Initialize(fight_actor* actor) override {
    fight_actorcomp_control_BT_Base::Initialize(actor);
    PlayStatus(status::Sleep);
  }

  bool PlayStatus(Status action, StatusArgument actionParams = {}) override {
    if (action == status::CastSkill) return TryPlayCastSkill(actionParams);
    if (action != status::Sleep && action != status::Idle_Fight) return false;
    CurrentStatus = action;
    return true;
  }
};
REGISTER_CLASS(CompanionControl);

class fight_actorcomp_control_inanimate_spirit_BT : public CompanionControl {
 public:
  FIELDS(CompanionControl);

  fight_actor_inanimate_spirit* spirit_actor() const {
    return dynamic_cast<fight_actor_inanimate_spirit*>(actor.Get());
  }
};
REGISTER_CLASS(fight_actorcomp_control_inanimate_spirit_BT);

class fight_actorcomp_control_inanimate_cream_BT : public CompanionControl {
 public:
  FIELDS(CompanionControl);

  fight_actor_inanimate_cream* cream_actor() const { return dynamic_cast<fight_actor_inanimate_cream*>(actor.Get()); }
};
REGISTER_CLASS(fight_actorcomp_control_inanimate_cream_BT);
