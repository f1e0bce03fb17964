/*
 * Draws numbers by multiplying, adding and taking the remainder, with each result stored as the
 * next state. The other draws are built on that single step, so the order and number of calls
 * decide what follows.
 */
#include "Utilities/Math/DRandom.h"

#include <cmath>
#include <map>

#include "Engine/Describe/Describe.h"
#include "Utilities/Text/Format.h"
#include "Utilities/Time/DateTime.h"

DRandom::DRandom() : last(SanitizeLast(DateTime::Now().Ticks)) {}

// Sanitized first, so that no saved value, however large, overflows.
int64_t DRandom::Next() { return last = (SanitizeLast(last) * a + c) % m; }

int64_t DRandom::Next(int64_t maxValue) {
  // Stepped before the test, so an empty range leaves the stream where any other would.
  const int64_t value = Next();
  return maxValue == 0 ? 0 : value % maxValue;
}

int DRandom::Next(int start, int count) { return static_cast<int>(start + Next(int64_t{count})); }

double DRandom::NextDouble() { return static_cast<double>(Next()) / m; }

std::string DRandom::TestCSV() {
  constexpr int kDraws = 1'000'000;
  constexpr double kBuckets = 10'000;
  std::map<double, int> counts;
  // Keyed by the bucket's lower edge: 0.12345 counts under 0.1234. Empty buckets get no line, and
  // the draws move `last` on.
  for (int i = 0; i < kDraws; ++i) ++counts[std::floor(NextDouble() * kBuckets) / kBuckets];
  std::string lines;
  for (const auto& [value, count] : counts) lines += Format("{0},{1}\n", value, count);
  return lines;
}

void DRandom::Describe(engine::Class<DRandom>& description) { description.Field("last", &DRandom::last); }
