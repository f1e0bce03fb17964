#pragma once

#include <functional>

#include "Engine/Describe/Describe.h"

// The two forms of a table's file, each by its resource path without the ending. Whatever problem the reader is told
// of comes out as one LoadError.
namespace data {

using FileVisitor = std::function<void(const engine::Json& content, engine::JsonReader& reader)>;

// PATH.json, as a person wrote it: a member that no class has is a slip of the pen, and refused.
void ReadPlainFile(std::string_view path, const FileVisitor& visit);
// PATH.bytes, as the build packed and scrambled it.
void ReadPackedFile(std::string_view path, const FileVisitor& visit);
// The plain one where it is there, as in a checkout.
void ReadEitherFile(std::string_view path, const FileVisitor& visit);

template <class Table>
Table ReadScrambledTable(std::string_view path) {
  Table table;
  ReadEitherFile(path,
                 [&](const engine::Json& json, engine::JsonReader& reader) { engine::ReadJson(table, json, reader); });
  return table;
}

}  // namespace data
