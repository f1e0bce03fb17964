// What lies among the assets and is named by nobody: a slip in the one name that meant it, or a leftover.
#include "Engine/Assets/AssetCheck.h"
#include "Engine/Assets/Mentions.h"
#include "Engine/Assets/Resources.h"
#include "Engine/Core/Log.h"

namespace engine {
namespace {

constexpr std::string_view kRemedy = "name it where it belongs, or delete it";

// A folder whose path is written somewhere is loaded whole.
void CheckFiles(const Mentions& mentions, std::string_view folder, std::string_view ending) {
  for (const std::string& path : Resources::List(folder, ending)) {
    const std::string file = Resources::DisplayName(Concat(path, ending));
    const size_t slash = path.rfind('/');
    const std::string_view inFolder = std::string_view(path).substr(0, slash);
    if (!file.starts_with("assets/") || mentions.Name(std::string_view(path).substr(slash + 1)) ||
        mentions.Quote(inFolder) || mentions.Quote(Concat(inFolder, "/")))
      continue;
    LogError(file, ": nobody names this file: ", kRemedy);
  }
}

void CheckMembers(const Mentions& mentions, std::string_view folder, std::string_view list) {
  for (const std::string& path : Resources::List(folder, ".json")) {
    const std::string file = path + ".json";
    const Json json = Resources::ReadJson(file).value_or(Json());
    for (const auto& [name, value] : (list.empty() ? json : json[list]).Members()) {
      if (mentions.Name(name, 1)) continue;
      LogError(Resources::DisplayName(file), ":", value.Line(), ": nobody names ", name, ": ", kRemedy);
    }
  }
}

const AssetCheck unnamedCheck("unnamed", [] {
  const Mentions& mentions = Mentions::OfProject();
  CheckFiles(mentions, "prefabs", ".json");
  for (const char* ending : {".animator", ".clip", ".tree"}) CheckFiles(mentions, "", ending);
  CheckMembers(mentions, "effects", "effects");
  CheckMembers(mentions, "cast/figures", "");
});

}  // namespace
}  // namespace engine
