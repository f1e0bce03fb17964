#pragma once

#include <algorithm>
#include <deque>
#include <exception>
#include <span>
#include <stdexcept>
#include <unordered_map>
#include <utility>
#include <vector>

// A dictionary of limited size. When it is full, Add drops the key that was added first (reading refreshes nothing),
// or refuses.
template <class TKey, class TValue>
class LRUDictionary {
 public:
  using Pair = std::pair<TKey, TValue>;
  struct CapacityOverflowException : std::exception {};

  LRUDictionary(int capacity, bool autoRemove) : limit(capacity), autoRemove(autoRemove) {
    if (capacity < 0) throw std::out_of_range("capacity");
    dict.reserve(capacity);
  }

  int capacity() const { return limit; }
  bool isAutoRemove() const { return autoRemove; }
  int Count() const { return static_cast<int>(dict.size()); }

  void Add(const Pair& pair) { Add(pair.first, pair.second); }
  void Add(const TKey& key, TValue value) {
    if (Count() >= limit) {
      if (!autoRemove) throw CapacityOverflowException();
      Remove(TKey(keysQueue.at(0)));
    }
    if (!dict.emplace(key, std::move(value)).second) throw std::invalid_argument("the key is already present");
    keysQueue.push_back(key);
  }

  // Writes past the limit; a key that only came in this way is never dropped.
  void Set(const TKey& key, TValue value) { dict.insert_or_assign(key, std::move(value)); }

  const TValue& operator[](const TKey& key) const { return dict.at(key); }
  bool ContainsKey(const TKey& key) const { return dict.contains(key); }
  bool Contains(const Pair& pair) const { return ContainsKey(pair.first) && dict.at(pair.first) == pair.second; }
  const TValue* TryGetValue(const TKey& key) const { return ContainsKey(key) ? &dict.at(key) : nullptr; }

  bool Remove(const Pair& pair) { return Contains(pair) && Remove(pair.first); }
  bool Remove(const TKey& key) {
    std::erase(keysQueue, key);
    return dict.erase(key) > 0;
  }

  void Clear() {
    dict.clear();
    keysQueue.clear();
  }

  std::vector<TKey> Keys() const {
    std::vector<TKey> keys;
    for (const auto& entry : dict) keys.push_back(entry.first);
    return keys;
  }

  std::vector<TValue> Values() const {
    std::vector<TValue> values;
    for (const auto& entry : dict) values.push_back(entry.second);
    return values;
  }

  void CopyTo(std::span<Pair> array, int arrayIndex) const {
    if (arrayIndex < 0 || arrayIndex > std::ssize(array)) throw std::out_of_range("arrayIndex");
    if (std::ssize(array) - arrayIndex < Count()) throw std::invalid_argument("array too small");
    std::copy(begin(), end(), array.begin() + arrayIndex);
  }

  auto begin() const { return dict.begin(); }
  auto end() const { return dict.end(); }

 private:
  std::unordered_map<TKey, TValue> dict;
  std::deque<TKey> keysQueue;
  int limit;
  bool autoRemove;
};
