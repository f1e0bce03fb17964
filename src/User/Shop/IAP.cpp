#include "User/Shop/IAP.h"

#include <algorithm>

#include "Data/Economy/Global.h"
#include "Data/Language/Language.h"
#include "Data/Maze/Maze.h"
#include "Data/Maze/MazeRooms.h"
#include "Data/data.h"
#include "Engine/Core/Log.h"
#include "Engine/Describe/Describe.h"
#include "User/Belongings/CreamSkin.h"
#include "User/Belongings/Skin.h"
#include "User/Economy/Fishing.h"
#include "User/Progress/Task.h"
#include "User/SavedRanges.h"
#include "User/Shop/API.h"
#include "User/Shop/Ads.h"
#include "User/Shop/LocalMail.h"
#include "User/Stages/MazeStage.h"
#include "User/UserServices.h"
#include "Utilities/Collections/Extensions.h"
#include "Utilities/Math/DRandom.h"

namespace {

using Ads = UserData::Ads;

constexpr int kGemPackageDays = 28;
constexpr int kSkinsInPackage = 4, kCoinsForMissingSkin = 1600, kCoinsForMissingCreamSkin = 4000;

// The bonuses that a package turns on, and the texts of the sheet "iap" that say so.
struct Package {
  std::string_view name;
  std::vector<bool Ads::*> flags;
  std::vector<std::string_view> effects;
};

const Package kPackages[] = {
    {"package_stamina", {&Ads::stat_stamina_speed, &Ads::stat_stamina_max}, {"package_stamina_info"}},
    {"package_rank", {&Ads::stat_rank}, {"package_rank_info", "package_rank_info2"}},
    {"package_mining", {&Ads::stat_mining}, {"package_mining_info"}},
    {"package_fishing", {&Ads::stat_fishing}, {"package_fishing_info"}},
    {"package_fishing_02", {&Ads::stat_fishing_02}, {"package_fishing_02_info"}},
    {"package_gem", {}, {"package_gem_info2"}},
    {"package_s2",
     {&Ads::stat_s2_food_price, &Ads::stat_s2_ether_shard, &Ads::stat_s2_mining, &Ads::stat_s2_chest},
     {"package_s2_info", "package_s2_info2"}},
};

bool Holds(const std::vector<std::string>& list, std::string_view item) {
  return std::ranges::find(list, item) != list.end();
}

}  // namespace

void UserData::IAP::Describe(engine::Class<IAP>& c) {
  c.Field("package_gem", &IAP::package_gem).Range(0, saved::kCount);
  c.Field("package_gem_earnDateIndex", &IAP::package_gem_earnDateIndex).Range(0, saved::kCount);
  MEMBERS(purchasedLimitedIAP);
}

bool UserData::IAP::Can_Purchase(const data_iap_element* iap) const {
  if (iap->limited && Holds(purchasedLimitedIAP, iap->name)) return false;
  if (iap->name == "package_gem") return package_gem <= 0;
  if (iap->name != "package_creamthemeskin") return true;
  const RunningEvent* event = UserServices::Get().runningEvent();
  return !event || !root->api->eventState.Get_Element(event->code)->iapCreamPurchased;
}

std::optional<RewardResult> UserData::IAP::ConfirmPurchase(const data_iap_element* iap, std::string_view receiptID,
                                                           const PurchaseMeta& purchaseMeta) {
  if (Holds(root->api->usedIAP, receiptID) || (iap->limited && Holds(purchasedLimitedIAP, iap->name))) return {};
  if (!receiptID.empty()) root->api->usedIAP.emplace_back(receiptID);
  if (iap->limited) purchasedLimitedIAP.push_back(iap->name);

  RewardResult result = root->Set_Reward(iap->rewards).value_or(RewardResult());
  GrantPackage(iap->name, purchaseMeta, result);
  root->task->Add_Progress(Task::Type::custom, "iap", 1);
  OnChanged.Invoke();
  return result;
}

void UserData::IAP::GrantPackage(std::string_view name, const PurchaseMeta& meta, RewardResult& result) {
  const bool hadChestBonus = root->ads->stat_s2_chest;
  if (const auto* package = std::ranges::find(kPackages, name, &Package::name); package != std::end(kPackages)) {
    for (const auto flag : package->flags) (*root->ads).*flag = true;
    for (const auto code : package->effects) result.effects.emplace_back(data::language().Get_element("iap", code));
    if (!package->flags.empty()) root->ads->OnChanged.Invoke();
  }

  if (name == "package_fishing") AddBait(data::global().fishing_packageAddBaitMaxValue);
  if (name == "package_fishing_02") AddBait(data::global().fishing_package02AddBaitMaxValue);
  if (name == "package_gem") package_gem = kGemPackageDays;
  if (name == "package_s2" && !hadChestBonus) SendS2PackageRewardsMailAndProgressTask();
  if (name == "package_newheroskin") GrantNewHeroSkins(meta, result);
  if (name == "package_creamthemeskin") GrantCreamSkin(meta, result);
}

void UserData::IAP::AddBait(int most) {
  Fishing& fishing = *root->fishing;
  const int baits = std::min(fishing.baitMaxValue() - fishing.bait, most);
  if (baits <= 0) return;
  fishing.bait += baits;
  fishing.OnChanged.Invoke();
}

void UserData::IAP::GrantSkinCoins(int amount, RewardResult& result) {
  auto* coins = root->currency->Get_element("skin_hero");
  coins->Add(amount);
  result.currency.Add(coins->myData, amount);
}

void UserData::IAP::GrantNewHeroSkins(const PurchaseMeta& meta, RewardResult& result) {
  root->api->eventState.Get_Element(meta.eventCode)->iapPurchased = true;
  root->api->eventState.OnChanged.Invoke();

  std::vector<Skin::Element*> candidates;
  if (const data_eventInfo* event = data::eventInfoDicionary().Find(meta.eventSkinStyle)) {
    for (const data_skin_element* row : event->Get_IAPTable()) {
      Skin::Element* skin = root->skin->Get_element(row);
      if (skin->playable() && skin->lv <= 0) candidates.push_back(skin);
    }
  }
  const int count = std::min(static_cast<int>(candidates.size()), kSkinsInPackage);
  if (count < kSkinsInPackage) GrantSkinCoins((kSkinsInPackage - count) * kCoinsForMissingSkin, result);

  Random::Element& stream = root->random->package_newHeroSkin;
  DRandom generator(stream.lastKey());
  Extensions_IList::Shuffle(candidates, generator);
  stream.Set_lastKey(generator.last);

  candidates.resize(count);
  for (Skin::Element* skin : candidates) {
    skin->Upgrade(1, true);
    result.skin.Add(skin->playable(), 1);
  }
}

void UserData::IAP::GrantCreamSkin(const PurchaseMeta& meta, RewardResult& result) {
  root->api->eventState.Get_Element(meta.eventCode)->iapCreamPurchased = true;
  root->api->eventState.OnChanged.Invoke();

  if (const data_eventInfo* event = data::eventInfoDicionary().Find(meta.eventSkinStyle)) {
    for (const data_creamSkin_element* skin : event->Get_IAPCreamTable()) {
      if (root->creamSkin->UpgradeSkin(skin, true) == CreamSkin::UpgradeSkinResult::None)
        return result.creamSkin.Add(skin, 1);
    }
  }
  GrantSkinCoins(kCoinsForMissingCreamSkin, result);
}

bool UserData::IAP::Can_Receive_package_gem() const {
  return package_gem >= 1 && package_gem_earnDateIndex < root->Get_current_dateIndex();
}

std::optional<RewardResult> UserData::IAP::Receive_package_gem() {
  if (!Can_Receive_package_gem()) return {};
  package_gem_earnDateIndex = root->Get_current_dateIndex();
  --package_gem;

  RewardResult result;
  result.currency.Add(data_iap_container::Get_package_gem_reward());
  root->currency->Add_dic(result.currency);
  OnChanged.Invoke();
  return result;
}

bool UserData::IAP::SendS2PackageRewardsMailAndProgressTask() {
  LocalMail::Element mail{.id = "localMail_s2BoostReward", .textCode = "localMail_s2BoostReward"};
  const auto add = [](auto& amounts, std::string_view code, auto amount) {
    if (amount > 0) amounts[code] += amount;
  };

  const auto& chests = MazeRewardRoomTable::GetTable();
  for (const std::string& uid : chests.GetRewardRoomUIDs()) {
    const data_maze_room_element* room = data::mazeDungeon().GetRoom(uid);
    if (!room) engine::LogError("StageData null for room uid: ", uid);
    if (!room || !root->mazeStage->Get_RoomIsCleared(uid)) continue;
    add(mail.rewardItem.currencyList_code, "normal_gem", data::mazeData_RewardTable().GetRewardGem(room->roomType()));
    add(mail.rewardItem.bigCurrencyList_code, "normal_gold", chests.GetGoldAmount(uid));
    add(mail.rewardItem.bigCurrencyList_code, "normal_ether", chests.GetEtherAmount(uid));
    add(mail.rewardItem.bigCurrencyList_code, "normal_mining", chests.GetMiningAmount(uid));
  }
  if (mail.rewardItem.isEmpty()) return false;
  root->localMail->Set_AddNewMail(std::move(mail));
  return true;
}
