// The machines of the Last Chocolate and his wrapped children, and of the toad that hops.

#include "Scenes/fight/actors/s3/Chocolate.h"
#include "Engine/Describe/Describe.h"
#include "Presentation/Animation/KervoAnimationHelper.h"
#include "Scenes/fight/control/Conduct.h"
#include "Scenes/fight/control/states/TiringControl.h"
#include "Scenes/fight/core/Mover.h"
#include "Scenes/fight/skills/fight_actorcomp_skill.h"
#include "Scenes/fight/skills/kit/Field.h"

namespace {

using fight_states::FightActorAnimateState, fight_states::RestState;

namespace boss001chocolate {

using Boss = fight_actor_animate_character_monster_s3_boss001;

constexpr Status kPull{"Pull"};

// He keeps his shape for a moment first.
class Melting {
 public:
  explicit Melting(float seconds) : doDissolveTimer(seconds) {}

  void Begin(Boss& boss) {
    // The exhausted state keeps its Melting from one exhaustion to the next, so both clocks have
    // to start afresh. An amount of 0 shows him whole, 1 quite dissolved.
    dissolveWaitTimer.Restart();
    doDissolveTimer.Restart();
    boss.SetDissolveAmount(0);
  }

  void Update(Boss& boss, float deltaTime) {
    // The first 0.4 seconds pass unchanged, then the share of the second clock is the amount: with
    // 1 second he is half gone after 0.9 and gone after 1.4.
    if (!dissolveWaitTimer.Finished()) return dissolveWaitTimer.Count(deltaTime);
    boss.SetDissolveAmount(doDissolveTimer.Finished() ? 1 : doDissolveTimer.count_percentage());
    if (!doDissolveTimer.Finished()) doDissolveTimer.Count(deltaTime);
  }

 private:
  KervoTimer dissolveWaitTimer{0.4f}, doDissolveTimer;
};

// The first of three rests, followed by Pull and Recover. What it takes from him comes back late:
// he stays melted and can't be tapped until Boss001RecoverState gives both back.
class Boss001ExhaustedState : public RestState {
 public:
  using RestState::RestState;

  void OnEnterState(std::string_view stateBefore) override {
    RestState::OnEnterState(stateBefore);
    conduct::CancelSkill(*actor);
    actor->RemoveEveryStatusEffects();
    actor_boss->OnExhaustBegin();
    actor->skill->PickNewSkill(SkillType::Auto);
    PlayIntoLoop("Exhaust_Start", "Exhaust_Loop");
    actor_boss->canTap = false;
    melting.Begin(boss);
  }

  void OnUpdateState(float deltaTime) override {
    melting.Update(boss, deltaTime);
    // Request returns a value and Count does not, so the cast to void lets both stand in one
    // conditional expression.
    timer.Finished() ? void(Request(kPull)) : timer.Count(deltaTime);
  }

  void OnExitState(std::string_view stateNext) override { actor_boss->OnExhaustFinish(); }

 private:
  // The cast is unchecked, so the state must be given to this boss alone. The base class is built
  // first, so actor is already set when this member is initialised.
  Boss& boss = static_cast<Boss&>(*actor);
  Melting melting{1};
};

class Boss001PullState : public RestState {
 public:
  using RestState::RestState;

  void OnEnterState(std::string_view stateBefore) override {
    RestState::OnEnterState(stateBefore);
    actor_boss->OnPullBegin();
    PlayIntoLoop("Pull_Start", "Pull_Loop");
    // The variable is set before the pick, so that the new auto skill is chosen with it already in
    // place.
    actor->actor_variables.Set(Boss::Key_Bool_Auto_002_Ready, true);
    actor->skill->PickNewSkill(SkillType::Auto);
  }

  void OnUpdateState(float deltaTime) override {
    timer.Finished() ? void(Request(status::Recover)) : timer.Count(deltaTime);
  }

  void OnExitState(std::string_view stateNext) override { actor_boss->OnPullFinish(); }
};

class Boss001RecoverState : public RestState {
 public:
  using RestState::RestState;

  void OnEnterState(std::string_view stateBefore) override {
    RestState::OnEnterState(stateBefore);
    actor_boss->OnRecoverBegin();
    PlayIntoLoop("Recover_Start", "Recover_Loop");
  }

  void OnUpdateState(float deltaTime) override {
    if (timer.Finished()) {
      // The last step is made by hand, so he goes back to the fight with full health however the
      // frames fell.
      FillHealthTo(1);
      Request(status::Idle_Fight);
      return;
    }
    // Health and shape follow the same clock in opposite directions: a quarter of the way through,
    // he has 25% of his health and is 75% dissolved.
    FillHealthTo(timer.count_percentage());
    boss.SetDissolveAmount(timer.count_left_percentage());
    timer.Count(deltaTime);
  }

  void OnExitState(std::string_view stateNext) override {
    actor_boss->OnRecoverFinish();
    actor_boss->canTap = true;
    boss.SetDissolveAmount(0);
    actor->skill->PickNewSkill(SkillType::Auto);
  }

 private:
  void FillHealthTo(float share) {
    HPHandler& health = *actor->hpHandler;
    // The amount is whatever is lacking, so damage taken meanwhile is made up: at half the time,
    // with 420 of 1000 left, he gets 80.
    health.RestoreHealth(share * health.hp_max() - health.hp_now);
  }

  Boss& boss = static_cast<Boss&>(*actor);
};

class Boss001DyingState : public fight_states::DyingState {
 public:
  using DyingState::DyingState;

  void OnEnterState(std::string_view stateBefore) override {
    DyingState::OnEnterState(stateBefore);
    melting.Begin(boss);
  }

  void OnUpdateState(float deltaTime) override {
    DyingState::OnUpdateState(deltaTime);
    melting.Update(boss, deltaTime);
  }

  void OnExitState(std::string_view stateNext) override {
    DyingState::OnExitState(stateNext);
    // The melting takes 0.4 + 2.6 = 3 seconds; should the state end sooner, he is gone all the
    // same.
    boss.SetDissolveAmount(1);
  }

 private:
  Boss& boss = static_cast<Boss&>(*actor);
  Melting melting{2.6f};
};

}  // namespace boss001chocolate

namespace boss001minion {

using Minion = fight_actor_animate_character_monster_s3_boss001minion;

// Two sets, for the time in the foil and after it. kUnwrapping is the one way from the first to
// the second, and there is none back.
constexpr Status kIdleWrapped{"Idle_Wrapped"}, kStunWrapped{"Stun_Wrapped"}, kMovePingPong{"MovePingPong"},
    kUnwrapping{"Unwrapping"}, kIdleUnwrapped{"Idle_Unwrapped"}, kStunUnwrapped{"Stun_Unwrapped"};

bool IsMarkedUnwrapped(const fight_actor& minion) { return minion.actor_variables.Get(Minion::Key_Bool_IsUnwrapped); }

// The huge durations passed in stand for no end at all: UnwrappingState removes the effect as it
// is left.
void MakeUntouchable(fight_actor_animate& minion, float seconds) {
  minion.AddStatusEffect(&minion, &minion, StatusEffectType::Invincible,
                         {StatusEffectType::Invincible, StatusEffectAccumulateType::OverwriteIfLonger, seconds}, false);
}

class AwakeState : public fight_states::AwakeState {
 public:
  using fight_states::AwakeState::AwakeState;

  void OnEnterState(std::string_view stateBefore) override {
    fight_states::AwakeState::OnEnterState(stateBefore);
    MakeUntouchable(*actor, 9999999);
    // Stays set for the whole time in the foil, until UnwrappingState clears it.
    actor->actor_variables.Set(s3_choco_movespeed_direction, true);
    // It sets out towards the farther edge: to the right from the left half, otherwise to the
    // left.
    actor->SetDirection(X(actor) < PlayArea().Center().x ? 1 : -1);
  }

  void OnUpdateState(float deltaTime) override {
    fight_states::AwakeState::OnUpdateState(deltaTime);
    // The mark may come at any time, so all four states in the foil look for it in their updates.
    if (IsMarkedUnwrapped(*actor)) Request(kUnwrapping);
  }
};

class IdleState_Wrapped : public FightActorAnimateState {
 public:
  using FightActorAnimateState::FightActorAnimateState;

  void OnEnterState(std::string_view stateBefore) override {
    FightActorAnimateState::OnEnterState(stateBefore);
    actor->animation_helper()->SetAnimation("Idle_Fight", {.loop = true});
  }

  void OnUpdateState(float deltaTime) override {
    // While held up it stays as it is, even when marked. Otherwise the mark wins over walking, and
    // if the machine refuses the unwrapping, the walk is asked for.
    if (IsHeldUp() || (IsMarkedUnwrapped(*actor) && Request(kUnwrapping))) return;
    Request(kMovePingPong);
  }
};

class StunState_Wrapped : public fight_states::StunState {
 public:
  using StunState::StunState;

  void OnUpdateState(float deltaTime) override {
    StunState::OnUpdateState(deltaTime);
    if (IsMarkedUnwrapped(*actor)) Request(kUnwrapping);
  }
};

class MovePingPongState_Wrapped : public FightActorAnimateState {
 public:
  using FightActorAnimateState::FightActorAnimateState;

  void OnUpdateState(float deltaTime) override {
    // The order is the priority: death, a lost fight, unwrapping, stun, then the walk. Request is
    // part of each condition, so a change that the machine refuses doesn't stop the walk.
    if (actor->isDead && Request(status::Dying)) return;
    if (FightIsLost() && Request(status::Idle_Fight)) return;
    if (IsMarkedUnwrapped(*actor) && Request(kUnwrapping)) return;
    if (actor->isStunned && Request(status::Stunned)) return;

    const float direction = actor->direction_x();
    // A false result means that there is no further to go on this side, so it turns and walks back
    // from the next update on.
    if (!conduct::WalkToEdge(*actor, direction)) actor->SetDirection(-direction);
  }
};

class UnwrappingState : public FightActorAnimateState {
 public:
  using FightActorAnimateState::FightActorAnimateState;

  void OnEnterState(std::string_view stateBefore) override {
    FightActorAnimateState::OnEnterState(stateBefore);
    MakeUntouchable(*actor, 999999);
    KervoAnimationHelper& animation = *actor->animation_helper();
    animation.SetAnimation("Unwrap_Start", {.then = "Unwrap_Loop"});
    const float end = animation.GetAnimationDuration("Unwrap_End");
    // The end animation is part of the given time: with 5 seconds and an end of 1.2, the foil
    // dissolves for 3.8 and the last 1.2 show Unwrap_End.
    unwrapTimer = KervoTimer(actor->actor_variables.Get(Minion::Key_Float_UnwrapTime) - end);
    unwrapEndTimer = KervoTimer(end);
    internalState = InternalState::Unwrapping;
    actor_minion.SetDissolveAmount(0);
  }

  void OnUpdateState(float deltaTime) override {
    if (internalState == InternalState::UnwrapFinishing) {
      unwrapEndTimer.Finished() ? void(Request(status::Idle_Fight)) : unwrapEndTimer.Count(deltaTime);
    } else if (unwrapTimer.Finished()) {
      actor_minion.SetDissolveAmount(1);
      internalState = InternalState::UnwrapFinishing;
      actor->animation_helper()->SetAnimation("Unwrap_End");
    } else {
      unwrapTimer.Count(deltaTime);
      actor_minion.SetDissolveAmount(unwrapTimer.count_percentage());
    }
  }

  void OnExitState(std::string_view stateNext) override {
    // Both the variable and the invincibility date from AwakeState and end here, with the foil.
    actor->actor_variables.Set(s3_choco_movespeed_direction, false);
    actor->RemoveStatusEffect(StatusEffectType::Invincible, true, false);
  }

 private:
  enum class InternalState { Unwrapping, UnwrapFinishing };

  KervoTimer unwrapTimer, unwrapEndTimer;
  Minion& actor_minion = static_cast<Minion&>(*actor);
  InternalState internalState = InternalState::Unwrapping;
};

// Its own animations are those of the common states, without the foil.
class IdleState_Unwrapped : public fight_states::IdleState {
 public:
  using IdleState::IdleState;

  void OnEnterState(std::string_view stateBefore) override {
    IdleState::OnEnterState(stateBefore);
    // The base state has been entered by now, so this animation replaces whatever it started;
    // called the other way round, the foil could show again. The stun and walking states below
    // keep the same order.
    actor->animation_helper()->SetAnimation("Idle_Fight_Unwrapped", {.loop = true});
  }
};

class StunState : public fight_states::StunState {
 public:
  using fight_states::StunState::StunState;

  void OnEnterState(std::string_view stateBefore) override {
    fight_states::StunState::OnEnterState(stateBefore);
    actor->animation_helper()->SetAnimation("Stunned_Unwrapped", {.loop = true});
  }
};

class GotoOpponent : public fight_states::GotoOpponentState {
 public:
  using GotoOpponentState::GotoOpponentState;

  void OnEnterState(std::string_view stateBefore) override {
    GotoOpponentState::OnEnterState(stateBefore);
    actor->animation_helper()->SetAnimation("Run_Fight_Unwrapped",
                                            {.loop = true, .speed = conduct::GetRunAnimSpeed(*actor)});
  }
};

class DyingState : public fight_states::DyingState {
 public:
  using fight_states::DyingState::DyingState;

  void OnEnterState(std::string_view stateBefore) override {
    // Goes past the entry of DyingState to the class below it and does the rest by itself, since
    // the animation depends on whether the foil is still on.
    FightActorAnimateState::OnEnterState(stateBefore);
    conduct::HideHealthbar(*actor);
    conduct::CancelSkill(*actor);
    PlayAndAwait(IsMarkedUnwrapped(*actor) ? "Dying_Unwrapped" : "Dying", dyingDone);
  }
};

}  // namespace boss001minion

// Each hop covers the toad's move speed. It looks about only when it has landed.
class JumpingGoToOpponentState : public fight_states::GotoOpponentState {
 public:
  JumpingGoToOpponentState(fight_actor_animate* actor, Status status, float moveDuration, float minDistance,
                           float maxDistance, bool ignoreCooltime)
      : GotoOpponentState(actor, status, minDistance, maxDistance, ignoreCooltime), moveDuration(moveDuration) {}

  // Leaves out the entry of GotoOpponentState; the run animation is started hop by hop in
  // OnUpdateState.
  void OnEnterState(std::string_view stateBefore) override { FightActorAnimateState::OnEnterState(stateBefore); }

  void OnUpdateState(float deltaTime) override {
    fight_skill* skill = TimelineSkillToCast();
    if (RequestIfInterrupted()) return;
    KervoAnimationHelper& animation = *actor->animation_helper();
    const float runSpeed = conduct::GetRunAnimSpeed(*actor);
    // Run_Fight plays once per hop and passes into Idle_Fight, so while it plays the toad is still
    // hopping. Casting, arriving and turning wait for its end; an interruption, asked for above,
    // does not.
    if (animation.IsPlayingAnimation("Run_Fight")) return conduct::SetAnimationSpeed(*actor, runSpeed);
    if (RequestCast(skill)) return;
    if (HasArrived()) {
      Request(status::Idle_Fight);
      return;
    }
    const float direction = Direction();
    actor->SetDirection(direction);
    animation.SetAnimation("Run_Fight", {.speed = runSpeed, .canTransitSelf = true, .then = "Idle_Fight"});
    // The time shrinks as the animation speeds up, so that both end together: with a move speed of
    // 3, a duration of 0.8 and a run speed of 2, it covers 3 in 0.4 seconds.
    actor->physics->SetVelocityXByDistance(direction * actor->moveSpeed(), moveDuration / runSpeed, false);
  }

 private:
  const float moveDuration;
};

}  // namespace

class fight_actorcomp_control_animate_s3_boss001 : public TiringControl {
 public:
  FIELDS(TiringControl);

 private:
  std::shared_ptr<StateMachine> InitializeStatemachine() override {
    using namespace boss001chocolate;
    const auto& boss = static_cast<Boss&>(*actor_boss);
    auto machine = FightingMachine(MakeState<Boss001DyingState>(status::Dying));
    // Each rest lists a single next state, and none of them lists Dying, so an exhausted boss goes
    // through all three before he is back in the fight.
    Configure(*machine, MakeState<Boss001ExhaustedState>(status::Exhausted, boss.exhaustTime()), {kPull});
    Configure(*machine, MakeState<Boss001PullState>(kPull, boss.pullTime()), {status::Recover});
    Configure(*machine, MakeState<Boss001RecoverState>(status::Recover, boss.recoverTime()), {status::Idle_Fight});
    return machine;
  }

  // Also while he is exhausted, which nobody could aim at: his pull is one.
  void TryCastInstantSkill() override {
    if (actor && !actor->isDead && (actor_boss->isExhausted || !fight_actor::IsInvalid(actor))) CastInstantSkill();
  }
};
REGISTER_CLASS(fight_actorcomp_control_animate_s3_boss001);

// The common states ask for Idle_Fight and Stunned, which it has twice: in the foil and out of it.
class fight_actorcomp_control_animate_s3_boss001minion : public fight_actorcomp_control_animate_statemachine {
 public:
  FIELDS(fight_actorcomp_control_animate_statemachine);

 private:
  std::shared_ptr<StateMachine> InitializeStatemachine() override {
    using namespace boss001minion;
    using namespace status;
    auto machine = std::make_shared<StateMachine>();
    // The permits keep their names, while the two shared requests are mapped: Idle_Fight leads
    // from kMovePingPong to Idle_Wrapped, but from CastSkill to Idle_Unwrapped. None leaves that
    // request without a transition.
    const auto add = [&](std::shared_ptr<State> state, std::initializer_list<Status> permits, Status idle = None,
                         Status stun = None) {
      TransitCondition& condition = *machine->Configure(std::move(state));
      for (const Status next : permits) condition.Permit(std::string(next.name), std::string(next.name));
      if (idle != None) condition.Permit(std::string(Idle_Fight.name), std::string(idle.name));
      if (stun != None) condition.Permit(std::string(Stunned.name), std::string(stun.name));
    };
    add(MakeState<fight_states::SleepState>(Sleep), {Awake});
    add(MakeState<boss001minion::AwakeState>(Awake), {kMovePingPong, kUnwrapping, Dying}, kIdleWrapped, kStunWrapped);
    add(MakeState<IdleState_Wrapped>(kIdleWrapped), {kMovePingPong, kUnwrapping, Dying}, None, kStunWrapped);
    add(MakeState<StunState_Wrapped>(kStunWrapped), {kMovePingPong, kUnwrapping, Dying}, kIdleWrapped);
    add(MakeState<MovePingPongState_Wrapped>(kMovePingPong), {kUnwrapping, Dying}, kIdleWrapped, kStunWrapped);
    // Neither a stun nor death is permitted here, so the unwrapping runs to its end once begun.
    add(MakeState<UnwrappingState>(kUnwrapping), {}, kIdleUnwrapped);
    add(MakeState<IdleState_Unwrapped>(kIdleUnwrapped), {CastSkill, status::GotoOpponent, Dying}, None, kStunUnwrapped);
    add(MakeState<boss001minion::GotoOpponent>(status::GotoOpponent), {CastSkill, Dying}, kIdleUnwrapped,
        kStunUnwrapped);
    add(MakeState<fight_states::CastSkillState>(CastSkill), {status::GotoOpponent, Dying}, kIdleUnwrapped,
        kStunUnwrapped);
    add(MakeState<boss001minion::StunState>(kStunUnwrapped), {CastSkill, status::GotoOpponent, Dying}, kIdleUnwrapped);
    add(MakeState<boss001minion::DyingState>(Dying), {Dead});
    add(MakeState<fight_states::DeadState>(Dead), {});
    return machine;
  }
};
REGISTER_CLASS(fight_actorcomp_control_animate_s3_boss001minion);

// Comes and goes in hops, within the distances that its row gives.
class fight_actorcomp_control_animate_s3_toad : public fight_actorcomp_control_animate_statemachine {
 public:
  FIELDS(fight_actorcomp_control_animate_statemachine, moveDurationField, minDistanceField, maxDistanceField);

 private:
  std::shared_ptr<StateMachine> InitializeStatemachine() override {
    // The three fields hold names, by which RankStat looks up the numbers while the machine is
    // built, so they have to be filled in before that.
    return StandardMachine({.gotoOpponent = MakeState<JumpingGoToOpponentState>(
                                status::GotoOpponent, RankStat(moveDurationField), RankStat(minDistanceField),
                                RankStat(maxDistanceField), true)});
  }

  std::string moveDurationField, minDistanceField, maxDistanceField;
};
REGISTER_CLASS(fight_actorcomp_control_animate_s3_toad);
