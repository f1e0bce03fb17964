/*
 * Lets tests put their own data in place of the game's and turn records from and to JSON. Edited
 * files have to stand before an EditedTables is made, because that reads the tables at once.
 */
#pragma once

#include <string>
#include <utility>
#include <vector>

#include "Data/Loading/TableLoader.h"
#include "Data/Tables.h"
#include "Engine/Assets/Resources.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Platform/Files.h"

// While it lives, these JSON files stand before the game's own.
class EditedFiles {
 public:
  struct File {
    std::string path, text;
  };

  // The root is added last, when its files are all written. The path "text/language/skill" becomes
  // "text/language/skill.json" in the folder.
  explicit EditedFiles(std::initializer_list<File> files) {
    for (const auto& [path, text] : files) engine::files::Replace(folder.Path() + "/" + path + ".json", text);
    engine::Resources::AddRoot(folder.Path());
  }
  ~EditedFiles() { engine::Resources::RemoveRoot(folder.Path()); }

 private:
  engine::files::TemporaryFolder folder;
};

// While it lives, the current tables are a copy of the game's that the test may change.
class EditedTables {
 public:
  // The address is taken before the move, which leaves `copy` empty; tests then change the
  // installed tables through it.
  EditedTables() {
    auto copy = data::ReadTables();
    tables = copy.get();
    data::Install(std::move(copy));
  }
  ~EditedTables() { data::Load(); }

  data::Tables* operator->() const { return tables; }

 private:
  data::Tables* tables;
};

template <class T>
T FromText(std::string_view json) {
  T value;
  engine::JsonReader reader("test", engine::JsonReader::Unknown::Refuse);
  // Bad text ends in an exception that carries the first problem found.
  if (!engine::ReadJsonText(value, json, reader)) throw std::runtime_error(reader.Problems().front());
  return value;
}

template <class T>
std::string AsText(const T& record) {
  return engine::WriteJson(record).ToString();
}

template <class Row>
std::string AsText(const std::vector<const Row*>& rows) {
  std::string text;
  for (const Row* row : rows) text += engine::detail::WriteWithType(*row, engine::ClassOf<Row>()).ToString();
  return text;
}

template <class Rows>
std::vector<std::string> Names(const Rows& rows) {
  std::vector<std::string> names;
  for (const auto* row : rows) names.push_back(row ? row->name : "none");
  return names;
}
