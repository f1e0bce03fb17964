#pragma once

#include "Data/DataContainer.h"
#include "Data/RewardItem.h"

// A product of the shop. Buying it is the store's business.
class data_iap_element : public DataElement_Json {
 public:
  static void Describe(engine::Class<data_iap_element>& c);

  const engine::Sprite* icon() const;
  std::string GetPriceString() const;  // empty where the store gives the price

  RewardItem_FromJson rewards;
  float discount = 0;
  std::string storeA, ios;  // its ids in the two stores
  int price_base = 0, price_storeA = 0, price_storeB = 0;
  bool limited = false;  // can be bought once
};

class data_iap_container : public DataContainer_Json<data_iap_element> {
 public:
  static CurrencyAmount Get_package_gem_reward();
  static DataNumPairDic<data_currency_element> Get_weekly_clear_reward();
};

// The skins that are sold, drawn and offered while an event runs. The server says which one does.
class data_eventInfo {
 public:
  static void Describe(engine::Class<data_eventInfo>& c);

  std::vector<const data_skin_element*> Get_StoreTable() const;
  std::vector<const data_skin_element*> Get_GachaTable() const;
  std::vector<const data_skin_element*> Get_IAPTable() const;
  std::vector<const data_creamSkin_element*> Get_IAPCreamTable() const;

  bool isNewEvent = false;  // brings new hero skins; otherwise it is a theme
  std::string skinStyle;
  Codes storeTableCode, gachaTableCode, iapTableCode, iapCreamTableCode;
};
