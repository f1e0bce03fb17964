#include "User/Growth/GoldLv.h"

#include <algorithm>

#include "Engine/Describe/Describe.h"
#include "User/Economy/BigCurrency.h"
#include "User/Progress/Task.h"
#include "User/SavedRanges.h"

namespace user_element {

void GoldLv::Describe(engine::Class<GoldLv>& c) { c.Field("lv", &GoldLv::lv).Range(-saved::kInt, saved::kLevel); }

GoldLv::CanUpgradeState GoldLv::Get_CanUpgradeState() const {
  const auto& next = myData->Get_LvInfo(lv + 1);
  if (!next.upgradable) return CanUpgradeState::isMax;
  return root->task->Get_isCleared(next.unlockTask, next.unlockProgress) ? CanUpgradeState::idle
                                                                         : CanUpgradeState::isLocked;
}

bool GoldLv::Get_CanUpgradeAndHasUpgradeGold() const {
  return Get_CanUpgradeState() == CanUpgradeState::idle &&
         root->bigCurrency->gold()->Can_Use(myData->Get_LvInfo(lv + 1).price);
}

void GoldLv::Upgrade() {
  if (!Get_CanUpgradeAndHasUpgradeGold()) return;
  root->bigCurrency->gold()->Use(myData->Get_LvInfo(lv + 1).price);
  ++lv;
  OnChanged.Invoke();
}

float GoldLv::Get_CurrentStat() const { return myData->Get_LvInfo(lv).stat; }

}  // namespace user_element

void UserData::GoldLv::Describe(engine::Class<GoldLv>& c) { MEMBERS(dic); }

bool UserData::GoldLv::Get_AnyElement_CanUpgradeAndHasGold() {
  return std::ranges::any_of(All(), &Element::Get_CanUpgradeAndHasUpgradeGold);
}
