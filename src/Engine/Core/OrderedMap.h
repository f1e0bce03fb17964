#pragma once

#include <initializer_list>
#include <list>
#include <string>
#include <string_view>
#include <type_traits>
#include <unordered_map>
#include <utility>

namespace engine {

// A map that is walked in the order its keys came, as they stand in a file. Values never move, and adding during a
// walk is safe: the walk meets the new entry at its end.
template <class Key, class Mapped>
class OrderedMap {
 public:
  using key_type = Key;
  using mapped_type = Mapped;
  using value_type = std::pair<const Key, Mapped>;
  using iterator = typename std::list<value_type>::iterator;
  using const_iterator = typename std::list<value_type>::const_iterator;
  using KeyView = std::conditional_t<std::is_same_v<Key, std::string>, std::string_view, Key>;

  OrderedMap() = default;
  OrderedMap(std::initializer_list<value_type> values) { AddAll(values); }
  OrderedMap(const OrderedMap& other) { AddAll(other); }
  OrderedMap(OrderedMap&&) noexcept = default;
  OrderedMap& operator=(OrderedMap other) noexcept {
    entries.swap(other.entries);
    index.swap(other.index);
    return *this;
  }

  Mapped* Find(KeyView key) {
    const auto entry = Locate(key);
    return entry == entries.end() ? nullptr : &entry->second;
  }
  const Mapped* Find(KeyView key) const { return const_cast<OrderedMap*>(this)->Find(key); }
  bool Contains(KeyView key) const { return Find(key) != nullptr; }

  // Adds a default value at the end when the key is new.
  Mapped& operator[](KeyView key) {
    if (Mapped* found = Find(key)) return *found;
    entries.emplace_back(std::piecewise_construct, std::forward_as_tuple(key), std::tuple<>());
    if (!index.empty()) {
      index.emplace(entries.back().first, std::prev(entries.end()));
    } else if (entries.size() > kSearchedDirectly) {
      for (auto entry = entries.begin(); entry != entries.end(); ++entry) index.emplace(entry->first, entry);
    }
    return entries.back().second;
  }

  bool Remove(KeyView key) {
    const auto entry = Locate(key);
    if (entry == entries.end()) return false;
    index.erase(entry->first);
    entries.erase(entry);
    return true;
  }

  void clear() {
    index.clear();
    entries.clear();
  }
  size_t size() const { return entries.size(); }
  bool empty() const { return entries.empty(); }
  iterator begin() { return entries.begin(); }
  iterator end() { return entries.end(); }
  const_iterator begin() const { return entries.begin(); }
  const_iterator end() const { return entries.end(); }

 private:
  static constexpr size_t kSearchedDirectly = 6;  // most maps are prices of two or three currencies

  iterator Locate(KeyView key) {
    if (!index.empty()) {
      const auto found = index.find(key);
      return found == index.end() ? entries.end() : found->second;
    }
    auto entry = entries.begin();
    while (entry != entries.end() && !(entry->first == key)) ++entry;
    return entry;
  }

  template <class Values>
  void AddAll(const Values& values) {
    for (const auto& [key, value] : values) (*this)[key] = value;
  }

  std::list<value_type> entries;
  std::unordered_map<KeyView, iterator> index;
};

}  // namespace engine
