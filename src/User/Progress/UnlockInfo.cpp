#include "User/Progress/UnlockInfo.h"

#include "Data/Progress/Unlock.h"
#include "Data/data.h"
#include "User/Progress/Task.h"

bool UserData::UnlockInfo::Get_IsUnlocked(std::string_view code) {
  auto known = _unlockedCache.find(code);
  if (known == _unlockedCache.end())
    known = _unlockedCache.emplace(code, Content{data::unlockInfo().Get_element(code)}).first;

  auto& [row, isUnlocked] = known->second;
  if (!isUnlocked && row) isUnlocked = root->task->Get_isCleared(row->unlockTask, row->unlockProgress);
  return isUnlocked;
}
