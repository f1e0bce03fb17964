/*
 * Holds one pet per table row, with its hourly reward, its own stat and a list of skins kept by
 * value inside the row. The unlock condition comes from a base class, and the kind of unlocking is
 * derived from it.
 */
#pragma once

#include "Data/DataContainer.h"

// An animal of the town that gathers something by the hour.
class data_pet_element : public DataElement_Json, public UnlockCondition {
 public:
  static void Describe(engine::Class<data_pet_element>& c);

  enum class StatType { foodPrice, etherMiningMult };
  enum class UnlockType { task, free };

  // One skin of a pet. It carries only the amount of its bonus; what the bonus applies to is set
  // once for the pet, in skinStatType.
  struct SkinInfo {
    static void Describe(engine::Class<SkinInfo>& c);

    const data_currency_element* currency() const;
    const engine::Sprite* icon() const;
    const engine::Sprite* styleIcon() const;
    const engine::Template* skin_prefab() const;
    const engine::Template* icon_prefab() const;
    float Get_Stat() const { return statAmount; }

    std::string name, pet, style;
    float statAmount = 0;
    std::string currencyName;
    int currencyNum = 0;  // 0: the default skin
  };

  // Not stored in the table: a row without an unlockTask counts as free.
  UnlockType Get_UnlockType() const { return unlockTask.empty() ? UnlockType::free : UnlockType::task; }
  const engine::Sprite* icon() const;
  const engine::Sprite* defaultSkinIcon() const;
  const engine::Template* pet_prefab() const;
  std::string ToString_Name() const;

  // Refers to the row's own list, without a copy.
  const std::vector<SkinInfo>& GetSkinInfoList() const { return skinInfoList; }
  const SkinInfo* GetSkinInfo(std::string_view skinName) const;
  const SkinInfo* GetDefaultSkinInfo() const;

  float rewardPerHour = 0;
  std::string rewardName;  // "stamina", or a currency
  int rewardMaxAmount = 0;
  float stat = 0;
  std::vector<SkinInfo> skinInfoList;
  StatType skinStatType = StatType::foodPrice;
};

class data_pet_container : public DataContainer_Json<data_pet_element> {};
