/*
 * Turns rewards written as codes into lists of rows, builds rewards from code, and adds up the
 * results of grants. RewardItem_FromJson keeps only codes and looks the rows up again on each
 * getter call, whereas RewardItem_Dynamic looks a row up once, when the amount is added. The
 * shared queries in RewardItem go through the virtual getters and so work for both. RewardResult
 * merges field by field, and both Sum overloads rest on its operator+=.
 */
#include "Data/RewardItem.h"

#include "Data/Economy/Collection.h"
#include "Data/Economy/CreamSkin.h"
#include "Data/Economy/Currency.h"
#include "Data/Economy/Skin.h"
#include "Data/Loading/Keys.h"
#include "Data/Lookups.h"
#include "Data/data.h"

using namespace data::lookups;

RECORD_KEYS(RewardItem, stamina, ads_exp, ads_skip_ticket)
DERIVED_KEYS(RewardItem_FromJson, RewardItem, skinList_code, currencyList_code, collectionList_code,
             bigCurrencyList_code, collectionBoxList_code, creamSkinList_code)

namespace {

// Row is named by the caller, as one table may be asked for a particular class of row.
template <class Row, class Table, class Amount>
AmountDictionary<const Row*, Amount> Resolved(const Table& table,
                                              const engine::OrderedMap<std::string, Amount>& codes) {
  AmountDictionary<const Row*, Amount> rows;
  for (const auto& [code, amount] : codes) {
    if (const Row* row = table.template Get_element<Row>(code)) rows.Add(row, amount);
  }
  return rows;
}

// Compares the code with each row's name and stops at the first match. No value means that the
// code is not in the list, which differs from an amount of 0.
template <class Key, class Amount>
std::optional<Amount> AmountOf(const AmountDictionary<Key, Amount>& list, std::string_view code) {
  for (const auto& [row, amount] : list) {
    if (row->name == code) return amount;
  }
  return {};
}

// Keeps "not given" apart from 0: nothing plus nothing stays nothing, nothing plus 0 becomes 0,
// and 3 plus 5 becomes 8. The sum is made in 64 bits so that it cannot overflow before
// ClampedAmount.
void AddTo(std::optional<int>& total, std::optional<int> amount) {
  if (amount) total = ClampedAmount(int64_t{total.value_or(0)} + *amount);
}

}  // namespace

// The three optionals are tested for presence, so a stamina of 0 still makes the reward non-empty.
// Codes that find no row do not count, since the resolved lists are what is checked.
bool RewardItem::isEmpty() const {
  return !stamina && !ads_exp && !ads_skip_ticket && Get_CurrencyList().empty() && Get_CollectionList().empty() &&
         Get_CollectionBoxList().empty() && Get_BigCurrencyList().empty() && Get_SkinList().empty();
}

std::optional<int> RewardItem::Get_CurruncyValue(std::string_view code) const {
  return AmountOf(Get_CurrencyList(), code);
}

std::optional<double> RewardItem::Get_BigCurruncyValue(std::string_view code) const {
  return AmountOf(Get_BigCurrencyList(), code);
}

DataNumPairDic<data_skin_element_playable> RewardItem_FromJson::Get_SkinList() const {
  return Resolved<data_skin_element_playable>(data::skin(), skinList_code);
}

DataNumPairDic<data_creamSkin_element> RewardItem_FromJson::Get_CreamSkinList() const {
  return Resolved<data_creamSkin_element>(data::creamSkin(), creamSkinList_code);
}

DataNumPairDic<data_currency_element> RewardItem_FromJson::Get_CurrencyList() const {
  return Resolved<data_currency_element>(data::currency(), currencyList_code);
}

DataNumPairDic<data_collection_element> RewardItem_FromJson::Get_CollectionList() const {
  return Resolved<data_collection_element>(data::collection(), collectionList_code);
}

DataBigNumPairDic<data_bigcurrency_element> RewardItem_FromJson::Get_BigCurrencyList() const {
  return Resolved<data_bigcurrency_element>(data::bigcurrency(), bigCurrencyList_code);
}

// Boxes stay codes: no table is consulted, so an unknown one is not dropped here.
DataNumPairDic<std::string> RewardItem_FromJson::Get_CollectionBoxList() const {
  DataNumPairDic<std::string> boxes;
  for (const auto& [box, count] : collectionBoxList_code) boxes.Add(box, count);
  return boxes;
}

// Returns the reward itself so that calls can be chained.
RewardItem_Dynamic& RewardItem_Dynamic::AddCurrency(std::string_view code, int amount) {
  if (const auto* row = Currency(code)) currencyList.Add(row, amount);
  return *this;
}

RewardItem_Dynamic& RewardItem_Dynamic::AddBigCurrency(std::string_view code, double amount) {
  if (const auto* row = BigCurrency(code)) bigCurrencyList.Add(row, amount);
  return *this;
}

RewardResult RewardResult::Sum(std::span<const std::optional<RewardResult>> rewards) {
  RewardResult total;
  for (const auto& reward : rewards) {
    if (reward) total += *reward;
  }
  return total;
}

// A list holding only empty entries still gives a result, one without gains.
std::optional<RewardResult> RewardResult::Sum(std::initializer_list<std::optional<RewardResult>> rewards) {
  if (rewards.size() == 0) return {};
  // The span selects the other overload; passing the list itself would call this one again.
  return Sum(std::span(rewards.begin(), rewards.size()));
}

RewardResult& RewardResult::operator+=(const RewardResult& other) {
  // Texts are appended in order, and equal ones are not merged.
  effects.insert(effects.end(), other.effects.begin(), other.effects.end());
  AddTo(stamina, other.stamina);
  AddTo(adsExperience, other.adsExperience);
  AddTo(adsSkipTicket, other.adsSkipTicket);
  currency = currency + other.currency;
  bigCurrency = bigCurrency + other.bigCurrency;
  skin = skin + other.skin;
  creamSkin = creamSkin + other.creamSkin;
  collection = collection + other.collection;
  return *this;
}
