// The small dough, which stays where it fell.

#include "Engine/Describe/Describe.h"
#include "Presentation/Animation/KervoAnimationHelper.h"
#include "Scenes/fight/actors/fight_actor_animate.h"
#include "Scenes/fight/control/Conduct.h"
#include "Scenes/fight/control/states/FightStates.h"
#include "Scenes/fight/control/states/fight_actorcomp_control_animate_statemachine.h"

namespace {

class DoughCorpseState : public fight_states::FightActorAnimateState {
 public:
  using FightActorAnimateState::FightActorAnimateState;

  void OnEnterState(std::string_view stateBefore) override {
    FightActorAnimateState::OnEnterState(stateBefore);
    conduct::HideHealthbar(*actor);
    conduct::CancelSkill(*actor);
    actor->animation_helper()->SetAnimation("Corpse", false);
  }
};

}  // namespace

class fight_actorcomp_control_animate_s3_boss006doughSmall : public fight_actorcomp_control_animate_statemachine {
 public:
  FIELDS(fight_actorcomp_control_animate_statemachine);

 private:
  std::shared_ptr<StateMachine> InitializeStatemachine() override {
    return StandardMachine({.corpse = MakeState<DoughCorpseState>(status::Dying)});
  }
};
REGISTER_CLASS(fight_actorcomp_control_animate_s3_boss006doughSmall);
