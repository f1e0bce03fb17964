#include "Scenes/fight/control/trees/fight_actorcomp_control_BT.h"

#include "Engine/Behaviour/Tree.h"
#include "Engine/Describe/Describe.h"
#include "Scenes/fight/actors/fight_actor_animate.h"
#include "Scenes/fight/control/trees/BehaviorTree.h"
#include "Scenes/fight/core/fight_manager.h"

DESCRIBE(fight_actorcomp_control_BT_Base, StatusControl);
DESCRIBE(fight_actorcomp_control_BT, fight_actorcomp_control_BT_Base, initialState, awakeOnFightBegin);
DESCRIBE(fight_actorcomp_control_animate_BT, fight_actorcomp_control_BT);
DESCRIBE(ObstacleControl, fight_actorcomp_control_BT);

void fight_actorcomp_control_BT_Base::OnAwake() {
  BT = GetNode().Get<BehaviorTree>();
  if (!BT || !BT->tree) return LogError(GetNode().Path(), ": its control needs a BehaviorTree with a tree");
  BT->Prepare();
  for (const auto& variable : BT->tree->variables) BTInitialVariables.emplace_back(variable.name, variable.value);
}

void fight_actorcomp_control_BT_Base::Initialize(fight_actor* actor) {
  StatusControl::Initialize(actor);
  ResetBTValues();
  ResumeBT();
}

void fight_actorcomp_control_BT_Base::OnDisabled() {
  ResetBTValues();
  if (BT) BT->DisableBehavior();
}

void fight_actorcomp_control_BT_Base::PauseStatus() {
  fight_actorcomp_control::PauseStatus();
  PauseBT();
}

void fight_actorcomp_control_BT_Base::ResumeStatus() {
  fight_actorcomp_control::ResumeStatus();
  ResumeBT();
}

void fight_actorcomp_control_BT_Base::ResetBTValues() {
  for (const auto& [name, value] : BTInitialVariables) BT->SetVariable(name, value);
}

void fight_actorcomp_control_BT_Base::PauseBT() {
  if (BT) BT->DisableBehavior(true);
}

void fight_actorcomp_control_BT_Base::ResumeBT() {
  if (BT) BT->EnableBehavior();
}

void fight_actorcomp_control_BT::Initialize(fight_actor* actor) {
  fight_actorcomp_control_BT_Base::Initialize(actor);
  if (initialState == InitialState::Sleep && awakeOnFightBegin) {
    Listen(fight_manager::ins->onFightBegin, &fight_actorcomp_control_BT::AwakeOnFightBegin);
  }
}

void fight_actorcomp_control_BT::PauseStatus() {
  StatusControl::PauseStatus();
  PauseBT();
}

void fight_actorcomp_control_BT::ResumeStatus() {
  StatusControl::ResumeStatus();
  ResumeBT();
}

void fight_actorcomp_control_animate_BT::Initialize(fight_actor* actor) {
  actor_animate = dynamic_cast<fight_actor_animate*>(actor);
  fight_actorcomp_control_BT::Initialize(actor);
  conduct::ShowHealthbar(*actor);
}

bool fight_actorcomp_control_animate_BT::PlaySleep() {
  conduct::HideHealthbar(*actor);
  return fight_actorcomp_control_BT::PlaySleep();
}

bool fight_actorcomp_control_animate_BT::PlayAwake() {
  conduct::ShowHealthbar(*actor);
  return fight_actorcomp_control_BT::PlayAwake();
}

bool fight_actorcomp_control_animate_BT::PlayDying() {
  conduct::HideHealthbar(*actor);
  return fight_actorcomp_control_BT::PlayDying();
}

bool fight_actorcomp_control_animate_BT::PlayDead() {
  conduct::HideHealthbar(*actor);
  return fight_actorcomp_control_BT::PlayDead();
}

void ObstacleControl::OnAwakeAnimationDone(std::string_view anim_name) {
  if (anim_name == status::Awake.name && fight_actor::IsAlive(actor)) PlayStatus(status::Idle_Fight);
}

bool ObstacleControl::PlayDead() {
  conduct::HideHealthbar(*actor);
  CurrentStatus = status::Dead;
  return conduct::RemainOrVanish(*actor, true);
}
