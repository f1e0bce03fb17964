#pragma once

#include <optional>

#include "Data/DataContainer.h"
#include "Data/DataNumPairDic.h"

// A dish of the kitchen. Its price and its pace follow from its ingredients.
class data_food_element : public DataElement_Json {
 public:
  static void Describe(engine::Class<data_food_element>& c);

  const engine::Sprite* icon() const;
  std::string ToString_name() const;
  std::string ToString_info() const;
  const std::string& unlockTask() const;
  int unlockProgress() const;

  const DataNumPairDic<data_currency_element>& Get_needCurrencyDic() const;
  int Get_sellPrice_base() const;
  // Both are 0 for a dish that is worth nothing.
  float Get_foodAmount_withOneStamina_base() const;
  float Get_sellPerSecound_base() const;  // seconds a dish, in spite of its name

  engine::OrderedMap<std::string, int> need_currencyCode;

 private:
  mutable std::optional<DataNumPairDic<data_currency_element>> needCurrencyDic;
  mutable std::optional<int> sellPrice;
};

class data_food_container : public DataContainer_Json<data_food_element> {};
