/*
 * Keeps the owned skins by name and adds up their attack power. UpgradeSkin refuses a skin already
 * held, takes the price unless it is a reward, then records the name and drops the cached total,
 * which Get_totalStat rebuilds when next asked.
 */
#include "User/Belongings/CreamSkin.h"

#include <algorithm>

#include "Data/Language/Language.h"
#include "Data/data.h"
#include "Engine/Describe/Describe.h"
#include "User/Economy/Currency.h"
#include "User/Progress/UnlockInfo.h"
#include "Utilities/Text/Format.h"

namespace {

CurrencyAmount PriceOf(const data_creamSkin_element& skin) { return {skin.currency(), skin.currencyNum}; }

}  // namespace

void UserData::CreamSkin::Describe(engine::Class<CreamSkin>& c) { MEMBERS(skinList); }

UserData::CreamSkin::State UserData::CreamSkin::Get_State() const {
  return root->unlockInfo->Get_IsUnlocked("cream") ? State::idle : State::hidden;
}

bool UserData::CreamSkin::Get_HasSkin(std::string_view code) const {
  return std::ranges::find(skinList, code) != skinList.end();
}

bool UserData::CreamSkin::Get_CanUpgradeSkin(const data_creamSkin_element* skin) const {
  return root->currency->Can_Use(PriceOf(*skin));
}

bool UserData::CreamSkin::Get_CanUpgradeAnySkin() const {
  return Get_State() == State::idle && std::ranges::any_of(data::creamSkin().list(), [this](const auto* skin) {
           return !Get_HasSkin(skin) && Get_CanUpgradeSkin(skin);
         });
}

UserData::CreamSkin::UpgradeSkinResult UserData::CreamSkin::UpgradeSkin(const data_creamSkin_element* skin,
                                                                        bool isReward) {
  if (Get_HasSkin(skin)) return UpgradeSkinResult::AlreadyHas;
  // Ownership is tested before this line, so a repeated purchase costs nothing.
  if (!isReward && !root->currency->Try_Use(PriceOf(*skin))) return UpgradeSkinResult::NotEnoughCurrency;

  skinList.push_back(skin->name);
  // Reset before OnChanged, so that a listener asking for the total does not get the old one.
  Reset_totalStatCache();
  OnChanged.Invoke();
  return UpgradeSkinResult::None;
}

float UserData::CreamSkin::Get_totalStat() {
  if (totalStatCache) return *totalStatCache;
  float total = 0;
  for (const std::string& code : skinList) {
    // A stored name without a data row adds nothing, but stays in the list.
    if (const auto* skin = data::creamSkin().Get_element(code)) total += skin->statAmount;
  }
  return totalStatCache.emplace(total);
}

std::string UserData::CreamSkin::Get_totalStat_toString() {
  return Format(data::language().Get_element("globalStat", "attackPower"), Get_totalStat());
}
