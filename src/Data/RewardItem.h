#pragma once

#include <optional>
#include <span>

#include "Data/DataNumPairDic.h"
#include "Data/Rows.h"
#include "Engine/Core/Object.h"

// Anything that the game hands to the player. It only describes the gain; UserData::Set_Reward makes it real.
class RewardItem : public engine::Described {
 public:
  static void Describe(engine::Class<RewardItem>& c);

  virtual DataNumPairDic<data_skin_element_playable> Get_SkinList() const = 0;
  virtual DataNumPairDic<data_creamSkin_element> Get_CreamSkinList() const = 0;
  virtual DataNumPairDic<data_currency_element> Get_CurrencyList() const = 0;
  virtual DataNumPairDic<data_collection_element> Get_CollectionList() const = 0;
  virtual DataBigNumPairDic<data_bigcurrency_element> Get_BigCurrencyList() const = 0;
  virtual DataNumPairDic<std::string> Get_CollectionBoxList() const = 0;

  // Cream skins are only shown, never granted as a reward, so they do not count.
  bool isEmpty() const;
  std::optional<int> Get_CurruncyValue(std::string_view code) const;
  std::optional<double> Get_BigCurruncyValue(std::string_view code) const;

  std::optional<int> stamina, ads_exp, ads_skip_ticket;
};

// A reward as tables, mails and saves hold it: by code. A code that names no row is logged and left out of its list.
class RewardItem_FromJson final : public RewardItem {
 public:
  static void Describe(engine::Class<RewardItem_FromJson>& c);

  DataNumPairDic<data_skin_element_playable> Get_SkinList() const override;
  DataNumPairDic<data_creamSkin_element> Get_CreamSkinList() const override;
  DataNumPairDic<data_currency_element> Get_CurrencyList() const override;
  DataNumPairDic<data_collection_element> Get_CollectionList() const override;
  DataBigNumPairDic<data_bigcurrency_element> Get_BigCurrencyList() const override;
  DataNumPairDic<std::string> Get_CollectionBoxList() const override;

  engine::OrderedMap<std::string, int> skinList_code, currencyList_code, collectionList_code;
  engine::OrderedMap<std::string, double> bigCurrencyList_code;
  engine::OrderedMap<std::string, int> collectionBoxList_code, creamSkinList_code;
};

// A reward that a formula or a rule has put together from rows.
class RewardItem_Dynamic final : public RewardItem {
 public:
  DataNumPairDic<data_skin_element_playable> Get_SkinList() const override { return skinList; }
  DataNumPairDic<data_creamSkin_element> Get_CreamSkinList() const override { return creamSkinList; }
  DataNumPairDic<data_currency_element> Get_CurrencyList() const override { return currencyList; }
  DataNumPairDic<data_collection_element> Get_CollectionList() const override { return collectionList; }
  DataBigNumPairDic<data_bigcurrency_element> Get_BigCurrencyList() const override { return bigCurrencyList; }
  DataNumPairDic<std::string> Get_CollectionBoxList() const override { return collectionBoxList; }

  // By code; one that names no row is logged and adds nothing.
  RewardItem_Dynamic& AddCurrency(std::string_view code, int amount);
  RewardItem_Dynamic& AddBigCurrency(std::string_view code, double amount);

  DataNumPairDic<data_currency_element> currencyList;
  DataBigNumPairDic<data_bigcurrency_element> bigCurrencyList;
  DataNumPairDic<data_skin_element_playable> skinList;
  DataNumPairDic<data_collection_element> collectionList;
  DataNumPairDic<std::string> collectionBoxList;
  DataNumPairDic<data_creamSkin_element> creamSkinList;
};

// What a grant really gave, for the panels that show it.
struct RewardResult {
  static RewardResult Sum(std::span<const std::optional<RewardResult>> rewards);
  // Nothing for an empty list.
  static std::optional<RewardResult> Sum(std::initializer_list<std::optional<RewardResult>> rewards);

  RewardResult& operator+=(const RewardResult& other);
  friend RewardResult operator+(RewardResult a, const RewardResult& b) { return a += b; }

  std::vector<std::string> effects;  // gains that have no cell of their own, in words
  std::optional<int> stamina, adsExperience, adsSkipTicket;
  DataNumPairDic<data_currency_element> currency;
  DataBigNumPairDic<data_bigcurrency_element> bigCurrency;
  DataNumPairDic<data_skin_element_playable> skin;
  DataNumPairDic<data_collection_element> collection;
  DataNumPairDic<data_creamSkin_element> creamSkin;
};
