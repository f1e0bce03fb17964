/*
 * Puts a scripted boss through one decision per frame. OnUpdate settles pause, start, death,
 * verdict and waking, and only what is left reaches Fight, which a subclass builds from the steps
 * below. The schedule's path runs from timelineTime through timelinePlayer, which marks what it
 * hands out, to PerformTimelineAction and the status CastSkill. Nothing here moves timelineTime
 * forward: Fight has to, and the schedule stands still while it does not.
 */
#include "Scenes/fight/control/scripted/ScriptedBoss.h"

#include <algorithm>
#include <utility>

#include "Engine/Describe/Describe.h"
#include "Scenes/fight/actors/fight_actor_animate.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/skills/fight_skill.h"

DESCRIBE(ScriptedBoss, StatusControl, initialState, timeline);

void ScriptedBoss::Initialize(fight_actor* actor) {
  StatusControl::Initialize(actor);
  actor_animate = dynamic_cast<fight_actor_animate*>(actor);
  isAwoken = hasWarnedOfVerdict = false;
  timelineTime = 0;
  timeline = SetupTimeline();
  // The player keeps a pointer to the member `timeline` and one mark for each element, so it is
  // made after the assignment. Whoever replaces `timeline` later must make the player anew.
  timelinePlayer.emplace(timeline);
}

void ScriptedBoss::OnUpdate(float deltaTime) {
  using enum fight_manager::state;
  StatusControl::OnUpdate(deltaTime);
  if (!IsActiveAndEnabled() || fight_manager::ins->IsPaused()) return;

  const fight_manager::state state = fight_manager::ins->fightState;
  if (state == before_start) {
    if (initialState == InitialState::Sleep) PlayStatus(status::Sleep);
  } else if (actor->isDead) {
    // Death is looked at before the verdict, so a boss whose death wins the fight still goes
    // through Die.
    Die();
  } else if (state == fight_fail) {
    conduct::CancelSkill(*actor);
    Idle();
  } else if (state == fight_success) {
    if (!std::exchange(hasWarnedOfVerdict, true)) LogWarning("Fight done but actor is not dead! Doing notihing...");
  } else if (isAwoken) {
    Fight(deltaTime);
  } else if (!AwaitsItsWave()) {
    WakeUp();
  }
}

bool ScriptedBoss::AwaitsItsWave() const {
  if (!Is(status::Sleep)) return false;
  const Actors sleepers = fight_manager::ins->actors->GetMonstersOfLayer(MonsterLayer::Sleeping);
  return std::ranges::find(sleepers, actor_animate.Get()) != sleepers.end();
}

void ScriptedBoss::WakeUp() {
  EnterInitial(InitialState::Awake);
  isAwoken = true;
}

void ScriptedBoss::Die() {
  if (Is(status::Dying) || Is(status::Dead)) return;
  conduct::CancelSkill(*actor);
  PlayStatus(status::Dying);
}

bool ScriptedBoss::PlaySleep() {
  if (Is(status::Sleep)) return true;
  conduct::HideHealthbar(*actor);
  return StatusControl::PlaySleep();
}

// Also when it has no waking to play, or it would fight without its bar.
bool ScriptedBoss::PlayAwake() {
  conduct::ShowHealthbar(*actor);
  return StatusControl::PlayAwake();
}

bool ScriptedBoss::PlayDying() {
  if (Is(status::Dying)) return true;
  conduct::HideHealthbar(*actor);
  return StatusControl::PlayDying();
}

bool ScriptedBoss::TryPlayCastSkill(const StatusArgument& actionParams) {
  if (const auto* skill = std::get_if<fight_skill*>(&actionParams)) return *skill && PlayCastSkill(*skill);
  if (!std::holds_alternative<std::monostate>(actionParams)) {
    LogError(GetNode().Path(), ": the status CastSkill takes a fight_skill here");
  }
  return false;
}

bool ScriptedBoss::PlayCastSkill(fight_skill* skill) {
  if (skill->skill_data->isTimelineType) {
    if (IsStunned()) return false;
    // Set before the cast and kept even if that fails; FinishTurn leads back to Idle once no skill
    // animation plays.
    CurrentStatus = status::CastSkill;
  }
  const SkillType type = skill->skillType();
  const bool cast = actor->skill->CastSkill(skill, GetCurrentAttackTarget(), true);
  actor->skill->PickNewSkill(type);
  return cast;
}

void ScriptedBoss::CollectDue() {
  for (const auto& element : timelinePlayer->GetElementsToPlay(timelineTime))
    timelineElementsToPlay.push_back(&element);
}

const ScriptedBoss::Elements& ScriptedBoss::GetCurrentTimelineActions() {
  timelineElementsToPlay.clear();
  if (!fight_manager::ins->IsPlaying()) return timelineElementsToPlay;
  CollectDue();
  // With a length of 30 and a clock at 30.2, the first pass has taken what was left of the old
  // round. The clock goes to 0.2, the marks are cleared, and the second pass adds what is due up
  // to 0.2. One call goes round once at most.
  if (timelineTime >= timeline.length) {
    timelineTime -= timeline.length;
    timelinePlayer->OnLooped();
    CollectDue();
  }
  return timelineElementsToPlay;
}

bool ScriptedBoss::PerformDueActions() {
  // This is the member list itself, so an override of PerformTimelineAction must not ask for the
  // due actions again while the loop runs.
  const Elements& due = GetCurrentTimelineActions();
  for (const TimelineActionElement* element : due) PerformTimelineAction(*element);
  return !due.empty();
}

void ScriptedBoss::PerformTimelineAction(const TimelineActionElement& element) {
  if (element.actionType != TimelineActionType::CastSkill) return;
  fight_skill* skill = actor->skill->GetSkill(element.actionName);
  if (!skill) return LogError("Skill not found!: ", element.actionName);
  PlayStatus(status::CastSkill, skill);
}

void ScriptedBoss::RewindTo(float time) {
  // A time of 40 in a schedule of 30 becomes 30, and then only elements at 30 or later lose their
  // marks.
  timelineTime = std::max(0.0f, std::min(time, timeline.length));
  timelinePlayer->Rewind(timelineTime, 0);
}

bool ScriptedBoss::IsStunned() const { return actor_animate->isStunned; }

bool ScriptedBoss::SufferStun() {
  if (!IsStunned()) return false;
  conduct::CancelSkill(*actor);
  PlayStatus(status::Stunned);
  return true;
}

bool ScriptedBoss::FinishTurn() {
  if (Is(status::Awake)) return true;
  if (!Is(status::CastSkill)) return false;
  // True either way, so the frame that finds the animation ended goes to Idle, and a new attack
  // waits for the next.
  return actor->skill->isSkillAnimationPlaying() || Idle();
}

bool ScriptedBoss::Attack() {
  if (!actor->skill->CanCastSkill(SkillType::Default, GetCurrentAttackTarget())) return false;
  PlayStatus(status::CastSkill, actor->skill->GetPickedSkill(SkillType::Default));
  return true;
}

bool ScriptedBoss::Approach() {
  constexpr float kNearEnough = 0.5f;
  if (actor->FixedType) return Idle();
  fight_actor_animate* target = GetCurrentGotoTarget();
  if (fight_actor::IsInvalid(target)) return false;
  const float x = actor->Position().x, nearest = conduct::ReachableX(*actor, target->Position().x);
  // Where it could get to is where it already stands, give or take 0.01: at 7.995 with a limit of
  // 8 it stays idle and does not run on the spot.
  const bool isCornered = std::abs(nearest - x) <= 0.01f;
  if (isCornered || conduct::DistanceBetween(*actor, *target) <= kNearEnough) return Idle();
  PlayStatus(status::GotoOpponent, target);
  return true;
}

bool ScriptedBoss::Idle() {
  PlayStatus(status::Idle_Fight);
  return true;
}
