#pragma once

#include <string_view>
#include <utility>
#include <vector>

#include "Scenes/fight/control/StatusControl.h"

class BehaviorTree;

// Runs the behaviour tree on its node for as long as the actor is in use, each time from the tree's own first values.
class fight_actorcomp_control_BT_Base : public StatusControl {
 public:
  static void Describe(Class<fight_actorcomp_control_BT_Base>& c);

  ControlType controlType() const override { return ControlType::BehaviorTree; }
  void OnAwake() override;
  void Initialize(fight_actor* actor) override;
  void OnDisabled() override;
  // These leave the animation alone.
  void PauseStatus() override;
  void ResumeStatus() override;

  void ResetBTValues();
  void PauseBT();
  void ResumeBT();

  Ref<BehaviorTree> BT;

 protected:
  fight_actorcomp_control_BT_Base() = default;

 private:
  std::vector<std::pair<std::string_view, float>> BTInitialVariables;
};

// A tree's control with the usual statuses. It enters only the first by itself: the tree must see to stun and death.
class fight_actorcomp_control_BT : public fight_actorcomp_control_BT_Base {
 public:
  static void Describe(Class<fight_actorcomp_control_BT>& c);

  void Initialize(fight_actor* actor) override;
  void OnEnabled() override { EnterInitial(initialState); }
  void PauseStatus() override;
  void ResumeStatus() override;

  InitialState initialState = InitialState::Awake;
  bool awakeOnFightBegin = false;

 private:
  void AwakeOnFightBegin() { PlayStatus(status::Awake); }
};

// For an actor with health, whose bar shows while it is awake and alive.
class fight_actorcomp_control_animate_BT : public fight_actorcomp_control_BT {
 public:
  static void Describe(Class<fight_actorcomp_control_animate_BT>& c);

  void Initialize(fight_actor* actor) override;
  bool PlaySleep() override;
  bool PlayAwake() override;
  bool PlayDying() override;
  bool PlayDead() override;

  Ref<fight_actor_animate> actor_animate;
};

// For what stands in the party's way. It is woken while it is still too far away to be a target, and stays lying where
// it broke.
class ObstacleControl : public fight_actorcomp_control_BT {
 public:
  static void Describe(Class<ObstacleControl>& c);

  void OnAwakeAnimationDone(std::string_view anim_name) override;
  bool PlayDead() override;
};
