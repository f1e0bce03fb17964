#pragma once

#include "Data/Economy/Currency.h"
#include "User/Economy/Holdings.h"

namespace user_element {

class BigCurrency : public UserData::DicElement<data_bigcurrency_element> {
 public:
  static void Describe(engine::Class<BigCurrency>& c);

  bool Can_Use(double amount) const { return amount >= 0 && amount <= number; }
  // Ask Can_Use first: spending more than is held is logged as an error and leaves nothing.
  void Use(double amount);
  bool Can_Add(double amount) const;
  // Stops at the row's cap.
  void Add(double amount);
  void Set_Confirmed();
  bool Get_isUnlocked() const;

  Refresher OnAdded;
  bool confirmed = false;
  double number = 0;
  double totalAddNumber = 0, totalUseNumber = 0;
};

}  // namespace user_element

// The holdings that outgrow whole numbers: gold, ether and mining shards.
class UserData::BigCurrency : public user_element::Holdings<data_bigcurrency_element, user_element::BigCurrency,
                                                            DataBigNumPairDic<data_bigcurrency_element>> {
 public:
  static void Describe(engine::Class<BigCurrency>& c);

  Element* gold() { return Get_element("normal_gold"); }
};
