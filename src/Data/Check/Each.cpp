/*
 * Finds the line of a table file where a row says a certain text, by reading the file again and
 * searching its JSON.
 */
#include "Data/Check/Each.h"

#include <filesystem>

#include "Engine/Assets/Resources.h"
#include "Engine/Platform/Files.h"

namespace {

using engine::Json;

// Tests a value before what lies inside it, so of several matches the outermost and first one
// wins.
const Json* FindIn(const Json& json, const auto& test) {
  if (test(json)) return &json;
  for (const Json& item : json.Items()) {
    if (const Json* found = FindIn(item, test)) return found;
  }
  for (const auto& [name, value] : json.Members()) {
    if (const Json* found = FindIn(value, test)) return found;
  }
  return nullptr;
}

}  // namespace

std::string data::check::PlaceOf(const WrittenAt& row, std::string_view text) {
  if (!row.file) return {};
  const auto file = engine::files::Read(std::filesystem::path(engine::Resources::ProjectFolder()) / *row.file);
  // A file that cannot be read is parsed as empty text. Without a table, row or text to find, the
  // answer falls back to the row's own line.
  const auto table = Json::Parse(file.value_or(""));
  const auto isRow = [&](const Json& json) { return json.IsObject() && json.Line() == row.line; };
  const Json* whole = table ? FindIn(*table, isRow) : nullptr;
  const Json* own = whole ? FindIn(*whole, [text](const Json& json) { return json.Text() == text; }) : nullptr;
  return engine::Concat(*row.file, ":", own ? own->Line() : row.line);
}
