/*
 * Computes cumulative targets, remaining progress and rewards for a ladder of levels, with one
 * range check deciding first whether the level exists.
 */
#include "Data/Progress/RewardLadder.h"

#include <numeric>

bool RewardLadder::Get_isClearedOrOutOfIndex(int currentLv) const {
  return currentLv < 0 || (currentLv >= std::ssize(needProgress) && !isRepeatable);
}

// With steps 10, 20, 30 on a repeatable ladder, level 4 spans 5 levels: the 3 listed give 60, the
// other 2 add 30 each, so 120.
std::optional<int> RewardLadder::Get_totalNeedProgress(int currentLv) const {
  if (Get_isClearedOrOutOfIndex(currentLv) || needProgress.empty()) return {};
  const int64_t levels = int64_t{currentLv} + 1;
  const int64_t listed = std::min<int64_t>(levels, std::ssize(needProgress));
  const int64_t sum = std::accumulate(needProgress.begin(), needProgress.begin() + listed, int64_t{0});
  return ClampedAmount(sum + (levels - listed) * needProgress.back());
}

std::optional<int> RewardLadder::Get_remainingProgress(int currentLv, int totalTaskProgress) const {
  const auto target = Get_totalNeedProgress(currentLv);
  if (!target) return {};
  return totalTaskProgress < *target ? ClampedAmount(int64_t{*target} - totalTaskProgress) : 0;
}

std::optional<RewardItem_Dynamic> RewardLadder::Get_reward(int currentLv) const {
  if (Get_isClearedOrOutOfIndex(currentLv) || rewardCurrencyNum.empty()) return {};
  // Negative levels are already ruled out; as size_t they would turn huge and pick the last entry.
  const size_t entry = std::min<size_t>(currentLv, rewardCurrencyNum.size() - 1);
  return RewardItem_Dynamic().AddCurrency(rewardCurrency, rewardCurrencyNum[entry]);
}
