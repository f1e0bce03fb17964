#include "Engine/Describe/Describe.h"
#include "Scenes/fight/actors/Characters.h"
#include "Scenes/fight/control/ObjectControl.h"
#include "Scenes/fight/control/states/FightStates.h"
#include "Scenes/fight/control/states/fight_actorcomp_control_animate_statemachine.h"

class fight_actorcomp_control_animate_epilogue_otaku : public fight_actorcomp_control_animate_statemachine {
 public:
  FIELDS(fight_actorcomp_control_animate_statemachine);

 private:
  std::shared_ptr<StateMachine> InitializeStatemachine() override {
    if (!actor_animate->AsMonster()->remainCorpse) return StandardMachine({});
    return StandardMachine({.corpse = MakeState<fight_states::CorpseState>(status::Dying, "Corpse_Loop")});
  }
};
REGISTER_CLASS(fight_actorcomp_control_animate_epilogue_otaku);

class fight_actorcomp_control_inanimate_object_epilogue_figureOtakuSpawner : public CastingObjectControl {
 public:
  FIELDS(CastingObjectControl);
};
REGISTER_CLASS(fight_actorcomp_control_inanimate_object_epilogue_figureOtakuSpawner);
