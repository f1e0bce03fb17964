/*
 * Looks up the price, ether, stat and icon of one level of a mining row, and groups the
 * container's rows by tier. The getters that take a level go through Get_LvInfo, which uses it as
 * an index into lvInfo. The tier grouping is built from the loaded rows on demand and then kept.
 */
#include "Data/Economy/MiningLv.h"

#include <algorithm>

#include "Data/Loading/Keys.h"
#include "Data/Lookups.h"
#include "Data/data.h"
#include "Utilities/Text/Format.h"

using namespace data::lookups;

RECORD_KEYS(data_miningLv_element::LvInfo, price, ether, stat, sourceIndex)
ROW_KEYS(data_miningLv_element, statCode, tier, needTask, needProgress, lvInfo)

const data_miningLv_element::LvInfo* data_miningLv_element::Get_LvInfo(int lv) const { return ItemAt(lvInfo, lv); }

std::optional<BigCurrencyAmount> data_miningLv_element::Get_UpgradePrice(int lv) const {
  const LvInfo* level = Get_LvInfo(lv);
  // An empty result means either that the level is not in the table or that it has no price, as
  // the last level does. The optional is tested for presence, so a stored price of 0 still gives
  // an amount.
  if (!level || !level->price) return {};
  return BigCurrencyAmount{BigCurrency("normal_mining"), *level->price};
}

std::optional<BigCurrencyAmount> data_miningLv_element::Get_UpgradeEther(int lv) const {
  const LvInfo* level = Get_LvInfo(lv);
  if (!level || !level->ether) return {};
  return BigCurrencyAmount{BigCurrency("normal_ether"), *level->ether};
}

std::optional<float> data_miningLv_element::Get_Stat(int lv) const {
  const LvInfo* level = Get_LvInfo(lv);
  return level ? std::optional(level->stat) : std::nullopt;
}

const engine::Sprite* data_miningLv_element::GetIcon(int lv) const {
  const LvInfo* level = Get_LvInfo(lv);
  // The icon follows sourceIndex and not lv, so several levels can share one picture.
  return level ? Icon("miningLvIcon.", name, ".", level->sourceIndex) : nullptr;
}

std::string data_miningLv_element::ToString_Title() const { return Text("miningLv", name); }

std::string data_miningLv_element::ToString_StatInfo(int lv) const {
  // A level that does not exist is shown with a stat of 0.
  return Format(Text("globalStat", statCode), Get_Stat(lv).value_or(0));
}

int data_miningLv_element::Debug_GetMiningLvMax(std::string_view mininglv_id) {
  // At least 1, even for an unknown id, for which Get_MaxLv gives 0.
  return std::max(1, data::miningLv().Get_MaxLv(mininglv_id));
}

int data_miningLv_container::Get_MaxLv(std::string_view minigLv_id) const {
  const data_miningLv_element* row = Get_element(minigLv_id);
  return row ? row->Get_MaxLv() : 0;
}

const engine::Sprite* data_miningLv_container::Get_UnifiedIcon(int tier) {
  return Icon("miningLvIcon.miningLv.unified.", tier);
}

const engine::OrderedMap<int, data_miningLv_container::List>& data_miningLv_container::tierDic() const {
  // Filled on the first call and kept, so rows that join the table afterwards would not show up.
  if (byTier.empty()) {
    for (const auto* row : list()) byTier[row->tier].push_back(row);
  }
  return byTier;
}

std::vector<int> data_miningLv_container::tierList() const {
  std::vector<int> tiers;
  for (const auto& [tier, rows] : tierDic()) tiers.push_back(tier);
  // The sort keeps the ascending order promised to callers, whatever order tierDic yields.
  std::sort(tiers.begin(), tiers.end());
  return tiers;
}
