#pragma once

#include <algorithm>
#include <map>
#include <string>
#include <vector>

#include "Data/Economy/Alchemy.h"
#include "Data/Economy/Global.h"
#include "Data/data.h"
#include "User/AllParts.h"

// Everything that can be handed over a counter, by name.
using Purse = std::map<std::string, int64_t>;

inline Purse PurseOf(UserData& user) {
  Purse purse{{"stamina", user.stamina->number}, {"spare", user.stamina->number_additional}};
  for (const auto* held : user.currency->All()) purse[held->myData->name] = held->number;
  purse["normal_alchemy"] += user.alchemy->potAmount;
  for (int kind = 0; kind < 3; ++kind) purse[Concat("advert", kind)] = user.ads->Get_ads_count_remains(kind);
  purse["present"] = -user.ads->rewarded_level;
  return purse;
}

// What one unit of each offer does to the purse.
inline std::vector<Purse> Offers() {
  const data_global& prices = data::global();
  std::vector<Purse> offers{
      {{"normal_gem", -prices.stamina_buy_price}, {"spare", 1}},
      {{"normal_gem", -prices.dailyPurchase_staminaAdd_needGem}, {"spare", 1}},
      {{"normal_gem", -prices.dailyPurchase_timeSkip_needGem}, {"normal_timeSkip", 1}},
      {{"normal_gem", -prices.food_timeSkipPrice_gem}, {"normal_timeSkip", 1}},
      {{"stamina", -prices.food_timeSkipPrice_stamina}, {"normal_timeSkip", 1}},
      {{"spare", -prices.food_timeSkipPrice_stamina}, {"normal_timeSkip", 1}},
      {{"advert0", -1}, {"normal_gem", 40}},
      {{"advert1", -1}, {"spare", 10}},
      {{"advert2", -1}, {"normal_timeSkip", 3}},
      {{"present", -1}, {"normal_gem", 400}},
      {{"present", -1}},
  };
  for (const auto* row : data::alchemy().Get_MeltList())
    offers.push_back({{row->name, -1}, {"normal_alchemy", row->number}});
  for (const auto* row : data::alchemy().Get_MakingList())
    offers.push_back({{row->name, 1}, {"normal_alchemy", -row->number}});
  return offers;
}

inline bool IsSomeUnitsOf(const Purse& change, Purse offer) {
  const auto first = change.find(offer.begin()->first);
  const int64_t units = first == change.end() ? 0 : first->second / offer.begin()->second;
  for (auto& [name, amount] : offer) amount *= units;
  return units > 0 && offer == change;
}

// Without the point of stamina that comes by itself.
inline Purse ChangeSince(const Purse& before, UserData& user) {
  Purse change = PurseOf(user);
  for (auto& [name, amount] : change) amount -= before.at(name);
  std::erase_if(change,
                [](const auto& line) { return line.second == 0 || (line.first == "stamina" && line.second == 1); });
  return change;
}

// One offer of the shops or the pot, at exactly its price.
inline bool IsAFairTrade(const Purse& change) {
  return std::ranges::any_of(Offers(), [&](const Purse& offer) { return IsSomeUnitsOf(change, offer); });
}
