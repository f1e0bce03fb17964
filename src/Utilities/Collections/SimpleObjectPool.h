#pragma once

#include <deque>
#include <memory>
#include <utility>

// Keeps plain objects for reuse, the longest idle one first.
template <class T>
class SimpleObjectPool {
 public:
  static constexpr size_t kMaxObjects = 2048;

  // The parameters serve only when a new object has to be made.
  template <class... Parameters>
  std::unique_ptr<T> Get(Parameters&&... parameters) {
    if (idle.empty()) return std::make_unique<T>(std::forward<Parameters>(parameters)...);
    std::unique_ptr<T> object = std::move(idle.front());
    idle.pop_front();
    return object;
  }

  void Put(std::unique_ptr<T> obj) {
    if (idle.size() < kMaxObjects) idle.push_back(std::move(obj));
  }

 private:
  std::deque<std::unique_ptr<T>> idle;
};
