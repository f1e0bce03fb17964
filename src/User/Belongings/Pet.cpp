/*
 * Works out for one pet whether it is shown, what reward it has gathered, which skins it owns and
 * what stats follow, then sums or searches over the pets for the whole town. Get_State is the
 * gate: new marks, totals and the upgrade notice pass over a hidden pet. A claimed reward goes out
 * through root's Set_Reward, and a skin is paid for through root's currency. Set_Confirmed,
 * Use_RewardCharged and UpgradeSkin invoke OnChanged after their change.
 */
#include "User/Belongings/Pet.h"

#include <algorithm>

#include "Data/Language/Language.h"
#include "Data/data.h"
#include "Engine/Describe/Describe.h"
#include "User/Amounts.h"
#include "User/Economy/Currency.h"
#include "User/Progress/Task.h"
#include "User/Progress/UnlockInfo.h"
#include "User/SavedRanges.h"
#include "User/Town/Town.h"
#include "Utilities/Text/Format.h"

namespace user_element {
namespace {

std::string StatText(std::string_view code, float stat) {
  return Format(data::language().Get_element("globalStat", code), stat);
}

CurrencyAmount PriceOf(const Pet::SkinInfo& skin) { return {skin.currency(), skin.currencyNum}; }

}  // namespace

void Pet::Describe(engine::Class<Pet>& c) {
  c.Field("reward_charged", &Pet::reward_charged).Range(0, saved::kCount);
  MEMBERS(earnedWithGem, popupViewed, confirmed, skinList);
}

// The pet content must be unlocked and the pet's own task cleared before it shows. An empty
// reward_charged compares as less than 1 and gives idle.
Pet::State Pet::Get_State() const {
  if (!root->unlockInfo->Get_IsUnlocked("pet")) return State::hidden;
  if (!root->task->Get_isCleared(myData->unlockTask, myData->unlockProgress)) return State::hidden;
  return reward_charged >= 1 ? State::canUseExpCharged : State::idle;
}

// A hidden pet is not new, so it cannot be confirmed early and still gets its mark when it
// appears.
void Pet::Set_Confirmed() {
  if (!isNew()) return;
  confirmed = true;
  OnChanged.Invoke();
}

RewardItem_Dynamic Pet::Get_RewardCharged() const {
  const int units = WholeAmount(reward_charged.value_or(0));
  RewardItem_Dynamic reward;
  if (units <= 0) return reward;
  if (myData->rewardName == "stamina") {
    reward.stamina = units;
  } else if (const auto* currency = data::currency().Get_element(myData->rewardName)) {
    reward.currencyList.Add(currency, units);
  }
  return reward;
}

std::optional<Pet::Use_ExpCharged_Result> Pet::Use_RewardCharged() {
  const int units = WholeAmount(reward_charged.value_or(0));
  if (units <= 0) return {};
  // Built before the subtraction, because Get_RewardCharged reads the same field. Only whole units
  // go out: 2.75 pays 2 and leaves 0.75 for the next claim.
  const RewardItem_Dynamic reward = Get_RewardCharged();
  *reward_charged -= static_cast<float>(units);
  Use_ExpCharged_Result result{root->Set_Reward(reward)};
  OnChanged.Invoke();
  return result;
}

// A pet's skins feed the one stat named by skinStatType, so a call for another type gives 0. Free
// skins add theirs without being bought.
float Pet::OwnedSkinStat(data_pet_element::StatType type) const {
  float total = 0;
  if (myData->skinStatType != type) return total;
  for (const SkinInfo& skin : myData->skinInfoList) {
    if (Get_HasSkin(&skin)) total += skin.statAmount;
  }
  return total;
}

float Pet::Get_FoodCurrencyMultStat() const { return myData->stat; }

float Pet::Get_FoodPriceStat() const { return OwnedSkinStat(data_pet_element::StatType::foodPrice); }

float Pet::Get_EtherMiningMultStat() const { return OwnedSkinStat(data_pet_element::StatType::etherMiningMult); }

std::string Pet::Get_FoodCurrencyMultStat_toString() const {
  return StatText("foodCurrencyMult", Get_FoodCurrencyMultStat());
}

std::string Pet::Get_FoodPriceStat_toString() const { return StatText("foodPrice", Get_FoodPriceStat()); }

std::string Pet::Get_EtherMiningMultStat_toString() const {
  return StatText("miningLv.etherMiningMult", Get_EtherMiningMultStat());
}

bool Pet::Get_HasSkin(const SkinInfo* skin) const {
  return skin && (skin->currencyNum == 0 || std::ranges::find(skinList, skin->name) != skinList.end());
}

// Looks at the price alone; whether the skin is owned already is for the caller to ask.
bool Pet::Get_CanUpgradeSkin(const SkinInfo* skin) const { return root->currency->Can_Use(PriceOf(*skin)); }

bool Pet::Get_CanUpgradeAnySkin() const {
  return isShown() && std::ranges::any_of(myData->skinInfoList, [this](const SkinInfo& skin) {
           return !Get_HasSkin(&skin) && Get_CanUpgradeSkin(&skin);
         });
}

// Owned and free skins are turned away before currency is touched, so nothing is paid twice. The
// skin must not be null, as its price is read.
Pet::Result Pet::UpgradeSkin(const SkinInfo* skin) {
  if (Get_HasSkin(skin)) return Result::AlreadyHas;
  if (!root->currency->Try_Use(PriceOf(*skin))) return Result::NotEnoughCurrency;
  skinList.push_back(skin->name);
  OnChanged.Invoke();
  return Result::None;
}

// Compared by address, so a copy of the table's entry does not match.
bool Pet::Get_EquipSkin(const SkinInfo* skin) const { return root->town->Get_PetSkin(myData) == skin; }

}  // namespace user_element

void UserData::Pet::Describe(engine::Class<Pet>& c) { MEMBERS(dic); }

float UserData::Pet::Total(float (Element::*stat)() const) const {
  float total = 0;
  for (const Element* pet : Held()) {
    if (pet->isShown()) total += (pet->*stat)();
  }
  return total;
}

// Reads popupViewed without setting it, so the same pets come back until that flag is set.
std::vector<const data_pet_element*> UserData::Pet::Check_NewPets() {
  std::vector<const data_pet_element*> found;
  for (const Element* pet : All()) {
    if (pet->isShown() && !pet->popupViewed) found.push_back(pet->myData);
  }
  return found;
}

bool UserData::Pet::Get_hasNew() const { return std::ranges::any_of(Held(), &Element::isNew); }

bool UserData::Pet::Get_CanUpgradeAnyPetSkin() const {
  return std::ranges::any_of(Held(), &Element::Get_CanUpgradeAnySkin);
}

int UserData::Pet::Get_UnlockedPetCount() const {
  return static_cast<int>(std::ranges::count_if(Held(), &Element::isShown));
}
