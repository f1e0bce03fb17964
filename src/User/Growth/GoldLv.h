#pragma once

#include "Data/Economy/GoldLv.h"
#include "User/Part.h"

namespace user_element {

class GoldLv : public UserData::DicElement<data_goldLv_element> {
 public:
  enum class CanUpgradeState { isLocked, idle, isMax };

  static void Describe(engine::Class<GoldLv>& c);

  CanUpgradeState Get_CanUpgradeState() const;
  bool Get_CanUpgradeAndHasUpgradeGold() const;
  void Upgrade();
  float Get_CurrentStat() const;

  int lv = 1;
};

}  // namespace user_element

// The lines of upgrades that gold buys: damage, health, the kitchen and stamina.
class UserData::GoldLv : public Dic<data_goldLv_element, user_element::GoldLv> {
 public:
  static void Describe(engine::Class<GoldLv>& c);

  bool Get_AnyElement_CanUpgradeAndHasGold();
};
