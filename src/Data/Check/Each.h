#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "Data/DataElement.h"
#include "Engine/Assets/AssetCheck.h"
#include "Engine/Core/Log.h"

namespace data::check {

// Where that row says the text. If it has it from elsewhere: the row itself. None for a packed one.
std::string PlaceOf(const WrittenAt& row, std::string_view text);

// The rows of a table, one after the other. Whatever is found about the row at hand is said with its file and line:
//   for (const auto* dish : Each(food().list())) …
template <class Row>
class Each {
 public:
  explicit Each(const std::vector<const Row*>& rows) : rows(rows) {}

  struct Iterator {
    const Row* operator*() const {
      const auto& written = (*at)->written;
      place = written.file ? engine::Concat(*written.file, ":", written.line) : "";
      return *at;
    }
    Iterator& operator++() {
      ++at;
      return *this;
    }
    bool operator!=(const Iterator& other) const { return at != other.at; }

    typename std::vector<const Row*>::const_iterator at;
    std::string& place;
  };
  Iterator begin() { return {rows.begin(), here.place}; }
  Iterator end() { return {rows.end(), here.place}; }

 private:
  const std::vector<const Row*>& rows;
  engine::AssetCheck::At here;
};

}  // namespace data::check
