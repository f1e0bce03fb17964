#pragma once

#include <algorithm>
#include <cstdint>
#include <limits>
#include <optional>
#include <string>
#include <type_traits>

#include "Engine/Core/Log.h"
#include "Engine/Core/OrderedMap.h"

// Whole amounts are worked out in 64 bits and then cut to what an int holds, so that no price wraps around.
constexpr int ClampedAmount(int64_t amount) {
  return static_cast<int>(
      std::clamp<int64_t>(amount, std::numeric_limits<int>::min(), std::numeric_limits<int>::max()));
}

// Costs, rewards and stocks: an amount for each key, in the order the keys came. Comparisons look at the keys of the
// right side only, so `stock >= cost` asks whether the cost can be paid.
template <class Key, class Amount>
class AmountDictionary : public engine::OrderedMap<Key, Amount> {
  using Map = engine::OrderedMap<Key, Amount>;
  using Wide = std::conditional_t<std::is_integral_v<Amount>, int64_t, double>;

 public:
  using Map::Map;
  using typename Map::KeyView;

  void Add(KeyView key, Amount amount) { AddWide(key, amount); }
  void Add(const std::pair<Key, Amount>& pair) { AddWide(pair.first, pair.second); }

  friend AmountDictionary operator+(AmountDictionary a, const AmountDictionary& b) {
    for (const auto& [key, amount] : b) a.AddWide(key, amount);
    return a;
  }
  friend AmountDictionary operator-(AmountDictionary a, const AmountDictionary& b) {
    for (const auto& [key, amount] : b) a.AddWide(key, -Wide{amount});
    return a;
  }
  friend AmountDictionary operator*(AmountDictionary a, Amount factor) {
    for (auto& [key, amount] : a) amount = Narrowed(Wide{amount} * factor);
    return a;
  }

  bool operator>(const AmountDictionary& b) const {
    return ForAllOf(b, [](const Amount* own, Amount other) { return own && *own > other; });
  }
  bool operator>=(const AmountDictionary& b) const {
    return ForAllOf(b, [](const Amount* own, Amount other) { return own && *own >= other; });
  }
  bool operator<(const AmountDictionary& b) const {
    return ForAllOf(b, [](const Amount* own, Amount other) { return !own || *own < other; });
  }
  bool operator<=(const AmountDictionary& b) const {
    return ForAllOf(b, [](const Amount* own, Amount other) { return !own || *own <= other; });
  }

  using Map::Contains;
  bool Contains(const AmountDictionary& target) const { return *this >= target; }

  // As much of the target as is held.
  AmountDictionary Crop(const AmountDictionary& target) const {
    AmountDictionary cropped;
    for (const auto& [key, amount] : target) {
      if (const Amount* own = this->Find(key)) cropped[key] = std::min(*own, amount);
    }
    return cropped;
  }

  // How many times the cost can be paid; 0 for a cost without keys.
  Amount Quotient(const AmountDictionary& dividor) const {
    std::optional<Amount> times;
    for (const auto& [key, cost] : dividor) {
      const Amount* own = this->Find(key);
      if (!own || *own <= 0) return 0;
      if (std::is_integral_v<Amount> && cost == 0) return 0;
      times = std::min(times.value_or(*own / cost), *own / cost);
      if (*times <= 0) return 0;
    }
    return times.value_or(0);
  }

  // What is missing to pay the need.
  AmountDictionary Lack(const AmountDictionary& need) const {
    AmountDictionary lack;
    for (const auto& [key, amount] : *this - need) {
      if (amount < 0) lack[key] = Narrowed(-Wide{amount});
    }
    return lack;
  }

  std::string ToString_Debug() const {
    std::string text;
    for (const auto& [key, amount] : *this) text += engine::Concat(key->name, " : ", amount, "\n");
    return text;
  }
  std::string ToString_Debug(std::string_view title) const {
    return engine::Concat("[", title, "]\n", ToString_Debug());
  }

 private:
  static Amount Narrowed(Wide amount) {
    if constexpr (std::is_integral_v<Amount>) return ClampedAmount(amount);
    return static_cast<Amount>(amount);
  }

  void AddWide(KeyView key, Wide amount) {
    Amount& own = (*this)[key];
    own = Narrowed(own + amount);
  }

  template <class Test>
  bool ForAllOf(const AmountDictionary& other, Test test) const {
    return std::all_of(other.begin(), other.end(),
                       [&](const auto& pair) { return test(this->Find(pair.first), pair.second); });
  }
};

// Rows are keys by identity, texts by value.
template <class T>
using AmountKey = std::conditional_t<std::is_same_v<T, std::string>, std::string, const T*>;

template <class T>
using DataNumPairDic = AmountDictionary<AmountKey<T>, int>;
template <class T>
using DataBigNumPairDic = AmountDictionary<AmountKey<T>, double>;
