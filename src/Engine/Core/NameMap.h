#pragma once

#include <string>
#include <string_view>
#include <unordered_map>

namespace engine {

struct NameHash {
  using is_transparent = void;
  size_t operator()(std::string_view name) const { return std::hash<std::string_view>{}(name); }
};

// A hash map by text in which `find` takes a string_view, so that a look-up allocates nothing.
template <class T>
using NameMap = std::unordered_map<std::string, T, NameHash, std::equal_to<>>;

}  // namespace engine
