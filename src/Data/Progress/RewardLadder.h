#pragma once

#include <optional>

#include "Data/RewardItem.h"

// Levels 0, 1, 2 … that a growing counter passes one after another, each with a reward. A repeatable ladder goes on
// for ever with its last step. What is asked of a level that does not exist gives nothing.
struct RewardLadder {
  bool Get_isClearedOrOutOfIndex(int currentLv) const;
  std::optional<int> Get_totalNeedProgress(int currentLv) const;
  std::optional<int> Get_remainingProgress(int currentLv, int totalTaskProgress) const;
  std::optional<RewardItem_Dynamic> Get_reward(int currentLv) const;

  bool isRepeatable = false;
  std::vector<int> needProgress;  // what each level adds to the target
  std::string rewardCurrency;
  std::vector<int> rewardCurrencyNum;  // the last one serves all later levels
};
