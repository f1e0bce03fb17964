#include "User/Growth/MiningLv.h"

#include <algorithm>

#include "Data/data.h"
#include "Engine/Describe/Describe.h"
#include "User/Economy/BigCurrency.h"
#include "User/Progress/Task.h"
#include "User/Progress/UnlockInfo.h"
#include "User/SavedRanges.h"

using TaskType = UserData::Task::Type;

namespace user_element {
namespace {

void CountFullFirstTierLine(UserData& user) {
  user.task->Set_Once(TaskType::custom, "anyMiningT1LvMax");
  if (!user.miningLv->Get_UpgradeMaxAll(1)) return;
  user.task->Set_Once(TaskType::custom, "allMiningT1LvMax");
  if (user.task->Get_isCleared(TaskType::custom, "allHeroMaxLv", 1))
    user.task->Set_Once(TaskType::custom, "miningLvT2Unlock");
}

}  // namespace

void MiningLv::Describe(engine::Class<MiningLv>& c) { c.Field("lv", &MiningLv::lv).Range(0, saved::kInt); }

MiningLv::CanUpgradeState MiningLv::Get_CanUpgradeState() const {
  if (!root->unlockInfo->Get_IsUnlocked("miningStage")) return CanUpgradeState::locked;

  const auto shards = myData->Get_UpgradePrice(lv), ether = myData->Get_UpgradeEther(lv);
  if (!shards && !ether) return CanUpgradeState::isMax;
  if (!root->task->Get_isCleared(myData->needTask, myData->needProgress)) return CanUpgradeState::notEnoughTask;
  if (myData->tier > 0 && !root->miningLv->Get_UpgradeMaxAll(myData->tier - 1)) return CanUpgradeState::tierLock;
  for (const auto& price : {shards, ether}) {
    if (price && !root->bigCurrency->Can_Use(*price)) return CanUpgradeState::noCurrency;
  }
  return CanUpgradeState::canUpgrade;
}

void MiningLv::Upgrade() {
  if (Get_CanUpgradeState() != CanUpgradeState::canUpgrade) return;
  for (const auto& price : {myData->Get_UpgradePrice(lv), myData->Get_UpgradeEther(lv)}) {
    if (price) root->bigCurrency->Use(*price);
  }
  ++lv;
  if (lv == myData->Get_MaxLv() && myData->tier == 1) CountFullFirstTierLine(*root);
  OnChanged.Invoke();
}

float MiningLv::Get_CurrentStat() const { return myData->Get_Stat(lv).value_or(0); }

}  // namespace user_element

void UserData::MiningLv::Describe(engine::Class<MiningLv>& c) { MEMBERS(dic); }

bool UserData::MiningLv::Get_AnyElement_CanUpgrade() {
  return std::ranges::any_of(
      All(), [](const Element* line) { return line->Get_CanUpgradeState() == Element::CanUpgradeState::canUpgrade; });
}

bool UserData::MiningLv::Get_UpgradeMaxAll(int tier) const {
  return std::ranges::all_of(Held(), [tier](const Element* line) {
    return line->myData->tier != tier || line->Get_CanUpgradeState() == Element::CanUpgradeState::isMax;
  });
}

std::vector<const data_miningLv_element*> UserData::MiningLv::Get_UpgradeList(int tier) const {
  std::vector<const data_miningLv_element*> lines;
  for (const auto* row : data::miningLv().list()) {
    if (row->tier == tier && root->task->Get_isCleared(row->needTask, row->needProgress)) lines.push_back(row);
  }
  return lines;
}
