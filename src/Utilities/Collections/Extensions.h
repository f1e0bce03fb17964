#pragma once

#include <algorithm>
#include <cstdint>
#include <iterator>
#include <stdexcept>
#include <tuple>
#include <utility>
#include <vector>

#include "Engine/Core/Enum.h"
#include "Engine/Core/Random.h"
#include "Utilities/Math/DRandom.h"

// A draw comes from the general source, or from the DRandom that is passed in when it must repeat from a seed. An
// empty list draws nothing and yields the element type's default.
namespace Extensions_IEnumerable {

template <class Sequence, class Draw>
auto SelectBy(const Sequence& sequence, Draw drawBelow) -> std::iter_value_t<decltype(std::begin(sequence))> {
  const int count = static_cast<int>(std::distance(std::begin(sequence), std::end(sequence)));
  if (count == 0) return {};
  return *std::next(std::begin(sequence), drawBelow(count));
}

template <class Sequence>
auto SelectRandom(const Sequence& enumerable) {
  return SelectBy(enumerable, [](int count) { return engine::Random::Range(0, count); });
}

template <class Sequence>
auto SelectRandom(const Sequence& enumerable, DRandom& seed) {
  return SelectBy(enumerable, [&seed](int count) { return seed.Next(0, count); });
}

}  // namespace Extensions_IEnumerable

namespace Extensions_IList {

using Extensions_IEnumerable::SelectRandom;

template <class List>
List& Swap(List& list, int indexA, int indexB) {
  std::iter_swap(std::begin(list) + indexA, std::begin(list) + indexB);
  return list;
}

template <class List>
void Shuffle(List& list) {
  for (int m = static_cast<int>(std::size(list)); m > 1; --m) Swap(list, engine::Random::Range(0, m), m - 1);
}

template <class List>
void Shuffle(List& list, DRandom& dRand) {
  for (int m = static_cast<int>(std::size(list)); m > 1; --m) Swap(list, dRand.Next(0, m), m - 1);
}

}  // namespace Extensions_IList

namespace Extensions_Dictionary {

template <class Dictionary, class Key, class Value>
void AddOrSet(Dictionary& dict, const Key& key, Value&& val) {
  dict[key] = std::forward<Value>(val);
}

}  // namespace Extensions_Dictionary

namespace Extensions_Array {

// An index past the end takes the last element.
template <class T>
std::vector<T> RemoveAt(std::vector<T> arr, int index) {
  if (arr.empty() || index < 0) throw std::out_of_range("index");
  arr.erase(arr.begin() + std::min<size_t>(index, arr.size() - 1));
  return arr;
}

}  // namespace Extensions_Array

namespace Extensions_Enum {

// Whether every bit of `flag` is set; a flag of 0 is in every value.
template <class E>
constexpr bool Kervo_HasFlag(E value, E flag) {
  return (static_cast<uint32_t>(flag) & ~static_cast<uint32_t>(value)) == 0;
}

// The named values that `input` contains, smallest first.
template <class E>
std::vector<E> GetFlags(E input) {
  std::vector<E> flags;
  for (const E flag : engine::EnumValues<E>()) {
    if (Kervo_HasFlag(input, flag)) flags.push_back(flag);
  }
  return flags;
}

}  // namespace Extensions_Enum

namespace Extensions_Reflection {

// The constants of exactly type T among those that `Owner` lists in a tuple, in their order:
//   static constexpr std::tuple kPublicConstants{kIdle, kWalk, kMaxCount};
template <class T, class Owner>
std::vector<T> GetAllPublicConstantValues() {
  std::vector<T> values;
  const auto keep = [&values]<class Constant>(const Constant& constant) {
    if constexpr (std::is_same_v<Constant, T>) values.push_back(constant);
  };
  std::apply([&keep](const auto&... constants) { (keep(constants), ...); }, Owner::kPublicConstants);
  return values;
}

}  // namespace Extensions_Reflection
