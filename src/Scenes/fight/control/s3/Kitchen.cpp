// What comes along the belt of the midnight kitchen: mallets, a rolling pin, presses and shakers.

#include "Scenes/fight/actors/s3/Kitchen.h"

#include "Engine/Describe/Describe.h"
#include "Presentation/Animation/KervoAnimationHelper.h"
#include "Scenes/fight/actors/Characters.h"
#include "Scenes/fight/control/ObjectControl.h"
#include "Scenes/fight/control/states/FightStates.h"
#include "Scenes/fight/control/states/fight_actorcomp_control_animate_statemachine.h"
#include "Scenes/fight/control/trees/fight_actorcomp_control_BT.h"
#include "Scenes/fight/core/Mover.h"
#include "Scenes/fight/core/Shapes.h"
#include "Scenes/fight/skills/fight_actorcomp_skill.h"
#include "Scenes/fight/skills/kit/Field.h"

class fight_actorcomp_control_animate_BT_s3_005hammer : public ObstacleControl {
 public:
  FIELDS(ObstacleControl);
};
REGISTER_CLASS(fight_actorcomp_control_animate_BT_s3_005hammer);

namespace {

constexpr Status kPinRoll{"Roll"};

const ActorVar<float> AwokenFrom{"AwokenFrom"};

class RollingPinAwakeState : public fight_states::AwakeState {
 public:
  using AwakeState::AwakeState;

  void OnEnterState(std::string_view stateBefore) override {
    actor->SetDirection(1);
    actor->actor_variables.Set(AwokenFrom, X(actor));
    AwakeState::OnEnterState(stateBefore);
  }

  void OnUpdateState(float deltaTime) override {
    if (!RequestIfInterrupted() && awakeDone) Request(kPinRoll);
  }
};

class RollingPinStunState : public fight_states::StunState {
 public:
  using StunState::StunState;

  void OnUpdateState(float deltaTime) override {
    if (!actor->isStunned) {
      Request(kPinRoll);
    } else if (actor->isDead) {
      Request(status::Dying);
    }
  }
};

// To the right, with whoever is in front of it, until it has gone its way.
class RollingPinRollState : public fight_states::FightActorAnimateState {
 public:
  RollingPinRollState(fight_actor_animate* actor, Status status, float rollDistance)
      : FightActorAnimateState(actor, status), rollDistance(rollDistance) {}

  void OnEnterState(std::string_view stateBefore) override {
    FightActorAnimateState::OnEnterState(stateBefore);
    actor->animation_helper()->SetAnimation(kPinRoll.name, {.loop = true});
  }

  void OnUpdateState(float deltaTime) override {
    if (RequestIfInterrupted()) return;
    if (X(actor) >= actor->actor_variables.Get(AwokenFrom) + rollDistance) return actor->Suicide();
    conduct::SetAnimationSpeed(*actor, conduct::GetRunAnimSpeed(*actor));
    actor->SetDirection(1);
    actor->physics->SetVelocityX(actor->moveSpeed(), false);
    PushHeroes();
  }

 private:
  void PushHeroes() const {
    const CollisionInfo& body = HurtShape(actor);
    const Rect front{body.Center().x, PlayArea().y, body.Width() / 2, PlayArea().height};
    if (front.x >= PlayArea().XMax() || Step() <= 0) return;
    for (fight_actor_animate* hero : MainHeroes()) {
      const float way = front.XMax() - X(hero);
      if (way > 0 && HurtShape(hero).CheckCollision(front)) hero->physics->SetVelocityXByDistance(way, Step(), true);
    }
  }

  const float rollDistance;
};

class RollingPinDyingState : public fight_states::DyingState {
 public:
  using DyingState::DyingState;

  void OnEnterState(std::string_view stateBefore) override {
    FightActorAnimateState::OnEnterState(stateBefore);
    conduct::HideHealthbar(*actor);
    conduct::CancelSkill(*actor);
    PlayAndAwait(actor->actor_variables.Get(IS_SUICIDED) ? "Suicide" : "Dying", dyingDone);
  }
};

}  // namespace

class fight_actorcomp_control_animate_s3_005rollingPin : public fight_actorcomp_control_animate_statemachine {
 public:
  FIELDS(fight_actorcomp_control_animate_statemachine);

 private:
  std::shared_ptr<StateMachine> InitializeStatemachine() override {
    using namespace status;
    auto machine = std::make_shared<StateMachine>();
    Configure(*machine, MakeState<RollingPinAwakeState>(Awake), {Dying, Idle_Fight, Stunned, kPinRoll});
    Configure(*machine, MakeState<RollingPinStunState>(Stunned), {kPinRoll, Dying});
    Configure(*machine, MakeState<RollingPinRollState>(kPinRoll, RankStat("rollDistance")),
              {Idle_Fight, Stunned, Dying});
    Configure(*machine, MakeState<fight_states::IdleState>(Idle_Fight), {Stunned, Dying});
    Configure(*machine, MakeState<RollingPinDyingState>(Dying), {Dead});
    Configure(*machine, MakeState<fight_states::DeadState>(Dead), {});
    return machine;
  }
};
REGISTER_CLASS(fight_actorcomp_control_animate_s3_005rollingPin);

// Strikes whenever it can. The belt says when it may, by the variable that its skill's condition reads.
class fight_actorcomp_control_inanimate_object_s3_005press : public CastingObjectControl {
 public:
  FIELDS(CastingObjectControl);

  void Initialize(fight_actor* actor) override {
    CastingObjectControl::Initialize(actor);
    actor->actor_variables.Set(activated, false);
  }

  bool PlayStatus(Status action, StatusArgument actionParams = {}) override {
    return action == status::Dead ? PlayDead() : CastingObjectControl::PlayStatus(action, actionParams);
  }

  bool PlayDead() override {
    CurrentStatus = status::Dead;
    return conduct::RemainOrVanish(*actor, false);
  }
};
REGISTER_CLASS(fight_actorcomp_control_inanimate_object_s3_005press);

class fight_actorcomp_control_inanimate_object_s3_005sprinkle
    : public fight_actorcomp_control_inanimate_object_s3_005press {
 public:
  FIELDS(fight_actorcomp_control_inanimate_object_s3_005press);
};
REGISTER_CLASS(fight_actorcomp_control_inanimate_object_s3_005sprinkle);
