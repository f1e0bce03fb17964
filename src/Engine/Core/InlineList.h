/*
 * Stores a short list in place and moves it to a vector when it outgrows that. Whether `spilled`
 * is empty decides where the items are: if it is, the first `count` slots of `room` hold them,
 * otherwise `spilled` holds them all and its size equals `count`. Each change to the list has to
 * keep this true, since data() and all access through it rely on it.
 */
#pragma once

#include <algorithm>
#include <cstddef>
#include <initializer_list>
#include <type_traits>
#include <vector>

namespace engine {

// A list of pointers or other plain values that lives where it is declared, and takes to the heap only beyond `kRoom`
// of them: for answers that are made and dropped many times a frame.
template <class T, size_t kRoom>
class InlineList {
  // Such types need no destructor call, so items in `room` can simply be forgotten.
  static_assert(std::is_trivially_copyable_v<T>);

 public:
  using value_type = T;
  using iterator = T*;
  using const_iterator = const T*;

  // Not defaulted, as `InlineList{}` would then zero `room` first.
  InlineList() {}
  InlineList(std::initializer_list<T> items) { append(items); }
  template <class Range>
    requires requires(const Range& items, T& item) { item = *items.begin(); }
  explicit InlineList(const Range& items) {
    append(items);
  }
  InlineList(const InlineList& other) { append(other); }
  InlineList& operator=(const InlineList& other) {
    // Without this, clear() would drop the items before they are copied.
    if (this == &other) return *this;
    clear();
    append(other);
    return *this;
  }

  T* data() { return spilled.empty() ? room : spilled.data(); }
  const T* data() const { return spilled.empty() ? room : spilled.data(); }
  T* begin() { return data(); }
  T* end() { return data() + count; }
  const T* begin() const { return data(); }
  const T* end() const { return data() + count; }
  size_t size() const { return count; }
  bool empty() const { return count == 0; }
  T& operator[](size_t index) { return data()[index]; }
  const T& operator[](size_t index) const { return data()[index]; }
  // front() and back() need a list that is not empty.
  const T& front() const { return data()[0]; }
  const T& back() const { return data()[count - 1]; }
  bool contains(const T& item) const { return std::find(begin(), end(), item) != end(); }

  // By value, so that an item of this very list survives the move to the heap.
  void push_back(T item) {
    if (spilled.empty() && count < kRoom) {
      room[count++] = item;
      return;
    }
    // With room for 4, the fifth item copies the four over first. Pointers and iterators from
    // before are then stale.
    if (spilled.empty()) spilled.assign(room, room + count);
    spilled.push_back(item);
    ++count;
  }
  template <class Range>
  void append(const Range& items) {
    for (const auto& item : items) push_back(item);
  }
  // Keeps the first `most`.
  void truncate(size_t most) {
    // A spilled list cut to a few items stays on the heap; only cutting it to 0 returns it to
    // `room`.
    count = std::min(count, most);
    if (!spilled.empty()) spilled.erase(spilled.begin() + count, spilled.end());
  }
  void clear() { truncate(0); }
  template <class Test>
  void erase_if(Test test) {
    truncate(std::remove_if(begin(), end(), test) - begin());
  }

 private:
  // The union leaves the array uninitialised, so only slots below `count` may be read.
  union {
    T room[kRoom];
  };
  size_t count = 0;
  std::vector<T> spilled;
};

}  // namespace engine
