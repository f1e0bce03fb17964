/*
 * Drives a boss whose sleep, waking and dying are played by BlendTracks, the last two for as long
 * as a timer says. WakeUp and Die are called frame after frame: each asks for its status, counts
 * its timer by one step, and goes on only when that has finished.
 */
#include "Scenes/fight/control/scripted/TrackedBoss.h"

#include "Engine/Describe/Describe.h"
#include "Scenes/fight/actors/BlendTracks.h"
#include "Scenes/fight/actors/fight_actor.h"
#include "Scenes/fight/skills/kit/Field.h"

DESCRIBE(TrackedBoss, QueuedBoss);

void TrackedBoss::Initialize(fight_actor* actor) {
  tracks = GetNode().Get<BlendTracks>();
  // Both times come from `tracks`, which has to be found first.
  awakeTimer = KervoTimer(tracks->awakeDelay);
  dyingTimer = KervoTimer(tracks->dyingTime);
  QueuedBoss::Initialize(actor);
}

TrackedBoss::Rows TrackedBoss::Statuses() const {
  using namespace status;
  static constexpr Row rows[] = {{Sleep}, {Awake}, {Idle_Fight}, {CastSkill}, {Dying}, {Dead}};
  return rows;
}

bool TrackedBoss::PlaySleep() {
  if (Is(status::Sleep)) return true;
  conduct::HideHealthbar(*actor);
  tracks->PlaySleep();
  return Keep(status::Sleep);
}

bool TrackedBoss::PlayAwake() {
  if (Is(status::Awake)) return true;
  conduct::ShowHealthbar(*actor);
  tracks->PlayAwake();
  return Keep(status::Awake);
}

bool TrackedBoss::PlayDying() {
  if (Is(status::Dying)) return true;
  conduct::HideHealthbar(*actor);
  tracks->PlayDying();
  return Keep(status::Dying);
}

void TrackedBoss::WakeUp() {
  PlayStatus(status::Awake);
  if (!awakeTimer.Finished()) return awakeTimer.Count(Step());
  isAwoken = true;
  Idle();
}

void TrackedBoss::Die() {
  if (Is(status::Dead)) return;
  // Cancels the skill and starts Dying the first time only; later calls just go on to the timer.
  QueuedBoss::Die();
  if (!dyingTimer.Finished()) return dyingTimer.Count(Step());
  PlayStatus(status::Dead);
}

bool TrackedBoss::Keep(Status status) {
  CurrentStatus = status;
  return true;
}
