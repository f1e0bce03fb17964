/*
 * Reads and raises the weapon level through the task counters and gives the reward of the floor
 * behind each step. Set_UpgradeLv counts the tasks first, then gives the reward, then notifies
 * listeners.
 */
#include "User/Belongings/Weapon.h"

#include "Data/Stages/WeaponStage.h"
#include "Data/data.h"
#include "Engine/Describe/Describe.h"
#include "User/Progress/Quests.h"
#include "User/Progress/UnlockInfo.h"

void UserData::Weapon::Describe(engine::Class<Weapon>& c) { MEMBERS(weaponLv_checked); }

int UserData::Weapon::Get_WeaponLv() const { return root->task->Get_element(Task::Type::weapon, "lv")->progressInt(); }

std::optional<UserData::Weapon::UpgradeResult> UserData::Weapon::Set_UpgradeLv(int targetLv) {
  const auto& stage = data::weaponStage();
  // Level n + 1 comes from floor n, so 20 floors allow level 21 at most. Skipping or repeating a
  // level is refused.
  if (targetLv < 1 || targetLv > stage.maxFloor + 1 || targetLv - 1 != Get_WeaponLv()) return {};

  root->task->Add_Progress(Task::Type::weapon, "lv", 1);
  // A second counter, named by the level itself; Get_HasQuestTarget looks for quests waiting on
  // such a name.
  root->task->Add_Progress(Task::Type::weapon, std::to_string(targetLv), 1);
  UpgradeResult result;
  const auto* floor = stage.floorInfoDic.Find(targetLv - 1);
  if (const auto reward = floor ? floor->Get_RewardItem() : std::nullopt)
    result.rewardResult = root->Set_Reward(*reward);
  onWeaponLvChanged.Invoke();
  return result;
}

bool UserData::Weapon::Get_isWeaponStageUnlocked() const { return root->unlockInfo->Get_IsUnlocked("weapon"); }

bool UserData::Weapon::Get_WeaponLv_needCheck() const {
  const int lv = Get_WeaponLv();
  // With nothing checked yet the optional is empty, which compares as less than every level.
  return lv > 0 && weaponLv_checked < lv;
}

bool UserData::Weapon::Get_HasQuestTarget() const {
  const std::string nextLv = std::to_string(int64_t{Get_WeaponLv()} + 1);
  return root->mainQuest->Get_IsAnyQuestWaitingFor(Task::Type::weapon,
                                                   [&](std::string_view name) { return name == nextLv; });
}
