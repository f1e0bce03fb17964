#pragma once

#include <initializer_list>
#include <memory>

#include "Scenes/fight/control/Conduct.h"
#include "Scenes/fight/control/fight_actorcomp_control.h"
#include "Utilities/StateMachine/StateMachine.h"

// Drives a monster by a machine of fight states, built anew for each use and advanced late in the frame. The states
// decide every change, so it takes no status from outside. A kind builds its own machine, or exchanges a state of the
// standard one.
class fight_actorcomp_control_animate_statemachine : public fight_actorcomp_control {
 public:
  using InitialState = conduct::InitialState;

  static void Describe(Class<fight_actorcomp_control_animate_statemachine>& c);

  void Initialize(fight_actor* actor) override;
  bool PlayStatus(Status action, StatusArgument actionParams = {}) override;
  // Only the animation stops.
  void PauseStatus() override;
  void ResumeStatus() override;
  void OnEnabled() override;
  void LateFrame() override;

  void SetCurrenStatus(Status status) { CurrentStatus = status; }

  InitialState initialState = InitialState::Awake;
  Ref<fight_actor_animate> actor_animate;
  std::shared_ptr<StateMachine> stateMachine;

 protected:
  // What takes a standard state's place; none keeps it.
  struct Exchanged {
    std::shared_ptr<State> idle;
    std::shared_ptr<State> gotoOpponent;  // may have another name
    std::shared_ptr<State> castSkill;     // may lead to Dead
    std::shared_ptr<State> corpse;        // is called Dying, and leads nowhere: such a machine has no Dead
  };

  // Not yet started.
  virtual std::shared_ptr<StateMachine> InitializeStatemachine() { return StandardMachine({}); }
  virtual bool ShouldRun() const;
  // Instant skills are cast beside whatever state it is in.
  virtual void TryCastInstantSkill();
  // Whatever state its actor is in.
  void CastInstantSkill();

  std::shared_ptr<StateMachine> StandardMachine(Exchanged exchanged) const;
  template <class Kind, class... Args>
  std::shared_ptr<State> MakeState(Status name, Args... args) const {
    return std::make_shared<Kind>(actor_animate, name, args...);
  }
  // Each trigger is called as the state that it leads to.
  static void Configure(StateMachine& machine, std::shared_ptr<State> state, std::initializer_list<Status> permits);
  // Of the actor's row, at its rank.
  float RankStat(std::string_view name) const;

 private:
  float timescale_before_pause = 1;
};
