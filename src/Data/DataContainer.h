#pragma once

#include <memory>
#include <string_view>
#include <typeindex>
#include <unordered_map>
#include <vector>

#include "Data/DataElement.h"

namespace data::detail {
void LogMissingElement(std::string_view name);
}

// Owns the rows of one table, and gives them in file order, by name and by class.
template <class T>
class DataContainer {
 public:
  using Row = T;
  using List = std::vector<const T*>;

  const List& list() const { return rows; }

  // For questions to which "no" is a good answer: says nothing about a missing row.
  const T* Find(std::string_view name) const {
    const auto found = byName.find(name);
    return found == byName.end() ? nullptr : found->second;
  }

  // Rows of exactly that class, not of classes derived from it.
  const std::unordered_map<std::type_index, List>& dict_of_type() const { return byClass; }
  template <class Kind>
  std::vector<const Kind*> Get_listOfType() const {
    std::vector<const Kind*> ofKind;
    if (const auto found = byClass.find(typeid(Kind)); found != byClass.end()) {
      for (const T* row : found->second) ofKind.push_back(static_cast<const Kind*>(row));
    }
    return ofKind;
  }

  // False, and nothing is added, when the row has no name or one that is taken.
  bool Add(std::unique_ptr<T> row) {
    const T& added = *row;
    if (added.name.empty() || !byName.emplace(added.name, &added).second) return false;
    rows.push_back(&added);
    byClass[typeid(added)].push_back(&added);
    owned.push_back(std::move(row));
    return true;
  }

 private:
  std::vector<std::unique_ptr<T>> owned;
  List rows;
  std::unordered_map<std::string_view, const T*> byName;
  std::unordered_map<std::type_index, List> byClass;
};

// A table whose rows stand in the member "list" of its file.
template <class T>
class DataContainer_Json : public DataContainer<T> {
 public:
  // Logs a name that the table lacks.
  const T* Get_element(std::string_view name) const {
    const T* row = this->Find(name);
    if (!row) data::detail::LogMissingElement(name);
    return row;
  }

  // None, too, for a row of another kind.
  template <class Kind>
  const Kind* Get_element(std::string_view name) const {
    return dynamic_cast<const Kind*>(Get_element(name));
  }
};

// A table whose rows are the files of the folder T::kFolder.
template <class T>
class DataContainer_SO : public DataContainer<T> {
 public:
  static constexpr std::string_view path() { return T::kFolder; }
  const T* Get_element(std::string_view name) const { return this->Find(name); }
};
