// What a runaway pearl does, and what it does no more.

#include "Scenes/fight/actors/epilogue/PearlChase.h"
#include "Engine/Describe/Describe.h"
#include "Scenes/fight/control/Conduct.h"
#include "Scenes/fight/control/states/FightStates.h"
#include "Scenes/fight/control/states/fight_actorcomp_control_animate_statemachine.h"
#include "Scenes/fight/skills/fight_actorcomp_skill.h"

namespace status {

// This status exists only for the pearl. It needs a name of its own because the machine below
// configures its transitions by status.
inline constexpr Status RunAway{"RunAway"};

}  // namespace status

namespace fight_states {

// Catches its breath between two dashes.
class PearlIdleState : public IdleState {
 public:
  using IdleState::IdleState;

  void OnUpdateState(float deltaTime) override {
    // Once another state has been granted, nothing of the idle frame may follow.
    if (IsHeldUp() || Request(status::RunAway)) return;
    conduct::SpreadOut(*actor, overlap_tolerance());
    // Running away needs a default skill that can be cast, so a new one is picked for the next
    // attempt.
    actor->skill->ForcePickNewSkill(SkillType::Default);
  }
};

class PearlRunawayState : public FightActorAnimateState {
 public:
  using FightActorAnimateState::FightActorAnimateState;

  // A dash is a default skill. It cannot begin while an animation of the last skill is still
  // playing or while no default skill can be cast, and the pearl then stays in its idle state.
  bool CanEnter() override {
    return !actor->skill->isSkillAnimationPlaying() && actor->skill->CanCastSkill(SkillType::Default, nullptr);
  }

  void OnEnterState(std::string_view stateBefore) override {
    FightActorAnimateState::OnEnterState(stateBefore);
    // The result is kept because a cast can still fail after CanEnter has agreed. The update then
    // goes back to idle instead of waiting for an animation that never began.
    castResult = actor->skill->CastSkill(SkillType::Default, actor->control->GetCurrentAttackTarget());
  }

  void OnUpdateState(float deltaTime) override {
    if (!castResult && Request(status::Idle_Fight)) return;
    // An interruption is looked at before the end of the dash, so it wins when both fall in one
    // frame.
    if (RequestIfInterrupted()) return;
    if (!actor->skill->isSkillAnimationPlaying()) Request(status::Idle_Fight);
  }

 private:
  bool castResult = false;
};

class PearlDeadState : public FightActorAnimateState {
 public:
  // The cast to a reference throws std::bad_cast for an actor that is no pearl, so the pointer is
  // never null afterwards.
  PearlDeadState(fight_actor_animate* actor, Status status)
      : FightActorAnimateState(actor, status),
        actor_pearl(&dynamic_cast<fight_actor_animate_character_monster_epilogue_pearl&>(*actor)) {}

  void OnEnterState(std::string_view stateBefore) override {
    FightActorAnimateState::OnEnterState(stateBefore);
    // The pearl is dropped before the actor is told to remain or vanish, while it is still in its
    // place.
    if (actor_pearl->dropPearlOnDead) actor_pearl->DropPearl();
    conduct::RemainOrVanish(*actor, false);
  }

 private:
  fight_actor_animate_character_monster_epilogue_pearl* const actor_pearl;
};

}  // namespace fight_states

class fight_actorcomp_control_animate_epilogue_pearl : public fight_actorcomp_control_animate_statemachine {
 public:
  FIELDS(fight_actorcomp_control_animate_statemachine);

 private:
  std::shared_ptr<StateMachine> InitializeStatemachine() override {
    using namespace fight_states;
    using namespace status;
    // Each line gives a state and the states that may follow it. Only Idle_Fight, Stunned and
    // RunAway itself lead to RunAway, and nothing leads out of Dead, so the drop in that state
    // cannot be repeated by a change of state.
    auto machine = std::make_shared<StateMachine>();
    Configure(*machine, MakeState<SleepState>(Sleep), {Awake});
    Configure(*machine, MakeState<AwakeState>(Awake), {Idle_Fight, Dying, Stunned});
    Configure(*machine, MakeState<PearlIdleState>(Idle_Fight), {Stunned, Dying, RunAway});
    Configure(*machine, MakeState<PearlRunawayState>(RunAway), {Stunned, Dying, RunAway, Idle_Fight});
    Configure(*machine, MakeState<StunState>(Stunned), {Dying, Idle_Fight, RunAway});
    Configure(*machine, MakeState<DyingState>(Dying), {Dead});
    Configure(*machine, MakeState<PearlDeadState>(Dead), {});
    return machine;
  }
};
REGISTER_CLASS(fight_actorcomp_control_animate_epilogue_pearl);

class fight_actorcomp_control_inanimate_object_epilogue_pearlpickup : public fight_actorcomp_control {
 public:
  FIELDS(fight_actorcomp_control);

  // Nothing is played and the caller gets false; the log names the status that was asked for.
  bool PlayStatus(Status action, StatusArgument actionParams = {}) override {
    LogError("A lost pearl takes no status: ", action.name);
    return false;
  }
};
REGISTER_CLASS(fight_actorcomp_control_inanimate_object_epilogue_pearlpickup);
