/*
 * Builds the state machine of a boss that tires. FightingMachine wraps the common states from
 * Awake to Stunned so that each, after its own update, asks for Exhausted while the boss's
 * isExhausted holds. RestState gives the steps of the rest a timer that starts on entering, and a
 * subclass adds those steps to the machine.
 */
#include "Scenes/fight/control/states/TiringControl.h"

#include "Engine/Describe/Describe.h"
#include "Presentation/Animation/KervoAnimationHelper.h"

namespace fight_states {
namespace {

// Its request comes last, and so holds over any that the common state has made.
template <class Common>
class Tires : public Common {
 public:
  // On a reference, dynamic_cast throws for an actor that is not a TiringBoss.
  Tires(fight_actor_animate* actor, Status status) : Common(actor, status), boss(dynamic_cast<TiringBoss&>(*actor)) {}

  void OnUpdateState(float deltaTime) override {
    Common::OnUpdateState(deltaTime);
    if (boss.isExhausted) this->Request(status::Exhausted);
  }

 private:
  const TiringBoss& boss;
};

class NeverWalks : public Tires<GotoOpponentState> {
 public:
  using Tires::Tires;

  // The other states still list GotoOpponent as a target, but it can never be entered, so the boss
  // keeps its place.
  bool CanEnter() override { return false; }
};

}  // namespace

RestState::RestState(fight_actor_animate* actor, Status status, float seconds)
    : FightActorAnimateState(actor, status), actor_boss(&dynamic_cast<TiringBoss&>(*actor)), timer(seconds) {}

void RestState::OnEnterState(std::string_view stateBefore) {
  FightActorAnimateState::OnEnterState(stateBefore);
  timer.Restart();
}

void RestState::PlayIntoLoop(std::string_view start, std::string_view loop) const {
  actor->animation_helper()->SetAnimation(start, {.then = loop});
}

}  // namespace fight_states

DESCRIBE(TiringControl, fight_actorcomp_control_animate_statemachine);

void TiringControl::Initialize(fight_actor* actor) {
  // Set before the base, so that whatever that sets up can already use it.
  actor_boss = &dynamic_cast<TiringBoss&>(*actor);
  fight_actorcomp_control_animate_statemachine::Initialize(actor);
}

std::shared_ptr<StateMachine> TiringControl::FightingMachine(std::shared_ptr<State> dying) const {
  using namespace fight_states;
  using namespace status;
  auto machine = std::make_shared<StateMachine>();
  Configure(*machine, MakeState<SleepState>(Sleep), {Awake});
  // The list names the statuses that this state may change to. Exhausted has no state in this
  // machine yet: the subclass has to configure it.
  Configure(*machine, MakeState<Tires<AwakeState>>(Awake), {Idle_Fight, Dying, Stunned, Exhausted});
  Configure(*machine, MakeState<Tires<IdleState>>(Idle_Fight), {Stunned, Dying, CastSkill, GotoOpponent, Exhausted});
  Configure(*machine, MakeState<NeverWalks>(GotoOpponent), {Stunned, Dying, CastSkill, Idle_Fight, Exhausted});
  Configure(*machine, MakeState<Tires<CastSkillState>>(CastSkill),
            {Stunned, Dying, GotoOpponent, CastSkill, Idle_Fight, Exhausted});
  Configure(*machine, MakeState<Tires<StunState>>(Stunned), {Dying, Idle_Fight, CastSkill, GotoOpponent, Exhausted});
  Configure(*machine, dying ? dying : MakeState<DyingState>(Dying), {Dead});
  Configure(*machine, MakeState<DeadState>(Dead), {});
  return machine;
}
