/*
 * Gives each fish what its rank defines, and splits the rank's catch chance evenly among the fish
 * of that rank.
 */
#include "Data/Economy/Fish.h"

#include "Data/Loading/Keys.h"
#include "Data/Lookups.h"
#include "Data/data.h"

using namespace data::lookups;

RECORD_KEYS(FishRankInfo, rank, rewardValue, rate, isRepeatable, needProgress, rewardCurrency, rewardCurrencyNum)
ROW_KEYS(data_fish_element, rank)
RECORD_KEYS(data_fish_container, rankInfos)

const FishRankInfo& data_fish_element::rankInfo() const {
  // Static, so that the returned reference outlives the call. A rank without an entry reads as a
  // chance of 0 and no stamina.
  static const FishRankInfo kNeverCaught;
  const FishRankInfo* info = data::fish().rankInfos.Find(rank);
  return info ? *info : kNeverCaught;
}

double data_fish_element::rate() const {
  // The first answer is kept, so the fish and their ranks must be loaded before anyone asks.
  if (cacheRate) return *cacheRate;
  const size_t ofRank = Where(data::fish().list(), [&](const auto* fish) { return fish->rank == rank; }).size();
  // A rank with a rate of 0.3 and three fish gives each 0.1.
  return cacheRate.emplace(ofRank == 0 ? 0 : rankInfo().rate / static_cast<float>(ofRank));
}

const engine::Sprite* data_fish_element::icon() const { return Icon("icon/fish/", name); }
const engine::Sprite* data_fish_element::rankIcon() const { return Icon("skinRank.", rank); }
const engine::Template* data_fish_element::prefab() const { return Prefab("prefabs/scenes/fishing/fish/", name); }
std::string data_fish_element::ToString_Name() const { return Text("fish", name); }
