#pragma once

#include "Scenes/fight/control/StatusControl.h"

// For what a boss throws, summons or carries: it wakes as it appears, stands there and dies. It has no tree, so its
// actor must tell it "Dying".
class SmallMonsterControl : public StatusControl {
 public:
  static void Describe(Class<SmallMonsterControl>& c);

  void OnEnabled() override { EnterInitial(InitialState::Awake); }
  // It goes back to its pool upright, however it has tumbled.
  bool PlayDead() override;

 protected:
  Rows Statuses() const override;
  // The fight plays, it is idle, and its auto skill can be cast.
  bool IsReadyToCast() const;
};
