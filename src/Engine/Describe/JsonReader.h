#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "Engine/Describe/Json.h"

namespace engine {

class Node;

// The resource that a file names: a path that begins with "./" or "../" counts from the file's own folder.
std::string PathFrom(std::string_view filePath, std::string_view path);

// What a reading of JSON into objects carries along: where it is, and what was wrong so far. Reading goes on after a
// problem, so that one run shows them all; whoever must not half-load reads aside and looks at Ok().
class JsonReader {
 public:
  // Saves and answers may hold members that we don't know. In our own files they are slips of the pen.
  enum class Unknown { Ignore, Refuse };

  explicit JsonReader(std::string source = "JSON", Unknown unknown = Unknown::Ignore)
      : source(std::move(source)), unknown(unknown) {}

  // Parses, and notes a problem where the text is no JSON.
  std::optional<Json> Parse(std::string_view text);

  // Notes "source:line: path.to[2].member: message".
  void Problem(const Json& at, std::string_view message);
  bool Ok() const { return problems.empty(); }
  const std::vector<std::string>& Problems() const { return problems; }
  void LogProblems() const;

  // While it lives, problems name this member or item.
  class Step {
   public:
    Step(JsonReader& reader, std::string_view member) : reader(reader) { reader.path.push_back({member, 0}); }
    Step(JsonReader& reader, size_t index) : reader(reader) { reader.path.push_back({{}, index}); }
    ~Step() { reader.path.pop_back(); }

   private:
    JsonReader& reader;
  };

  std::string source;
  Unknown unknown;
  bool validates = true;          // whether the classes' Validate functions are asked
  std::string_view resourcePath;  // in a template: the file from which "./" counts
  Node* scope = nullptr;          // in a template: the node from which references are followed

 private:
  struct Place {
    std::string_view member;
    size_t index;
  };
  std::vector<Place> path;
  std::vector<std::string> problems;
};

}  // namespace engine
