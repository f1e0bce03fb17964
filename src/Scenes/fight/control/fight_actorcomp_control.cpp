/*
 * Keeps what every control shares: its actor, its status, its event subscriptions and the way to
 * an optional opponent searcher. Created looks the searcher up once, and Initialize then clears
 * the rest for each use of the actor. Without a searcher, targets read as null and requests to set
 * one do nothing.
 */
#include "Scenes/fight/control/fight_actorcomp_control.h"

#include "Engine/Describe/Describe.h"
#include "Scenes/fight/actors/fight_actor_animate.h"
#include "Scenes/fight/control/fight_actorcomp_controlhelper_opponentsearcher.h"
#include "Scenes/fight/skills/fight_skill.h"

// Warn and Mark are with the warnings, in skills/kit.

DESCRIBE(fight_actorcomp_control, Component);
DESCRIBE(fight_actorcomp_control_empty, fight_actorcomp_control);

void fight_actorcomp_control::Created() {
  opponentSearcher = GetNode().Get<fight_actorcomp_controlhelper_opponentsearcher>();
}

void fight_actorcomp_control::Disabled() { StopListening(); }

void fight_actorcomp_control::StopListening() {
  listening.Clear();
  // Clearing alone would not silence a listener in a firing already under way. Each listener
  // remembers the number it was added under, and a changed number mutes it.
  ++listeningUse;
}

void fight_actorcomp_control::Initialize(fight_actor* actor) {
  this->actor = actor;
  CurrentStatus = status::None;
  isPaused = false;
  StopListening();
  if (opponentSearcher) opponentSearcher->Reset();
}

void fight_actorcomp_control::OnUpdate(float deltaTime) {
  if (opponentSearcher) opponentSearcher->ManualUpdate(deltaTime);
}

void fight_actorcomp_control::SetOpponentManually(fight_actor_animate* opponent, bool cancelDefaultSkill,
                                                  bool refreshIfTargetDead) {
  const fight_skill* running = actor && actor->skill ? actor->skill->currentTimelineSkill() : nullptr;
  // Must come before the searcher is given the new target, since it compares with the old one.
  // With no imposed target the old one is null, so a running default attack is cancelled for any
  // non-null opponent.
  if (cancelDefaultSkill && running && running->isDefaultAttack() && GetCurrentAttackTarget() != opponent) {
    actor->skill->CancelSkill(false);
  }
  if (opponentSearcher) opponentSearcher->SetTargetManually(opponent, refreshIfTargetDead);
}

void fight_actorcomp_control::SetOpponentAutomatically() {
  if (opponentSearcher) opponentSearcher->SwitchToAuto(true);
}

fight_actor_animate* fight_actorcomp_control::GetCurrentAttackTarget() const {
  return opponentSearcher ? opponentSearcher->attackTarget() : nullptr;
}

fight_actor_animate* fight_actorcomp_control::GetCurrentGotoTarget() const {
  return opponentSearcher ? opponentSearcher->gotoTarget.Get() : nullptr;
}

bool fight_actorcomp_control::ShouldGotoTarget(bool ignoreCooltime) const {
  if (actor->FixedType) return false;
  if (!ignoreCooltime && actor->skill && actor->skill->IsSkillTypeCooldown(SkillType::Default)) return false;
  return !fight_actor::IsInvalid(GetCurrentGotoTarget());
}

void fight_actorcomp_control_empty::Initialize(fight_actor* actor) {
  fight_actorcomp_control::Initialize(actor);
  // Has to follow the base call, which sets the status to None.
  CurrentStatus = status::Idle_Fight;
}
