#pragma once

#include "Scenes/fight/actors/TiringBoss.h"
#include "Scenes/fight/control/states/FightStates.h"
#include "Scenes/fight/control/states/fight_actorcomp_control_animate_statemachine.h"
#include "Utilities/Time/KervoTimer.h"

namespace status {
inline constexpr Status Exhausted{"Exhausted"}, Recover{"Recover"};
}

namespace fight_states {

// One step of a tiring boss's rest. Its timer starts anew on entering; the step counts it.
class RestState : public FightActorAnimateState {
 public:
  RestState(fight_actor_animate* actor, Status status, float seconds);

  void OnEnterState(std::string_view stateBefore) override;

 protected:
  // The first once, then the second over and over.
  void PlayIntoLoop(std::string_view start, std::string_view loop) const;

  TiringBoss* const actor_boss;
  KervoTimer timer;
};

}  // namespace fight_states

// The control of a TiringBoss. It fights where it stands, and from any state of that goes to Exhausted; a kind adds
// that state and those that lead from it back to Idle_Fight.
class TiringControl : public fight_actorcomp_control_animate_statemachine {
 public:
  static void Describe(Class<TiringControl>& c);

  void Initialize(fight_actor* actor) override;
  // It wakes by itself when the fight begins, although its wave tells it to.
  bool PlayStatus(Status action, StatusArgument actionParams = {}) override { return false; }

  Ref<TiringBoss> actor_boss;

 protected:
  // From Sleep to Dead, without the rest. `dying` takes the common state's place.
  std::shared_ptr<StateMachine> FightingMachine(std::shared_ptr<State> dying = nullptr) const;
};
