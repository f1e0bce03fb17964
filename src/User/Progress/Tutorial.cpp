/*
 * Tracks which tutorials are locked, due or already shown. The task hub passes on the code of a
 * raised counter, and a tutorial works out its status again when its row waits for that counter.
 */
#include "User/Progress/Tutorial.h"

#include "Engine/Describe/Describe.h"
#include "User/Progress/Task.h"

namespace user_element {

void Tutorial::Describe(engine::Class<Tutorial>& c) { MEMBERS(shown); }

bool Tutorial::Get_isUnlocked() const { return root->task->Get_isCleared(myData->unlockTask, myData->unlockProgress); }

Tutorial::Status Tutorial::Compute_Status() const {
  // Being shown outranks the unlock condition, so a shown tutorial never becomes due again.
  if (shown) return Status::shown;
  return Get_isUnlocked() ? Status::doing : Status::locked;
}

void Tutorial::Update_Status(std::string_view task) {
  // An empty code names no counter in particular and refreshes whatever the row waits for.
  if (task.empty() || task == myData->unlockTask) Update_Status();
}

void Tutorial::Set_Clear() {
  if (shown) return;
  shown = true;
  Update_Status();
  OnChanged.Invoke();
}

}  // namespace user_element

void UserData::Tutorial::Describe(engine::Class<Tutorial>& c) { MEMBERS(dic); }

void UserData::Tutorial::Update_Status_byTask(std::string_view task) {
  for (Element* tutorial : All()) tutorial->Update_Status(task);
}
