// How the Great Guest's minions behave: the small ones run at the party and burst, the big ones walk up and down. None
// of them outlasts the phase that it came in.

#include <cmath>

#include "Engine/Describe/Describe.h"
#include "Presentation/Animation/KervoAnimationHelper.h"
#include "Scenes/fight/actors/Characters.h"
#include "Scenes/fight/actors/fight_actorcomp_optional.h"
#include "Scenes/fight/actors/s4/Guest.h"
#include "Scenes/fight/control/Conduct.h"
#include "Scenes/fight/control/states/FightStates.h"
#include "Scenes/fight/control/states/fight_actorcomp_control_animate_statemachine.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/skills/fight_actorcomp_skill.h"
#include "Scenes/fight/skills/fight_skill.h"
#include "Scenes/fight/skills/kit/Field.h"

// The small ones go off near their target.
class fight_actor_animate_character_monster_boss006MinionSmall : public fight_actor_animate_character_monster {
 public:
  FIELDS(fight_actor_animate_character_monster, explodeDetectRangeField);

  // Along x.
  float explodeDetectRange() const { return explodeDetectRangeField.GetValue(this); }

 private:
  RankInfoField explodeDetectRangeField;
};
REGISTER_CLASS(fight_actor_animate_character_monster_boss006MinionSmall);

namespace fight_states {

// What the states of a small one share.
class BurstingState : public FightActorAnimateState {
 public:
  using FightActorAnimateState::FightActorAnimateState;

 protected:
  // Returns whether the request was taken, so that a caller can fall back on something else when
  // it was not.
  bool Burst() { return RequestCast(actor->skill->GetPickedSkill(SkillType::Auto)); }
  bool IsTimeUp() const {
    // A minion without this component never runs out of time.
    const auto* timer = actor->GetNode().Get<fight_actorcomp_optional_timer>();
    return timer && timer->timeOut;
  }
  // None without anybody to run at.
  std::optional<float> DistanceToTarget() const {
    const fight_actor_animate* target = actor->control->GetCurrentGotoTarget();
    return target ? std::optional(conduct::DistanceBetween(*actor, *target)) : std::nullopt;
  }
  // The cast is to a reference and throws for any other type of actor, so these states can serve
  // only the small minion.
  float ExplodeDetectRange() const {
    return dynamic_cast<const fight_actor_animate_character_monster_boss006MinionSmall&>(*actor).explodeDetectRange();
  }
};

class Boss006MinionSmallIdleState : public BurstingState {
 public:
  using BurstingState::BurstingState;

  void OnEnterState(std::string_view stateBefore) override {
    BurstingState::OnEnterState(stateBefore);
    actor->animation_helper()->SetAnimation("Idle_Fight", {.loop = true});
  }

  void OnUpdateState(float deltaTime) override {
    constexpr float kAtItsFeet = 0.2f;
    if (IsHeldUp()) return;
    // Also one that stands too near to walk, and not near enough to burst.
    if (IsTimeUp() && Burst()) return;
    // Entering that state depends on its CanEnter(), which fails without a target or within the
    // detect range. The lines below deal with those cases.
    if (Request(status::GotoOpponent)) return;
    const std::optional<float> distance = DistanceToTarget();
    if (!distance) return;
    *distance <= kAtItsFeet ? Burst() : conduct::SpreadOut(*actor, conduct::OverlapTolerance(*actor));
  }
};

class Boss006MinionSmallGotoOpponentState : public BurstingState {
 public:
  using BurstingState::BurstingState;

  // No target counts as a distance of 0, which is not beyond any range of zero or more, so it does
  // not set out.
  bool CanEnter() override { return DistanceToTarget().value_or(0) > ExplodeDetectRange(); }

  void OnEnterState(std::string_view stateBefore) override {
    BurstingState::OnEnterState(stateBefore);
    actor->animation_helper()->SetAnimation("Run_Fight", {.loop = true, .speed = conduct::GetRunAnimSpeed(*actor)});
  }

  void OnUpdateState(float deltaTime) override {
    // Running out of time is looked at before interruptions here. If the burst is refused, the
    // frame goes on as usual.
    if (IsTimeUp() && Burst()) return;
    if (RequestIfInterrupted()) return;
    const std::optional<float> distance = DistanceToTarget();
    if (!distance) {
      Request(status::Idle_Fight);
    } else if (*distance > ExplodeDetectRange()) {
      // Set again in each frame, so the animation follows a run speed that changes on the way.
      conduct::SetAnimationSpeed(*actor, conduct::GetRunAnimSpeed(*actor));
      conduct::Walk(*actor, conduct::DirectionTo(*actor, X(actor->control->GetCurrentGotoTarget())));
    } else {
      // A distance equal to the range already bursts, which matches the strict comparison in
      // CanEnter().
      Burst();
    }
  }
};

// Its burst is its end. One that cannot burst dies all the same.
class Boss006MinionSmallCastSkillState : public CastSkillState {
 public:
  using CastSkillState::CastSkillState;

  void OnUpdateState(float deltaTime) override {
    // There is no return after this, so the checks below still run in the same frame and can pass
    // it on to Dying.
    if (!castResult) actor->Suicide();
    if (actor->isDead && Request(status::Dying)) return;
    if (actor->isStunned) Request(status::Stunned);
    // It stays in this state until the skill's animation is over. Only then does it die, and it
    // goes to Dead without passing through Dying.
    if (actor->skill->isSkillAnimationPlaying()) return;
    actor->Suicide();
    Request(status::Dead);
  }
};

// From one end of the play area to the other, and back.
class PatrolState : public FightActorAnimateState {
 public:
  // The first target is chosen here, so that the first update already has somewhere to walk.
  PatrolState(fight_actor_animate* actor, Status status) : FightActorAnimateState(actor, status) { TurnRound(); }

  void OnUpdateState(float deltaTime) override {
    constexpr float tolerance = 0.1f;
    // Fetched before the interruption check, and so even in a frame in which the interruption wins
    // and the skill is not requested.
    fight_skill* skill = TimelineSkillToCast();
    if (RequestIfInterrupted() || RequestCast(skill)) return;
    // A walk seldom ends exactly on the target, so within 0.1 counts as there. The frame in which
    // it turns has no walking in it.
    if (std::abs(X(actor) - targetPosX) <= tolerance) return TurnRound();
    const float speed = conduct::GetRunAnimSpeed(*actor);
    actor->animation_helper()->SetAnimation("Run_Fight", {.loop = true, .speed = speed});
    conduct::Walk(*actor, conduct::DirectionTo(*actor, targetPosX));
  }

 private:
  static inline const ActorVar<float> TargetPosX{"TargetPosX"};

  // Heads for the end that lies across the centre. In an area from -8 to 8, one at 3 goes for -8,
  // and one at -3 or exactly at 0 goes for 8. ReachableX() adjusts that end for this actor, and
  // the result is also stored in its variables.
  void TurnRound() {
    const Rect area = PlayArea();
    targetPosX = conduct::ReachableX(*actor, X(actor) > area.Center().x ? area.x : area.XMax());
    actor->actor_variables.Set(TargetPosX, targetPosX);
  }

  float targetPosX = 0;
};

}  // namespace fight_states

// Dies with the phase.
class GuestMinionControl : public fight_actorcomp_control_animate_statemachine {
 public:
  FIELDS(fight_actorcomp_control_animate_statemachine);

  void OnUpdate(float deltaTime) override {
    fight_actorcomp_control_animate_statemachine::OnUpdate(deltaTime);
    const auto* guest = dynamic_cast<GreatGuest*>(fight_manager::ins->actors->Get_firstBoss());
    // A reserved swap is enough; the minion does not wait for the swap to begin. The isDead check
    // keeps it from being killed again in the frames that follow, and without a Great Guest as
    // first boss nothing happens.
    if (guest && guest->phaseSwapReserved() && !actor->isDead) actor_animate->Suicide();
  }
};

class fight_actorcomp_control_animate_s4_boss006MinionSmall : public GuestMinionControl {
 public:
  FIELDS(GuestMinionControl);

 private:
  std::shared_ptr<StateMachine> InitializeStatemachine() override {
    using namespace fight_states;
    // Idling, running and casting are replaced by the states above; whatever else the machine
    // needs is left to StandardMachine().
    return StandardMachine({.idle = MakeState<Boss006MinionSmallIdleState>(status::Idle_Fight),
                            .gotoOpponent = MakeState<Boss006MinionSmallGotoOpponentState>(status::GotoOpponent),
                            .castSkill = MakeState<Boss006MinionSmallCastSkillState>(status::CastSkill)});
  }
};
REGISTER_CLASS(fight_actorcomp_control_animate_s4_boss006MinionSmall);

class fight_actorcomp_control_animate_s4_boss006MinionBig : public GuestMinionControl {
 public:
  FIELDS(GuestMinionControl);

 private:
  std::shared_ptr<StateMachine> InitializeStatemachine() override {
    // The patrol takes the place of running at an opponent, under a status of its own, so a big
    // one walks between the ends of the area wherever the heroes stand.
    return StandardMachine({.gotoOpponent = MakeState<fight_states::PatrolState>(Status{"Patrol"})});
  }
};
REGISTER_CLASS(fight_actorcomp_control_animate_s4_boss006MinionBig);
