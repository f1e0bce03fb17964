#include "Data/Language/Language.h"
#include "Data/data.h"
#include "Engine/Core/Log.h"
#include "User/Belongings/Collection.h"
#include "User/Belongings/Skin.h"
#include "User/Economy/BigCurrency.h"
#include "User/Economy/Currency.h"
#include "User/Economy/Stamina.h"
#include "User/SavedRanges.h"
#include "User/Shop/Ads.h"
#include "User/UserData.h"
#include "Utilities/Text/Format.h"

// UserData::Set_Reward: the one way in which a reward becomes real. Every kind goes through the part that owns it,
// which applies its cap, counts its tasks and tells its screens.

namespace {

constexpr int kMostBoxes = 100'000;  // each is opened by itself

// Rewards also come from the server, in mails and coupons; nothing there may take from the player.
bool IsGrantable(std::string_view what, double amount, double most = saved::kAmount) {
  if (amount >= 0 && amount <= most) return true;
  engine::LogWarning("Reward of ", what, " skipped: its amount is ", amount);
  return false;
}

bool IsGrantable(std::string_view what, const std::optional<int>& amount) {
  return amount && IsGrantable(what, *amount);
}

void GrantStaminaAndAdverts(UserData& user, const RewardItem& reward, RewardResult& result) {
  if (IsGrantable("stamina", reward.stamina)) result.stamina = user.stamina->Add_additional(*reward.stamina);
  if (IsGrantable("ads_exp", reward.ads_exp)) {
    user.ads->Add_Experience(*reward.ads_exp);
    result.adsExperience = reward.ads_exp;
  }
  if (IsGrantable("ads_skip_ticket", reward.ads_skip_ticket)) {
    user.ads->Add_ads_skip_count(*reward.ads_skip_ticket);
    const auto& text = data::language().Get_element("china_platform", "effect_ads_skip");
    result.effects.push_back(Format(text, *reward.ads_skip_ticket));
  }
}

void GrantSkin(UserData& user, const data_skin_element_playable* row, int count, RewardResult& result) {
  auto* skin = user.skin->Get_element(row);
  for (; count > 0 && !skin->Can_Reward(); --count) {
    skin->Upgrade(1, true);
    result.skin.Add(row, 1);
  }
  if (count == 0) return;

  const auto [currency, price] = *skin->Can_Reward();
  const int compensation = ClampedAmount(int64_t{price} * count);
  user.currency->Add({currency, compensation});
  result.currency.Add(currency, compensation);
}

void GrantCollections(UserData& user, const DataNumPairDic<data_collection_element>& copies, RewardResult& result) {
  for (const auto& [row, count] : copies) {
    if (IsGrantable(row->name, count)) result += user.collection->Get_element(row)->Set_Add(count);
  }
}

}  // namespace

std::optional<RewardResult> UserData::Set_Reward(const RewardItem* reward) {
  return reward ? Set_Reward(*reward) : std::nullopt;
}

std::optional<RewardResult> UserData::Set_Reward(const RewardItem& reward) {
  if (reward.isEmpty()) return {};

  RewardResult result;
  GrantStaminaAndAdverts(*this, reward, result);
  for (const auto& [row, count] : reward.Get_SkinList()) {
    if (IsGrantable(row->name, count)) GrantSkin(*this, row, count, result);
  }
  for (const auto& [row, amount] : reward.Get_CurrencyList()) {
    if (!IsGrantable(row->name, amount)) continue;
    currency->Add({row, amount});
    result.currency.Add(row, amount);
  }
  for (const auto& [row, amount] : reward.Get_BigCurrencyList()) {
    if (!IsGrantable(row->name, amount)) continue;
    bigCurrency->Add({row, amount});
    result.bigCurrency.Add(row, amount);
  }

  DataNumPairDic<data_collection_element> drops;
  for (const auto& [box, count] : reward.Get_CollectionBoxList()) {
    if (IsGrantable(box, count, kMostBoxes)) drops = drops + collection->DoDropBox(box, count);
  }
  GrantCollections(*this, drops, result);
  GrantCollections(*this, reward.Get_CollectionList(), result);
  return result;
}
