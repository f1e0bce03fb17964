#pragma once

#include "Data/Economy/Collection.h"
#include "User/Part.h"

namespace user_element {

class Collection : public UserData::DicElement<data_collection_element> {
 public:
  enum class ErrorType { None, AlreadyMaxLevel, NotEnoughCurrency, UnknownCanNotUpgrade };

  static void Describe(engine::Class<Collection>& c);
  static std::string_view Get_ErrorText(ErrorType type);

  bool Get_IsMaxLv() const;
  int Get_NeedAmount_Upgrade() const;
  int Get_NeedCurrencyAmount_Upgrade() const;
  // The copies that the remaining levels can still use.
  int Get_NeedAmount_TotalFromNow() const;
  bool Get_IsOwnAmountFull() const;
  bool Get_IsKnown() const;

  // The first copy is level 1; copies beyond all use are refunded.
  RewardResult Set_Add(int amount);
  // Missing copies are bought with collection currency.
  ErrorType Set_Upgrade();

  int lv = 0;
  int ownAmount = 0;  // copies towards the next level
  bool popupViewed = false;
};

}  // namespace user_element

// Items gathered in copies, which level up and raise the player's stats.
class UserData::Collection : public Dic<data_collection_element, user_element::Collection> {
 public:
  static void Describe(engine::Class<Collection>& c);

  // Only draws; the caller grants the copies.
  DataNumPairDic<data_collection_element> DoDropBox(std::string_view boxName, int amount);
  float Get_IncreaseCombatPower(const data_character_element_hero* hero) const;
  std::vector<const data_collection_element*> Check_NewCollection();
  bool Get_AnyElement_CanUpgrade() const;
};
