/*
 * Collects what goes wrong while JSON is parsed and read, placing each problem by the steps open
 * at that moment, and resolves paths against the file that names them.
 */
#include "Engine/Describe/JsonReader.h"

#include <filesystem>

#include "Engine/Core/Log.h"

namespace engine {

std::string PathFrom(std::string_view filePath, std::string_view path) {
  if (!path.starts_with("./") && !path.starts_with("../")) return std::string(path);
  // From "a/b/c.json", "../d.png" joins to "a/b/../d.png" and comes out as "a/d.png".
  return (std::filesystem::path(filePath).parent_path() / path).lexically_normal();
}

std::optional<Json> JsonReader::Parse(std::string_view text) {
  std::string error;
  auto json = Json::Parse(text, &error);
  if (!json) problems.push_back(Concat(source, ":", error));
  return json;
}

void JsonReader::Problem(const Json& at, std::string_view message) {
  constexpr size_t kEnoughToRead = 100;
  if (problems.size() == kEnoughToRead) return;
  std::string where;
  // Index steps carry a null data pointer; testing the length would mistake an empty member name
  // for one.
  for (const auto& [member, index] : path) {
    where += member.data() ? Concat(where.empty() ? "" : ".", member) : Concat("[", index, "]");
  }
  problems.push_back(Concat(source, ":", at.Line(), ": ", where, where.empty() ? "" : ": ", message));
}

void JsonReader::LogProblems() const {
  for (const std::string& problem : problems) LogError(problem);
}

}  // namespace engine
