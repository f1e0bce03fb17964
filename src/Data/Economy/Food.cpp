/*
 * Derives the price and pace of a dish from its recipe. Currency codes become rows, the worth of
 * the rows adds up to the sale price, and the price of stamina divided by it gives the dishes for
 * one stamina, from which the seconds follow. Each step calls the one before it. The recipe and
 * the price are kept in the row once worked out, so all tables must be loaded before the first
 * call.
 */
#include "Data/Economy/Food.h"

#include "Data/Economy/Currency.h"
#include "Data/Economy/Global.h"
#include "Data/Loading/Keys.h"
#include "Data/Lookups.h"
#include "Data/Progress/Unlock.h"
#include "Data/data.h"

using namespace data::lookups;

ROW_KEYS(data_food_element, need_currencyCode)

const engine::Sprite* data_food_element::icon() const { return Icon("food.", name); }
std::string data_food_element::ToString_name() const { return Text("food", name); }
std::string data_food_element::ToString_info() const { return Text("food_info", name); }

const std::string& data_food_element::unlockTask() const {
  return data::unlockInfo().ConditionOf("food." + name).unlockTask;
}

int data_food_element::unlockProgress() const { return data::unlockInfo().ConditionOf("food." + name).unlockProgress; }

const DataNumPairDic<data_currency_element>& data_food_element::Get_needCurrencyDic() const {
  if (needCurrencyDic) return *needCurrencyDic;
  DataNumPairDic<data_currency_element> cost;
  for (const auto& [code, amount] : need_currencyCode) {
    if (amount < 1) continue;
    // A code that names no currency is left out of the recipe, as are amounts below 1.
    if (const auto* currency = Currency(code)) cost.Add(currency, amount);
  }
  return needCurrencyDic.emplace(std::move(cost));
}

int data_food_element::Get_sellPrice_base() const {
  if (sellPrice) return *sellPrice;
  int worth = 0;
  for (const auto& [currency, amount] : Get_needCurrencyDic()) {
    // Only ingredients have a price in gold; other currencies in the recipe add nothing to the
    // worth.
    const auto* ingredient = dynamic_cast<const data_currency_element_food*>(currency);
    // The sum is made in 64 bits and clamped after each ingredient, so it cannot overflow an int
    // on the way. Three at 10 gold and two at 25 make 80.
    if (ingredient) worth = ClampedAmount(worth + int64_t{ingredient->price} * amount);
  }
  return sellPrice.emplace(worth);
}

float data_food_element::Get_foodAmount_withOneStamina_base() const {
  const int price = Get_sellPrice_base();
  // With stamina at 200 gold, a dish of 80 gives 2.5.
  return price > 0 ? static_cast<float>(data::global().stamina_goldPrice) / static_cast<float>(price) : 0;
}

float data_food_element::Get_sellPerSecound_base() const {
  const double dishes = Get_foodAmount_withOneStamina_base();
  if (dishes <= 0) return 0;
  const data_global& global = data::global();
  // A base time of 60, a speed of 2 and 2.5 dishes make 60 / 2 * 3 / 2.5 = 36 seconds.
  return static_cast<float>(global.stamina_needTime_base / global.stamina_package_speed_mult * 3 / dishes);
}
