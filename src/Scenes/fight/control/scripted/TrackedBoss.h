#pragma once

#include "Scenes/fight/control/scripted/QueuedBoss.h"
#include "Utilities/Time/KervoTimer.h"

class BlendTracks;

// A boss that moves by its own tables: no status of its is an animation. It wakes and dies for as long as those say,
// and stays where it fell. A subclass says what it does in between, and how it stands idle.
class TrackedBoss : public QueuedBoss {
 public:
  static void Describe(Class<TrackedBoss>& c);

  void Initialize(fight_actor* actor) override;
  bool PlaySleep() override;
  bool PlayAwake() override;
  bool PlayIdle() override { return Keep(status::Idle_Fight); }
  bool PlayDying() override;
  bool PlayDead() override { return Keep(status::Dead); }

 protected:
  Rows Statuses() const override;
  void WakeUp() override;
  void Die() override;
  // Always true.
  bool Keep(Status status);

 private:
  Ref<BlendTracks> tracks;
  KervoTimer awakeTimer, dyingTimer;
};
