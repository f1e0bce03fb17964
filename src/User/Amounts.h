#pragma once

#include <algorithm>
#include <cstdint>

// A computed amount in whole units, cut toward zero and to what an int holds. Not-a-number gives 0.
inline int WholeAmount(double amount) {
  if (amount != amount) return 0;
  return static_cast<int>(std::clamp<double>(amount, INT32_MIN, INT32_MAX));
}
