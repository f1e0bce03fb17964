/*
 * Supplies the shop's price text and two fixed rewards, and turns the code lists of an event into
 * skin rows. Each event getter hands one list to RowsOf together with the table to search, which
 * is the skin table for all but the cream skins.
 */
#include "Data/Economy/Shop.h"

#include "Data/DataSeams.h"
#include "Data/Economy/CreamSkin.h"
#include "Data/Economy/Skin.h"
#include "Data/Loading/Keys.h"
#include "Data/Lookups.h"
#include "Data/data.h"

using namespace data::lookups;

ROW_KEYS(data_iap_element, rewards, discount, storeA, ios, price_base, price_storeA, price_storeB, limited)
RECORD_KEYS(data_eventInfo, isNewEvent, skinStyle, storeTableCode, gachaTableCode, iapTableCode, iapCreamTableCode)

const engine::Sprite* data_iap_element::icon() const { return Icon("iap.", name); }

std::string data_iap_element::GetPriceString() const {
  // Where table prices are not shown the text is empty, and the caller has to take the price from
  // the store.
  return DataSeams::Get().showsTablePrices() ? engine::Concat(price_storeA, " KRW") : "";
}

CurrencyAmount data_iap_container::Get_package_gem_reward() { return {Currency("normal_gem"), 200}; }

DataNumPairDic<data_currency_element> data_iap_container::Get_weekly_clear_reward() {
  // These amounts are set here and not in a table, so changing them takes a new build.
  return {{Currency("normal_gem"), 300}, {Currency("skin_town"), 150}, {Currency("skin_hero"), 150}};
}

std::vector<const data_skin_element*> data_eventInfo::Get_StoreTable() const {
  return RowsOf(data::skin(), storeTableCode);
}

std::vector<const data_skin_element*> data_eventInfo::Get_GachaTable() const {
  return RowsOf(data::skin(), gachaTableCode);
}

std::vector<const data_skin_element*> data_eventInfo::Get_IAPTable() const {
  return RowsOf(data::skin(), iapTableCode);
}

std::vector<const data_creamSkin_element*> data_eventInfo::Get_IAPCreamTable() const {
  return RowsOf(data::creamSkin(), iapCreamTableCode);
}
