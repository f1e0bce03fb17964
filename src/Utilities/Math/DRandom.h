#pragma once

#include <cstdint>
#include <string>
#include <utility>
#include <vector>

namespace engine {
template <class T>
class Class;
}

// A repeatable random stream whose whole state is `last`. The player data saves it, so restarting the game cannot
// re-roll a reward, and a dungeon can be made again from its seed. Every draw is exactly one step.
class DRandom {
 public:
  static constexpr int64_t m = int64_t{1} << 32;
  static constexpr int64_t a = 1664525;
  static constexpr int64_t c = 1013904223;

  DRandom();  // Seeded by the clock.
  explicit DRandom(int64_t seed) : last(seed) {}

  static int64_t SanitizeLast(int64_t valueToSanitize) { return valueToSanitize % m; }

  int64_t Next();
  // An empty range still takes its step, and answers its start.
  int64_t Next(int64_t maxValue);
  int Next(int start, int count);
  double NextDouble();
  bool GetBoolean() { return NextDouble() > 0.5; }

  template <class T>
  std::vector<T> Shuffle(std::vector<T> list) {
    for (int n = static_cast<int>(list.size()); n > 1; --n) std::swap(list[Next(0, n)], list[n - 1]);
    return list;
  }

  // A histogram of a million draws, as "value,count" lines.
  std::string TestCSV();

  static void Describe(engine::Class<DRandom>& c);

  int64_t last;
};
