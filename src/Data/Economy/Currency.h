#pragma once

#include "Data/DataContainer.h"
#include "Data/DataNumPairDic.h"

// Something that the player holds a whole number of.
class data_currency_element : public DataElement_Json {
 public:
  static void Describe(engine::Class<data_currency_element>& c);
  ~data_currency_element() override = 0;

  const engine::Sprite* icon() const;
  const std::string& unlockTask() const;
  int unlockProgress() const;

  int maxValue = 0;
};

class data_currency_element_normal : public data_currency_element {
 public:
  static void Describe(engine::Class<data_currency_element_normal>& c);
};

// An ingredient, which one stage yields.
class data_currency_element_food : public data_currency_element {
 public:
  static void Describe(engine::Class<data_currency_element_food>& c);

  const data_stage_element* stage() const;

  int price = 0;  // the worth of one unit in gold
  std::string stageCode;
};

// A ticket for skins.
class data_currency_element_skin : public data_currency_element {
 public:
  static void Describe(engine::Class<data_currency_element_skin>& c);
};

class data_currency_container : public DataContainer_Json<data_currency_element> {
 public:
  DataNumPairDic<data_currency_element> Get_maxDic() const;
};

// Gold, ether and mining, which outgrow whole numbers.
class data_bigcurrency_element : public DataElement_Json {
 public:
  static void Describe(engine::Class<data_bigcurrency_element>& c);

  const engine::Sprite* icon() const;
  const std::string& unlockTask() const;
  int unlockProgress() const;

  double maxValue = 0;
};

class data_bigcurrency_container : public DataContainer_Json<data_bigcurrency_element> {
 public:
  DataBigNumPairDic<data_bigcurrency_element> Get_maxDic() const;
};
