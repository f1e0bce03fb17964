/*
 * The two results skip the row table: PlayStatus hands them to the subclass before the base would
 * refuse them as unlisted, and a result that is already the current status counts as played
 * without being started again.
 */
#include "Scenes/fight/control/StageObjectControl.h"

#include "Engine/Describe/Describe.h"

DESCRIBE(StageObjectControl, StatusControl);

void StageObjectControl::Initialize(fight_actor* actor) {
  StatusControl::Initialize(actor);
  conduct::HideHealthbar(*actor);
}

StatusControl::Rows StageObjectControl::Statuses() const {
  static constexpr Row rows[] = {{status::Idle_Fight}};
  return rows;
}

bool StageObjectControl::PlayStatus(Status action, StatusArgument actionParams) {
  if (action == status::Result_Success) return Is(action) || PlayResultSuccess();
  if (action == status::Result_Fail) return Is(action) || PlayResultFail();
  return StatusControl::PlayStatus(action, actionParams);
}

void StageObjectControl::OnFightFinished(bool playerWin) {
  PlayStatus(playerWin ? status::Result_Success : status::Result_Fail);
}
