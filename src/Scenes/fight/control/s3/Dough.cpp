// The small dough, which stays where it fell.

#include "Engine/Describe/Describe.h"
#include "Scenes/fight/control/states/FightStates.h"
#include "Scenes/fight/control/states/fight_actorcomp_control_animate_statemachine.h"

class fight_actorcomp_control_animate_s3_boss006doughSmall : public fight_actorcomp_control_animate_statemachine {
 public:
  FIELDS(fight_actorcomp_control_animate_statemachine);

 private:
  std::shared_ptr<StateMachine> InitializeStatemachine() override {
    return StandardMachine({.corpse = MakeState<fight_states::CorpseState>(status::Dying)});
  }
};
REGISTER_CLASS(fight_actorcomp_control_animate_s3_boss006doughSmall);
