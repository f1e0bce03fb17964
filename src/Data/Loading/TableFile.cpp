#include "Data/Loading/TableFile.h"

#include "Data/data.h"
#include "Engine/Assets/Resources.h"
#include "Utilities/Encoding/KervoFileEnigma.h"
#include "Utilities/Text/Strings.h"

namespace data {
namespace {

using engine::JsonReader;

std::string ContentOf(const std::string& file) {
  std::optional<std::string> content = engine::Resources::Read(file);
  if (!content) throw LoadError(file + ": there is no such file");
  return std::move(*content);
}

// Rows that stand under keys, such as bosses, floors and events, would silently replace one another.
void RefuseRepeatedKeys(const engine::Json& json, JsonReader& reader) {
  for (const engine::Json& item : json.Items()) RefuseRepeatedKeys(item, reader);
  for (const auto& [key, value] : json.Members()) {
    const JsonReader::Step step(reader, key);
    if (json.Find(key) != &value) reader.Problem(value, "is given twice");
    RefuseRepeatedKeys(value, reader);
  }
}

void Visit(const std::string& file, std::string_view text, JsonReader::Unknown unknown, const FileVisitor& visit) {
  JsonReader reader(engine::Resources::DisplayName(file), unknown);
  if (const auto json = reader.Parse(text)) {
    if (unknown == JsonReader::Unknown::Refuse) RefuseRepeatedKeys(*json, reader);
    if (reader.Ok()) visit(*json, reader);
  }
  if (!reader.Ok()) throw LoadError(Extensions_String::Join(reader.Problems(), "\n"));
}

}  // namespace

void ReadPlainFile(std::string_view path, const FileVisitor& visit) {
  const std::string file = engine::Concat(path, ".json");
  Visit(file, ContentOf(file), JsonReader::Unknown::Refuse, visit);
}

void ReadPackedFile(std::string_view path, const FileVisitor& visit) {
  const std::string file = engine::Concat(path, ".bytes");
  Visit(file, KervoFileEnigma::EncryptDecrypt(ContentOf(file)), JsonReader::Unknown::Ignore, visit);
}

void ReadEitherFile(std::string_view path, const FileVisitor& visit) {
  engine::Resources::Exists(engine::Concat(path, ".json")) ? ReadPlainFile(path, visit) : ReadPackedFile(path, visit);
}

}  // namespace data
