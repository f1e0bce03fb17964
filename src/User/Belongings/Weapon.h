#pragma once

#include "User/Part.h"

// The weapon level, raised by each floor of the weapon stage. The level itself is the task counter "weapon.lv", so
// that quests and unlocks read it like any other progress.
class UserData::Weapon : public Child {
 public:
  struct UpgradeResult {
    std::optional<RewardResult> rewardResult;
  };

  static void Describe(engine::Class<Weapon>& c);

  int Get_WeaponLv() const;
  // None unless this is the very next level.
  std::optional<UpgradeResult> Set_UpgradeLv(int targetLv);
  bool Get_isWeaponStageUnlocked() const;
  void Set_WeaponLv_Checked() { weaponLv_checked = Get_WeaponLv(); }
  bool Get_WeaponLv_needCheck() const;
  bool Get_HasQuestTarget() const;

  std::optional<int> weaponLv_checked;
  Refresher onWeaponLvChanged;
};
