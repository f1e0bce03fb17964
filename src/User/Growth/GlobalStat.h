#pragma once

#include "Data/Characters/Character.h"
#include "Engine/Core/NameMap.h"
#include "User/Growth/GoldLv.h"

// Merges every bonus of the player's progress into one multiplier for each kind of stat. Holds nothing that is saved.
class UserData::GlobalStat : public Child {
 public:
  enum class StatType {
    food_maxValue,
    food_sellSpeed,
    stamina_chargeSpeed,
    stamina_maxValue,
    attackPower,
    foodPrice,
    miningMult_exceptMiningPackage,
    etherMult_exceptEtherPackage,
    miningMult,
    etherMult,
    hp,
    damage,
    foodCurrencyMult,
  };

  // The bonuses of mining levels and collections by stat key; 0.05 means five percent more.
  class StatDictionary final : public IStatDictionary {
   public:
    float Get_statAmount(std::string_view statCode) const override;
    float Get_collection_total(StatType type) const;
    float Get_collection_total_hp() const override { return Get_collection_total(StatType::hp); }
    float Get_collection_total_damage() const override { return Get_collection_total(StatType::damage); }
    StatDictionary DeepCopy() const { return *this; }

    engine::NameMap<float> amounts;
  };

  void initialize(UserData* owner) override;

  // Follows the player's levels: whoever needs it to stay as it is takes a DeepCopy.
  const StatDictionary& Get_StatDic();
  void Reset_StatDic() { isStatDicCurrent = false; }
  static StatDictionary Create_CustomStatDic(const DataNumPairDic<data_miningLv_element>& miningLvDic,
                                             const DataNumPairDic<data_collection_element>& collectionLvDic);

  float Get_total(StatType type);
  float Get_collection_total(StatType type) { return Get_StatDic().Get_collection_total(type); }
  float Get_skinStat_total() const;
  std::string Get_skinStat_total_toString() const;
  float Get_package_stamina_maxValue() const;
  float Get_package_stamina_chargeSpeed() const;

 private:
  float GoldMult(const data_goldLv_element* line) const;
  float DicMult(std::string_view statCode) { return Get_StatDic().Get_statAmount(statCode) + 1; }

  StatDictionary statDic;
  bool isStatDicCurrent = false;
  // Found once: the totals of stamina and selling are asked for every frame.
  struct {
    const data_goldLv_element *damage, *hp, *food_sellSpeed, *food_maxValue, *stamina_chargeSpeed, *stamina_maxValue;
  } lines{};
};
