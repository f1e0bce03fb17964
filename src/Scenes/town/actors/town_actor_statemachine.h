#pragma once

#include <initializer_list>
#include <string_view>

#include "Scenes/town/actors/town_actor_prefab.h"

// The states that an actor of the town can be in.
namespace town_actor_state {
inline constexpr std::string_view Idle = "Idle", Walk = "Walk", GotoUserClickPos = "GotoUserClickPos",
                                  StayAtUserClickPos = "StayAtUserClickPos", Posing = "Posing",
                                  PosingToIdle = "PosingToIdle", GotoInteractionPoint = "GotoInteractionPoint",
                                  WaitInteractionFinish = "WaitInteractionFinish", Hungry = "Hungry", Eat = "Eat",
                                  Rest = "Rest", Happy = "Happy";
}

// Decides, late in each frame, what its actor does. A state is only a name: there is no table of transitions, and any
// may follow any other. A kind of machine adds its own states after the common ones in OnLateUpdate.
class town_actor_statemachine : public Component {
 public:
  using PoseMeta = town_actor_prefab::PoseMeta;

  static void Describe(Class<town_actor_statemachine>& c);

  std::string_view state() const { return current; }
  bool IsIn(std::initializer_list<std::string_view> states) const;

  // Places the actor and enters its first state.
  virtual void Initialize(town_actor_prefab& actor) = 0;
  virtual void OnLateUpdate();
  virtual void PlayIdle() = 0;
  virtual void ActorDoPose(const PoseMeta& poseMeta) = 0;
  virtual void GotoUserClickPos(float targetPos, bool stayAfterReachTargetPos) = 0;
  virtual void OnEnabled() { SetState(town_actor_state::Idle); }
  virtual void OnDisabled() { SetState(town_actor_state::Idle); }

 protected:
  // One of `town_actor_state`.
  void SetState(std::string_view next);
  // For what a state has begun and must not leave behind.
  virtual void OnLeave(std::string_view left) {}

  virtual void UpdateIdle() = 0;
  virtual void UpdateWalk() = 0;
  virtual void UpdateGotoUserClickPos() = 0;
  virtual void UpdateStayAtUserClickPos() = 0;
  virtual void UpdatePosing() = 0;
  virtual void UpdatePosingToIdle() = 0;

  Ref<town_actor_prefab> parent;

 private:
  std::string_view current;
};
