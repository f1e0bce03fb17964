/*
 * Ties optional behaviours to their actor and implements a timer among them. After Initialize has
 * cleared it and OnEnabled has started it, the timer first waits out an optional delay, then adds
 * up frame steps until the alive time is reached. It changes nothing else: others read `timeOut`
 * and `aliveTimeCount`.
 */
#include "Scenes/fight/actors/fight_actorcomp_optional.h"

#include "Engine/Describe/Describe.h"
#include "Presentation/FightContext.h"
#include "Scenes/fight/actors/fight_actor.h"
#include "Scenes/fight/control/fight_actorcomp_control.h"

DESCRIBE(fight_actorcomp_optional, Component);
DESCRIBE(fight_actorcomp_optional_timer, fight_actorcomp_optional, aliveTimeField, countAfterDelay, contDelayField,
         countAfterAwake);

void fight_actorcomp_optional::Initialize(fight_actor* actor) { this->actor = actor; }

float fight_actorcomp_optional::ValueOf(const RankInfoField& field) const {
  // The cast gives null for an actor that is no character, and the field then has to do without a
  // rank.
  return field.GetValue(dynamic_cast<const ICharacterActor*>(actor.Get()));
}

void fight_actorcomp_optional_timer::Initialize(fight_actor* actor) {
  fight_actorcomp_optional::Initialize(actor);
  beginTimeCount = timeOut = false;
  aliveTimeCount = delayCounter = 0;
}

void fight_actorcomp_optional_timer::OnEnabled() {
  beginTimeCount = true;
  aliveTimeCount = 0;
}

void fight_actorcomp_optional_timer::Update_Playing() {
  // The delay grows only here; once the fight is done, an unfinished one stands still and keeps
  // Count from running.
  if (!IsDelayed()) return Count();
  delayCounter += FightContext::Step();
}

void fight_actorcomp_optional_timer::Count() {
  if (timeOut || !beginTimeCount || IsDelayed()) return;
  if (countAfterAwake && actor->control->Is(status::Awake)) return;
  // Compared before adding: with an alive time of 1 and steps of 0.5, the calls see 0, 0.5 and 1,
  // and the third one times out.
  timeOut = aliveTimeCount >= aliveTime();
  if (!timeOut) aliveTimeCount += FightContext::Step();
}

void fight_actorcomp_optional_timer::ForceTimeout() {
  // Filled up as well, so that a bar reading the count agrees with `timeOut`.
  aliveTimeCount = aliveTime();
  timeOut = true;
}
