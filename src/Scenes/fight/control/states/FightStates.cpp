/*
 * Carries a fighter from sleep to death in separate states. Entering one first shows its status on
 * the control, then starts what belongs to it, such as an animation or a cast. Its update looks at
 * the actor and the fight and asks the machine for the next status by name; in the helpers for
 * interruptions, a refused request lets the next reason be tried. Waking and dying wait for the
 * end of their animation, which PlayAndAwait reports through a flag.
 */
#include "Scenes/fight/control/states/FightStates.h"

#include <algorithm>
#include <cmath>

#include "Presentation/Animation/KervoAnimationHelper.h"
#include "Scenes/fight/actors/fight_actor_animate.h"
#include "Scenes/fight/control/Conduct.h"
#include "Scenes/fight/control/states/fight_actorcomp_control_animate_statemachine.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/skills/fight_skill.h"

namespace fight_states {

void FightActorAnimateState::OnEnterState(std::string_view stateBefore) {
  // The cast is unchecked: these states work only under a control of that state machine class.
  static_cast<fight_actorcomp_control_animate_statemachine&>(*actor->control).SetCurrenStatus(shown);
}

bool FightActorAnimateState::RequestCast(fight_skill* skill) {
  // shared_from_this needs a skill that a shared_ptr owns; CastSkillState takes it out of its
  // parameters again.
  return skill && TryTransit(status::CastSkill.name, {Value(skill->shared_from_this())});
}

bool FightActorAnimateState::RequestIfInterrupted() {
  return (actor->isDead && Request(status::Dying)) || (FightIsLost() && Request(status::Idle_Fight)) ||
         (actor->isStunned && Request(status::Stunned));
}

bool FightActorAnimateState::IsHeldUp() {
  // A lost fight gives true without any request, so a stun is not looked at after it.
  return (actor->isDead && Request(status::Dying)) || FightIsLost() || (actor->isStunned && Request(status::Stunned));
}

fight_skill* FightActorAnimateState::TimelineSkillToCast() const {
  return actor->skill->CurrentSkillToCast(SkillSearchMode::TimelineOnly);
}

bool FightActorAnimateState::FightIsLost() {
  return fight_manager::ins->fightState == fight_manager::state::fight_fail;
}

void FightActorAnimateState::PlayAndAwait(std::string_view animation, bool& done) {
  KervoAnimationHelper& helper = *actor->animation_helper();
  done = !helper.IsAnimationExists(animation);
  if (done) return;
  // Subscribed before the animation is set, so that an early end is not missed. `done` is held by
  // reference and must outlive the subscription; a state that uses this drops it with StopAwaiting
  // on leaving.
  awaited.Add(helper.TriggerEvent(AnimationHelperBase::Trigger_AnimationComplete), this,
              [animation, &done](const std::string& ended) { done |= ended == animation; });
  helper.SetAnimation(animation);
}

void SleepState::OnEnterState(std::string_view stateBefore) {
  FightActorAnimateState::OnEnterState(stateBefore);
  sleepExists = actor->animation_helper()->IsAnimationExists("Sleep");
  if (sleepExists) actor->animation_helper()->SetAnimation("Sleep", {.loop = true});
  conduct::HideHealthbar(*actor);
}

void SleepState::OnUpdateState(float deltaTime) {
  // Without a Sleep animation it asks for Awake from its first update, even before the start.
  if (!sleepExists || fight_manager::ins->fightState != fight_manager::state::before_start) Request(status::Awake);
}

void SleepState::OnExitState(std::string_view stateNext) { conduct::ShowHealthbar(*actor); }

void AwakeState::OnEnterState(std::string_view stateBefore) {
  FightActorAnimateState::OnEnterState(stateBefore);
  conduct::ShowHealthbar(*actor);
  PlayAndAwait("Awake", awakeDone);
}

void AwakeState::OnUpdateState(float deltaTime) {
  if (!RequestIfInterrupted() && awakeDone) Request(status::Idle_Fight);
}

void IdleState::OnEnterState(std::string_view stateBefore) {
  FightActorAnimateState::OnEnterState(stateBefore);
  actor->animation_helper()->SetAnimation("Idle_Fight", {.loop = true});
}

void IdleState::OnUpdateState(float deltaTime) {
  fight_skill* skill = TimelineSkillToCast();
  // The first that holds ends the update, so SpreadOut is left for frames in which no hold, skill
  // or walk came about.
  if (IsHeldUp() || RequestCast(skill) || Request(walk)) return;
  conduct::SpreadOut(*actor, overlap_tolerance());
}

float IdleState::overlap_tolerance() const { return conduct::OverlapTolerance(*actor); }

bool GotoOpponentState::CanEnter() {
  if (!actor->control->ShouldGotoTarget(ignoreCooltime)) return false;
  const float distance = conduct::DistanceBetween(*actor, *actor->control->GetCurrentGotoTarget());
  // Strict at both ends, while HasArrived wants it inside by Margin: with a band from 2 to 4 it
  // sets out below 2 or above 4, and stops between 2.25 and 3.75. The default band from 0 to 0.5
  // has no margin.
  return distance < minDistance || distance > maxDistance;
}

void GotoOpponentState::OnEnterState(std::string_view stateBefore) {
  FightActorAnimateState::OnEnterState(stateBefore);
  actor->animation_helper()->SetAnimation("Run_Fight", {.loop = true, .speed = conduct::GetRunAnimSpeed(*actor)});
}

void GotoOpponentState::OnUpdateState(float deltaTime) {
  fight_skill* skill = TimelineSkillToCast();
  if (RequestIfInterrupted() || RequestCast(skill)) return;
  if (HasArrived()) {
    Request(status::Idle_Fight);
    return;
  }
  conduct::SetAnimationSpeed(*actor, conduct::GetRunAnimSpeed(*actor));
  conduct::Walk(*actor, Direction());
}

// Never negative: it would stop outside the band, and set out again in the same update.
float GotoOpponentState::Margin() const { return std::clamp(maxDistance - minDistance - 0.5f, 0.0f, 0.5f) * 0.5f; }

bool GotoOpponentState::HasArrived() const {
  if (!actor->control->ShouldGotoTarget(ignoreCooltime)) return true;
  const float distance = conduct::DistanceBetween(*actor, *actor->control->GetCurrentGotoTarget());
  return minDistance + Margin() <= distance && distance <= maxDistance - Margin();
}

bool GotoOpponentState::CanGoOn(float direction) const {
  const float x = actor->Position().x;
  // Tries the place that lies `direction` ahead: at 9.995 with the edge at 10 only 0.005 is left,
  // which counts as no way on.
  return std::abs(conduct::ReachableX(*actor, x + direction) - x) > 0.01f;
}

float GotoOpponentState::Direction() {
  const fight_actor& target = *actor->control->GetCurrentGotoTarget();
  const float targetX = target.Position().x, towards = conduct::DirectionTo(*actor, targetX);
  if (conduct::DistanceBetween(*actor, target) >= minDistance + Margin()) {
    // Far enough away again, so the next retreat chooses its side afresh.
    flight = 0;
    return towards;
  }
  // Else it would tremble between two opponents of whom only one has it cornered.
  if (flight != 0 && CanGoOn(flight)) return flight;

  // By the very place at which it would stop: with any less room it would run against the edge for good.
  const float retreat = targetX - towards * (minDistance + Margin());
  // Say the opponent is at 5, itself at 4, and the distance to gain is 2: `towards` is 1 and the
  // retreat ends at 3. If 3 can be reached, it flees with -1; if the edge is at 3.5, it goes with
  // 1, through the opponent to the other side.
  const bool isCornered = conduct::ReachableX(*actor, retreat) != retreat;
  flight = isCornered ? towards : -towards;
  return flight;
}

void CastSkillState::OnEnterState(std::string_view stateBefore) {
  FightActorAnimateState::OnEnterState(stateBefore);
  // Stays false on the early returns below, so that the next update asks for Idle_Fight.
  castResult = false;
  if (parameters.empty()) return LogWarning("PlayCastSkill 상태는 fight_skill 파라미터를 넘겨야 합니다!");
  fight_skill* skill = parameters[0].AsMutable<fight_skill>();
  if (!skill) return;
  castResult = actor->skill->CastSkill(skill, actor->control->GetCurrentAttackTarget(), true);
  actor->skill->PickNewSkill(skill->skillType());
}

void CastSkillState::OnUpdateState(float deltaTime) {
  if (!castResult && Request(status::Idle_Fight)) return;
  if (actor->isDead && Request(status::Dying)) return;
  if (FightIsLost() && Request(status::Idle_Fight)) return;
  if (actor->isStunned) Request(status::Stunned);
  if (!actor->skill->isSkillAnimationPlaying()) Request(status::Idle_Fight);
}

void StunState::OnEnterState(std::string_view stateBefore) {
  FightActorAnimateState::OnEnterState(stateBefore);
  conduct::CancelSkill(*actor);
  actor->animation_helper()->SetAnimation("Stunned", {.loop = true});
}

void StunState::OnUpdateState(float deltaTime) {
  // One that is dead when its stun ends goes to Idle_Fight, whose own update asks for Dying.
  if (!actor->isStunned) {
    Request(status::Idle_Fight);
  } else if (actor->isDead) {
    Request(status::Dying);
  }
}

void DyingState::OnEnterState(std::string_view stateBefore) {
  FightActorAnimateState::OnEnterState(stateBefore);
  conduct::HideHealthbar(*actor);
  conduct::CancelSkill(*actor);
  // A body without the animation is done at once, and asks for Dead in its first update.
  PlayAndAwait("Dying", dyingDone);
}

void DyingState::OnUpdateState(float deltaTime) {
  if (dyingDone) Request(status::Dead);
}

void DeadState::OnEnterState(std::string_view stateBefore) {
  FightActorAnimateState::OnEnterState(stateBefore);
  conduct::RemainOrVanish(*actor, conduct::IsBoss(*actor));
}

void CorpseState::OnEnterState(std::string_view stateBefore) {
  FightActorAnimateState::OnEnterState(stateBefore);
  conduct::HideHealthbar(*actor);
  conduct::CancelSkill(*actor);
  actor->animation_helper()->SetAnimation("Corpse");
  // Queued behind Corpse, which plays first. `loop` is only a view, so its text must outlive the
  // state.
  if (!loop.empty()) actor->animation_helper()->AddAnimation(loop, {.loop = true});
}

}  // namespace fight_states
