#include "Scenes/fight/skills/kit/ScriptedSkill.h"

#include "Engine/Describe/Describe.h"
#include "Scenes/fight/actors/WarningActors.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/skills/warnings/Signs.h"

void ScriptedSkill::Describe(Class<ScriptedSkill>& c) { c.Base<fight_actorcomp_control_skill>(); }

void ScriptedSkill::Initialize(fight_actor* actor) {
  fight_actorcomp_control_skill::Initialize(actor);
  beside.clear();
  endWhen = {};
  whileFrozen = {};
  always = false;

  isStarting = true;
  play = StartRoutineByHand(Play());
  isStarting = false;
  if (play.IsRunning()) return;
  // Its locals are gone, and whatever it has started may refer to them.
  StopAllRoutines();
  StopListening();
}

void ScriptedSkill::OnUpdate(float deltaTime) {
  fight_actorcomp_control_skill::OnUpdate(deltaTime);
  if (!play.IsRunning()) return End();
  if (always ? fight_manager::ins->IsPaused() : !Playing()) return;
  if (endWhen && endWhen()) return End();
  if (CasterIs(Frozen) && (whileFrozen || IsOfLaterBlow())) return StandStill();

  const Use<Node> use = &GetNode();  // a step may end this use and begin the next
  for (size_t i = 0; use && i < beside.size(); ++i) RoutineHandle(beside[i]).Step();
  if (use) RoutineHandle(play).Step();
  if (use && !play.IsRunning()) End();
}

void ScriptedSkill::StandStill() {
  if (whileFrozen) whileFrozen();
  for (const Signs::Sign& sign : Signs::Get().Latest()) {
    if (sign.asks != Question::Leave || sign.announcer.Get() != actor.Get() || !sign.IsStanding()) continue;
    sign.node->Get<fight_actor_inanimate_warnarea>()->Postpone(Step());
  }
}

Routine ScriptedSkill::Announce(Rect area, float secondsUntil, float blowSeconds) {
  EndIfCalledOff();
  const float seconds = UntilBlow(secondsUntil) + blowSeconds;
  Warn(area, seconds, Tie::Self);
  co_await Delay(seconds);
}

void ScriptedSkill::OnFightFinished(bool playerWin) {
  fight_actorcomp_control_skill::OnFightFinished(playerWin);
  if (!always) End();
}
