#pragma once

#include <string_view>
#include <vector>

// The static table in which rows of a class stand.
template <class Row>
struct RowTable {
  // None for an unknown name, and for a row of another class.
  static const Row* Find(std::string_view name);
  static std::vector<const Row*> All();
};
