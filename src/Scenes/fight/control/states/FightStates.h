#pragma once

#include "Scenes/fight/core/FightTypes.h"
#include "Utilities/StateMachine/State.h"

// The building blocks of every state-machine control. Nobody tells a state of a stun or a death: each looks for itself,
// and asks for the next one by its status.
namespace fight_states {

// Its name is its control's status while it lasts. The actor outlives it.
class FightActorAnimateState : public State {
 public:
  FightActorAnimateState(fight_actor_animate* actor, Status status)
      : State(std::string(status.name)), actor(actor), shown(status) {}

  // An override calls this first.
  void OnEnterState(std::string_view stateBefore) override;
  void OnUpdateState(float deltaTime) override {}
  void OnExitState(std::string_view stateNext) override {}
  bool CanEnter() override { return true; }

 protected:
  bool Request(Status next) { return TryTransit(next.name); }
  // False without a skill.
  bool RequestCast(fight_skill* skill);
  // Dying when dead, Idle_Fight when the heroes have lost, Stunned when stunned. Whether one was accepted.
  bool RequestIfInterrupted();
  // The same for one that is idle: once the heroes have lost, there it stays.
  bool IsHeldUp();
  fight_skill* TimelineSkillToCast() const;
  static bool FightIsLost();
  // Plays it once, and sets `done` at its end; at once for a body that lacks it. Until StopAwaiting.
  void PlayAndAwait(std::string_view animation, bool& done);
  void StopAwaiting() { awaited.Clear(); }

  fight_actor_animate* const actor;

 private:
  const Status shown;
  Subscriptions awaited;
};

// Until the fight begins; not at all without the animation.
class SleepState : public FightActorAnimateState {
 public:
  using FightActorAnimateState::FightActorAnimateState;
  void OnEnterState(std::string_view stateBefore) override;
  void OnUpdateState(float deltaTime) override;
  void OnExitState(std::string_view stateNext) override;

 protected:
  bool sleepExists = false;
};

class AwakeState : public FightActorAnimateState {
 public:
  using FightActorAnimateState::FightActorAnimateState;
  void OnEnterState(std::string_view stateBefore) override;
  void OnUpdateState(float deltaTime) override;
  void OnExitState(std::string_view stateNext) override { StopAwaiting(); }

 protected:
  bool awakeDone = false;
};

class IdleState : public FightActorAnimateState {
 public:
  IdleState(fight_actor_animate* actor, Status status, Status walk = status::GotoOpponent)
      : FightActorAnimateState(actor, status), walk(walk) {}

  void OnEnterState(std::string_view stateBefore) override;
  void OnUpdateState(float deltaTime) override;

 protected:
  float overlap_tolerance() const;

 private:
  const Status walk;
};

// Keeps a band of distance to the opponent. It sets out when it is outside, and stops a little way inside.
class GotoOpponentState : public FightActorAnimateState {
 public:
  GotoOpponentState(fight_actor_animate* actor, Status status, float minDistance = 0, float maxDistance = 0.5f,
                    bool ignoreCooltime = false)
      : FightActorAnimateState(actor, status),
        minDistance(minDistance),
        maxDistance(maxDistance),
        ignoreCooltime(ignoreCooltime) {}

  bool CanEnter() override;
  void OnEnterState(std::string_view stateBefore) override;
  void OnUpdateState(float deltaTime) override;
  void OnExitState(std::string_view stateNext) override { flight = 0; }

 protected:
  // Whether there is no more reason to walk.
  bool HasArrived() const;
  // Towards the opponent; away when too close; through it when there is no room behind.
  float Direction();

  const float minDistance, maxDistance;
  const bool ignoreCooltime;

 private:
  float Margin() const;
  bool CanGoOn(float direction) const;

  float flight = 0;  // where it is getting away to
};

// Entered with the skill to cast, and left when that has played.
class CastSkillState : public FightActorAnimateState {
 public:
  using FightActorAnimateState::FightActorAnimateState;
  void OnEnterState(std::string_view stateBefore) override;
  void OnUpdateState(float deltaTime) override;

 protected:
  bool castResult = false;
};

class StunState : public FightActorAnimateState {
 public:
  using FightActorAnimateState::FightActorAnimateState;
  void OnEnterState(std::string_view stateBefore) override;
  void OnUpdateState(float deltaTime) override;
};

class DyingState : public FightActorAnimateState {
 public:
  using FightActorAnimateState::FightActorAnimateState;
  void OnEnterState(std::string_view stateBefore) override;
  void OnUpdateState(float deltaTime) override;
  void OnExitState(std::string_view stateNext) override { StopAwaiting(); }

 protected:
  bool dyingDone = false;
};

class DeadState : public FightActorAnimateState {
 public:
  using FightActorAnimateState::FightActorAnimateState;
  void OnEnterState(std::string_view stateBefore) override;
};

// In place of Dying, for whoever stays lying where it fell. A body that still stirs goes on to play `loop`.
class CorpseState : public FightActorAnimateState {
 public:
  CorpseState(fight_actor_animate* actor, Status status, std::string_view loop = {})
      : FightActorAnimateState(actor, status), loop(loop) {}

  void OnEnterState(std::string_view stateBefore) override;

 private:
  const std::string_view loop;
};

}  // namespace fight_states
