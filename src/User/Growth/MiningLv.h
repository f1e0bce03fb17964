#pragma once

#include "Data/Economy/MiningLv.h"
#include "User/Part.h"

namespace user_element {

class MiningLv : public UserData::DicElement<data_miningLv_element> {
 public:
  enum class CanUpgradeState { locked, tierLock, notEnoughTask, isMax, noCurrency, canUpgrade };

  static void Describe(engine::Class<MiningLv>& c);

  CanUpgradeState Get_CanUpgradeState() const;
  void Upgrade();
  float Get_CurrentStat() const;

  int lv = 0;
};

}  // namespace user_element

// The lines of upgrades that shards and ether buy. A tier opens when every line of the one below is full.
class UserData::MiningLv : public Dic<data_miningLv_element, user_element::MiningLv> {
 public:
  static void Describe(engine::Class<MiningLv>& c);

  bool Get_AnyElement_CanUpgrade();
  bool Get_UpgradeMaxAll(int tier) const;
  std::vector<const data_miningLv_element*> Get_UpgradeList(int tier) const;
};
