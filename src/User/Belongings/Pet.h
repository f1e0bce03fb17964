/*
 * Declares the saved state of one pet and the collection that adds up over pets. An element
 * carries the charge, the notice flags and the bought skins, while its visibility is worked out at
 * each call and not stored. The collection turns to the element methods for its totals, counts and
 * notices.
 */
#pragma once

#include "Data/Economy/Pet.h"
#include "User/Part.h"

namespace user_element {

class Pet : public UserData::DicElement<data_pet_element> {
 public:
  using SkinInfo = data_pet_element::SkinInfo;
  // hidden covers a pet that is still locked; canUseExpCharged means at least one whole unit
  // waits.
  enum class State { hidden, idle, canUseExpCharged };
  // None is success: the skin was paid for and added.
  enum class Result { None, NotEnoughCurrency, AlreadyHas };
  struct Use_ExpCharged_Result {
    std::optional<RewardResult> rewardResult;
  };

  static void Describe(engine::Class<Pet>& c);

  State Get_State() const;
  bool isShown() const { return Get_State() != State::hidden; }
  bool isNew() const { return isShown() && !confirmed; }
  void Set_Confirmed();
  RewardItem_Dynamic Get_RewardCharged() const;
  // Takes the whole units gathered; none below one.
  std::optional<Use_ExpCharged_Result> Use_RewardCharged();

  float Get_FoodCurrencyMultStat() const;
  float Get_FoodPriceStat() const;
  float Get_EtherMiningMultStat() const;
  std::string Get_FoodCurrencyMultStat_toString() const;
  std::string Get_FoodPriceStat_toString() const;
  std::string Get_EtherMiningMultStat_toString() const;

  bool Get_HasSkin(const SkinInfo* skin) const;
  bool Get_CanUpgradeSkin(const SkinInfo* skin) const;
  bool Get_CanUpgradeAnySkin() const;
  Result UpgradeSkin(const SkinInfo* skin);
  bool Get_EquipSkin(const SkinInfo* skin) const;
  // The added one is the default skin, which is not kept in skinList.
  int Get_OwnedSkinsCountWithDefault() const { return static_cast<int>(skinList.size()) + 1; }

  // Counted in units of the reward, with a fraction; empty counts as 0.
  std::optional<float> reward_charged;
  // popupViewed ends the listing in Check_NewPets, confirmed ends isNew; neither sets the other.
  bool earnedWithGem = false, popupViewed = false, confirmed = false;
  std::vector<std::string> skinList;  // the bought ones

 private:
  float OwnedSkinStat(data_pet_element::StatType type) const;
};

}  // namespace user_element

// The town's pets: each gathers a reward over time and raises a stat, and its skins another.
class UserData::Pet : public Dic<data_pet_element, user_element::Pet> {
 public:
  static void Describe(engine::Class<Pet>& c);

  float Get_Total_FoodCurrencyMultStat() const { return Total(&Element::Get_FoodCurrencyMultStat); }
  float Get_Total_FoodPriceStat() const { return Total(&Element::Get_FoodPriceStat); }
  float Get_Total_EtherMiningMultStat() const { return Total(&Element::Get_EtherMiningMultStat); }

  std::vector<const data_pet_element*> Check_NewPets();
  bool Get_hasNew() const;
  bool Get_CanUpgradeAnyPetSkin() const;
  bool Get_hasNewOrCanUpgrade() const { return Get_hasNew() || Get_CanUpgradeAnyPetSkin(); }
  int Get_UnlockedPetCount() const;

 private:
  // The getter passed as stat is called on shown pets only.
  float Total(float (Element::*stat)() const) const;
};
