/*
 * Turns a requested status into the current one and its animation. PlayStatus refuses what
 * Statuses() does not list, then goes to the status's own virtual or to Enter, which remembers the
 * row in `entered`; when an animation completes, that row tells what follows. The walks, the cast
 * and Dead set CurrentStatus and leave the older row in place, so the row is compared with the
 * current status before it is used. Initialize has to come first, as it subscribes to the ends of
 * animations and casts.
 */
#include "Scenes/fight/control/StatusControl.h"

#include "Engine/Describe/Describe.h"
#include "Presentation/Animation/KervoAnimationHelper.h"
#include "Scenes/fight/actors/fight_actor_animate.h"
#include "Scenes/fight/skills/fight_actorcomp_skill.h"

DESCRIBE(StatusControl, fight_actorcomp_control);

StatusControl::Rows StatusControl::Statuses() const {
  using namespace status;
  static constexpr Row rows[] = {{Idle_Fight}, {GotoOpponent}, {GotoTap}, {CastSkill}, {Stunned},
                                 {Sleep},      {Awake},        {Dying},   {Dead}};
  return rows;
}

// The pointer leads into the span from Statuses(), so an override must return rows that outlive
// the call, as a static array does.
const StatusControl::Row* StatusControl::RowOf(Status status) const {
  for (const Row& row : Statuses()) {
    if (row.status == status) return &row;
  }
  return nullptr;
}

void StatusControl::Initialize(fight_actor* actor) {
  fight_actorcomp_control::Initialize(actor);
  entered = {};
  if (const KervoAnimationHelper* animation = actor->animation_helper(); animation && animation->animationHelper()) {
    Listen(animation->TriggerEvent(AnimationHelperBase::Trigger_AnimationComplete),
           &StatusControl::OnAnimationComplete);
  }
  // A cast without a `then`, like the one in the default rows, needs no word of its end: the
  // status stays until something else changes it.
  if (const Row* cast = RowOf(status::CastSkill); cast && cast->then != status::None) {
    Listen(actor->skill->A_OnSkillFinished, &StatusControl::OnCastEnded);
    Listen(actor->skill->A_OnSkillCancelled, &StatusControl::OnCastEnded);
  }
}

void StatusControl::OnUpdate(float deltaTime) {
  fight_actorcomp_control::OnUpdate(deltaTime);
  // Otherwise a body that lacks the animation would be dying for ever.
  const bool awaitsDying = Is(status::Dying) && entered.status == status::Dying && entered.animation.empty();
  // No completion will come for such a body, so it is reported by hand and Dead follows. A Dying
  // row that names another animation is left to run.
  if (awaitsDying && !HasAnimation(status::Dying.name)) OnDyingAnimationComplete(status::Dying.name);
}

// For a usual status the row is mainly a permission: its playback and animation name are not
// passed on, and of the `then` values only the cast's is read. A status beyond these is entered
// with its row as it stands.
bool StatusControl::PlayStatus(Status action, StatusArgument actionParams) {
  const Row* row = RowOf(action);
  if (!row) return false;
  if (action == status::Idle_Fight) return PlayIdle();
  if (action == status::GotoOpponent) return TryPlayGotoOpponent(actionParams);
  if (action == status::GotoTap) return TryPlayGotoTap(actionParams);
  if (action == status::CastSkill) return TryPlayCastSkill(actionParams);
  if (action == status::Stunned) return PlayStun();
  if (action == status::Sleep) return PlaySleep();
  if (action == status::Awake) return PlayAwake();
  if (action == status::Dying) return PlayDying();
  if (action == status::Dead) return PlayDead();
  return Enter(*row);
}

bool StatusControl::Enter(const Row& row) {
  CurrentStatus = row.status;
  entered = row;
  ShowAnimation(row.animation.empty() ? row.status.name : row.animation, row.playback, {});
  return true;
}

void StatusControl::EnterInitial(InitialState state) {
  // PlayStatus is false for a status that is not listed as well as for a body that cannot show
  // Awake. The second result is dropped, so a control without Idle_Fight keeps the status it had.
  if (!PlayStatus(state == InitialState::Sleep ? status::Sleep : status::Awake)) PlayStatus(status::Idle_Fight);
}

void StatusControl::OnAnimationComplete(const std::string& anim_name) {
  if (Is(status::Awake)) return OnAwakeAnimationDone(anim_name);
  if (Is(status::Dying)) return OnDyingAnimationComplete(anim_name);
  // Completions of other tracks arrive here too, so the name must match before the row's `then` is
  // followed, and the status must still be the one that was entered.
  const std::string_view awaited = entered.animation.empty() ? entered.status.name : entered.animation;
  if (Is(entered.status) && entered.then != status::None && anim_name == awaited) PlayStatus(entered.then);
}

bool StatusControl::PlaySleep() { return Enter({status::Sleep}); }
bool StatusControl::PlayIdle() { return Enter({status::Idle_Fight}); }
bool StatusControl::PlayStun() { return Enter({status::Stunned}); }
bool StatusControl::PlayAwake() { return HasAnimation(status::Awake.name) && Enter({status::Awake, kOnce}); }

void StatusControl::OnAwakeAnimationDone(std::string_view anim_name) {
  if (anim_name == status::Awake.name && !fight_actor::IsInvalid(actor)) PlayStatus(status::Idle_Fight);
}

bool StatusControl::PlayDying() {
  if (HasAnimation(status::Dying.name)) return Enter({status::Dying, kOnce});
  CurrentStatus = status::Dying;
  // Remembering the row with its empty animation name is what lets OnUpdate recognise a body that
  // cannot show its dying.
  entered = {status::Dying};
  return true;
}

void StatusControl::OnDyingAnimationComplete(std::string_view anim_name) {
  if (anim_name == status::Dying.name) PlayStatus(status::Dead);
}

bool StatusControl::PlayDead() {
  CurrentStatus = status::Dead;
  // The result is that of RemainOrVanish; the status has changed whatever it says.
  return conduct::RemainOrVanish(*actor, conduct::IsBoss(*actor));
}

bool StatusControl::TryPlayGotoOpponent(const StatusArgument& actionParams) {
  const auto* target = std::get_if<fight_actor_animate*>(&actionParams);
  if (target && *target) return PlayGotoOpponent(*target);
  LogWarning("GotoOpponent 상태는 Target Opponent값 fight_actor_animate 파라미터를 넘겨야 합니다!");
  return false;
}

bool StatusControl::TryPlayGotoTap(const StatusArgument& actionParams) {
  const auto* targetPos = std::get_if<Vec2>(&actionParams);
  if (!targetPos) {
    LogWarning("GotoTap 상태는 Target Pos값 Vector2 파라미터를 넘겨야 합니다!");
    return false;
  }
  PlayGotoTap(*targetPos);
  return true;
}

bool StatusControl::PlayGotoOpponent(fight_actor_animate* targetOpponent) {
  CurrentStatus = status::GotoOpponent;
  // The target's place is read anew on each call, so the run follows a moving target only while
  // the caller keeps asking.
  RunTowards(targetOpponent->Position().x);
  return true;
}

void StatusControl::PlayGotoTap(Vec2 targetPos) {
  CurrentStatus = status::GotoTap;
  RunTowards(targetPos.x);
}

void StatusControl::RunTowards(float x) {
  conduct::Walk(*actor, conduct::DirectionTo(*actor, x));
  Loop("Run_Fight", {.speed = GetRunAnimSpeed()});
}

bool StatusControl::TryPlayCastSkill(const StatusArgument& actionParams) {
  if (const auto* skillType = std::get_if<SkillType>(&actionParams)) return PlayCastSkill(*skillType);
  // A missing argument is refused in silence, one of a wrong type is also logged.
  if (!std::holds_alternative<std::monostate>(actionParams)) {
    LogError(GetNode().Path(), ": the status CastSkill takes a SkillType here");
  }
  return false;
}

bool StatusControl::PlayCastSkill(SkillType skillType) {
  CurrentStatus = status::CastSkill;
  return actor->skill->CastSkill(skillType, GetCurrentAttackTarget());
}

bool StatusControl::TryCast(SkillType skillType) {
  // Asked before anything changes, so a skill that cannot be cast leaves the present status alone.
  if (!actor->skill->CanCastSkill(skillType, GetCurrentAttackTarget())) return false;
  if (PlayStatus(status::CastSkill, skillType)) return true;
  // PlayCastSkill has already made CastSkill current when the skill refuses, and a cast that did
  // not start cannot be counted on to report an end, so the row's `then` is followed here.
  OnCastEnded();
  return false;
}

void StatusControl::OnCastEnded() {
  // A skill may end after the status has moved on, say to Stunned, and must not pull it back. The
  // row is used untested: a control that can get here in CastSkill has to list it.
  if (Is(status::CastSkill)) PlayStatus(RowOf(status::CastSkill)->then);
}

bool StatusControl::HasAnimation(std::string_view animation) const {
  const KervoAnimationHelper* helper = actor->animation_helper();
  return helper && helper->IsAnimationExists(animation);
}

void StatusControl::ShowAnimation(std::string_view animation, Playback playback, Track on) {
  // A body without a helper shows nothing, yet Enter still succeeds, so the statuses work without
  // a picture.
  if (auto* helper = actor->animation_helper())
    helper->SetAnimation(animation, {.track = on.track, .loop = playback == kLoop, .speed = on.speed});
}

void StatusControl::PauseStatus() {
  // A second StopAnimation would overwrite the saved speed with that of an animation already
  // stopped. The test stands before the base call so that it sees the state from before this
  // pause.
  if (!isPaused) PauseAnimation();
  fight_actorcomp_control::PauseStatus();
}

void StatusControl::ResumeStatus() {
  fight_actorcomp_control::ResumeStatus();
  ResumeAnimation();
}

void StatusControl::PauseAnimation() { timescale_before_pause = conduct::StopAnimation(*actor); }
void StatusControl::ResumeAnimation() { conduct::SetAnimationSpeed(*actor, timescale_before_pause); }
