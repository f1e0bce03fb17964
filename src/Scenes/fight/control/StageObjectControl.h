#pragma once

#include "Scenes/fight/control/StatusControl.h"

namespace status {
inline constexpr Status Result_Success{"Result_Success"}, Result_Fail{"Result_Fail"};
}

// Shows the state of something that the party defends; its actor holds the rules. The floor's panel shows its health,
// so its own bar is hidden. The end of the fight plays the result.
class StageObjectControl : public StatusControl {
 public:
  static void Describe(Class<StageObjectControl>& c);

  void Initialize(fight_actor* actor) override;
  bool PlayStatus(Status action, StatusArgument actionParams = {}) override;
  void OnFightFinished(bool playerWin) override;

  virtual bool PlayResultSuccess() = 0;
  virtual bool PlayResultFail() = 0;

 protected:
  // Besides the two results. Unless overridden, only Idle_Fight.
  Rows Statuses() const override;
};
