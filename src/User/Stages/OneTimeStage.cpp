/*
 * Keeps the record of each story fight: the unlock comes from task progress, a first win feeds the
 * oneTimeStage counter, and listeners hear only real changes.
 */
#include "User/Stages/OneTimeStage.h"

#include "Engine/Describe/Describe.h"
#include "User/Progress/Task.h"

namespace user_element {

void OneTimeStage::Describe(engine::Class<OneTimeStage>& c) { MEMBERS(confirmed, cleared); }

bool OneTimeStage::Get_isUnlocked() const {
  return root->task->Get_isCleared(myData->unlockTask, myData->unlockProgress);
}

void OneTimeStage::Set_Confirmed() {
  if (confirmed) return;
  confirmed = true;
  OnChanged.Invoke();
}

void OneTimeStage::Set_StageClear() {
  // A repeated win or a locked stage stops here, so the counter gains 1 just once.
  if (cleared || !Get_isUnlocked()) return;
  cleared = true;
  root->task->Add_Progress(UserData::Task::Type::oneTimeStage, myData->name, 1);
  OnChanged.Invoke();
}

}  // namespace user_element

void UserData::OneTimeStage::Describe(engine::Class<OneTimeStage>& c) { MEMBERS(dic); }
