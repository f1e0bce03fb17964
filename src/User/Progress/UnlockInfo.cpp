/*
 * Answers whether a content is open and records in the save's openedDoors those it finds open. The
 * initialization must come first, as it creates the list that the lookups read, and it needs the
 * task hub and the meta part in place.
 */
#include "User/Progress/UnlockInfo.h"

#include <algorithm>

#include "Data/Progress/Unlock.h"
#include "Data/data.h"
#include "User/Meta.h"
#include "User/Progress/Task.h"

namespace {

// What opened these for players whose save doesn't say yet which doors they have seen open.
constexpr std::pair<const char*, const char*> kFormerKeys[] = {
    {"alchemy", "stage.4-2"}, {"season3", "weapon.5"}, {"season4", "weapon.8"}};

}  // namespace

void UserData::UnlockInfo::initialize(UserData* owner) {
  Child::initialize(owner);
  auto& opened = root->meta->openedDoors;
  // An existing list, even an empty one, means that the former keys have been dealt with, so they
  // are tested once per save.
  if (opened) return;
  opened.emplace();
  for (const auto& [code, task] : kFormerKeys) {
    if (root->task->Get_isCleared(task, 1)) opened->emplace_back(code);
  }
}

bool UserData::UnlockInfo::Get_IsUnlocked(std::string_view code) {
  auto known = _unlockedCache.find(code);
  if (known == _unlockedCache.end()) {
    const auto* row = data::unlockInfo().Get_element(code);
    known =
        _unlockedCache.emplace(code, Content{row, row && std::ranges::count(*root->meta->openedDoors, code) > 0}).first;
  }

  auto& [row, isUnlocked] = known->second;
  // A closed door is tested again at each call, since its counter may have risen. An open one
  // skips the test, so it is entered in the list once. A code without a row is cached with null
  // and stays closed.
  if (!isUnlocked && row && root->task->Get_isCleared(row->unlockTask, row->unlockProgress)) {
    isUnlocked = true;
    root->meta->openedDoors->emplace_back(code);
  }
  return isUnlocked;
}
