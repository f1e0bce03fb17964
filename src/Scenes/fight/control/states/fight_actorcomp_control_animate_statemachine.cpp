#include "Scenes/fight/control/states/fight_actorcomp_control_animate_statemachine.h"

#include "Engine/Describe/Describe.h"
#include "Scenes/fight/actors/Characters.h"
#include "Scenes/fight/control/states/FightStates.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/skills/fight_skill.h"

using MachineControl = fight_actorcomp_control_animate_statemachine;

DESCRIBE(fight_actorcomp_control_animate_statemachine, fight_actorcomp_control, initialState);

void MachineControl::Initialize(fight_actor* actor) {
  fight_actorcomp_control::Initialize(actor);
  actor_animate = dynamic_cast<fight_actor_animate*>(actor);
  stateMachine = InitializeStatemachine();
}

std::shared_ptr<StateMachine> MachineControl::StandardMachine(Exchanged exchanged) const {
  using namespace fight_states;
  using namespace status;
  if (!exchanged.gotoOpponent) exchanged.gotoOpponent = MakeState<GotoOpponentState>(GotoOpponent);
  const Status walk{exchanged.gotoOpponent->Name()};
  if (!exchanged.idle) exchanged.idle = MakeState<IdleState>(Idle_Fight, walk);
  if (!exchanged.castSkill) exchanged.castSkill = MakeState<CastSkillState>(CastSkill);

  auto machine = std::make_shared<StateMachine>();
  Configure(*machine, MakeState<SleepState>(Sleep), {Awake});
  Configure(*machine, MakeState<AwakeState>(Awake), {Idle_Fight, Dying, Stunned});
  Configure(*machine, exchanged.idle, {Stunned, Dying, CastSkill, walk});
  Configure(*machine, exchanged.gotoOpponent, {Stunned, Dying, CastSkill, Idle_Fight});
  Configure(*machine, exchanged.castSkill, {Stunned, Dying, Dead, walk, CastSkill, Idle_Fight});
  Configure(*machine, MakeState<StunState>(Stunned), {Dying, Idle_Fight, CastSkill, walk});
  if (exchanged.corpse) {
    Configure(*machine, exchanged.corpse, {});
    return machine;
  }
  Configure(*machine, MakeState<DyingState>(Dying), {Dead});
  Configure(*machine, MakeState<DeadState>(Dead), {});
  return machine;
}

void MachineControl::Configure(StateMachine& machine, std::shared_ptr<State> state,
                               std::initializer_list<Status> permits) {
  TransitCondition* condition = machine.Configure(std::move(state));
  if (!condition) return;
  for (const Status next : permits) condition->Permit(std::string(next.name), std::string(next.name));
}

float MachineControl::RankStat(std::string_view name) const {
  return dynamic_cast<const ICharacterActor&>(*actor).data_character()->Get_RankInfo_Stat(actor->rank(), name);
}

void MachineControl::OnEnabled() {
  if (stateMachine->IsRunning()) return;
  stateMachine->Start((initialState == InitialState::Sleep ? status::Sleep : status::Awake).name);
}

bool MachineControl::ShouldRun() const { return !actor_animate->isFreezed() && !fight_manager::ins->IsPaused(); }

void MachineControl::LateFrame() {
  const auto machine = stateMachine;  // a state may end this use, and the next one builds another
  if (!machine || !ShouldRun()) return;
  machine->Update(fight_manager::ins->fight_deltaTime());
  if (IsActiveAndEnabled()) TryCastInstantSkill();
}

void MachineControl::TryCastInstantSkill() {
  if (!fight_actor::IsInvalid(actor)) CastInstantSkill();
}

void MachineControl::CastInstantSkill() {
  fight_skill* skill = actor->skill->CurrentSkillToCast(SkillSearchMode::InstantOnly);
  if (!skill || skill->skill_data->isTimelineType) return;
  const SkillType type = skill->skillType();
  actor->skill->CastSkill(skill, GetCurrentAttackTarget(), true);
  actor->skill->PickNewSkill(type);
}

bool MachineControl::PlayStatus(Status action, StatusArgument actionParams) {
  LogError("상태머신 기반 컨트롤러는 State 내에서 Transit 조건들을 판정해야 합니다!");
  return false;
}

void MachineControl::PauseStatus() {
  if (!isPaused) timescale_before_pause = conduct::StopAnimation(*actor);
  fight_actorcomp_control::PauseStatus();
}

void MachineControl::ResumeStatus() {
  fight_actorcomp_control::ResumeStatus();
  conduct::SetAnimationSpeed(*actor, timescale_before_pause);
}

// Keeps the distance that its row gives, also while its attack cools down.
class fight_actorcomp_control_animate_ranged : public MachineControl {
 public:
  FIELDS(MachineControl, minDistanceName, maxDistanceName);

 private:
  std::shared_ptr<StateMachine> InitializeStatemachine() override {
    return StandardMachine({.gotoOpponent = MakeState<fight_states::GotoOpponentState>(
                                status::GotoOpponent, RankStat(minDistanceName), RankStat(maxDistanceName), true)});
  }

  std::string minDistanceName = "moveDistanceMin", maxDistanceName = "moveDistanceMax";
};
REGISTER_CLASS(fight_actorcomp_control_animate_ranged);
