/*
 * Finds, reads and lists files by resource path across an ordered list of root folders. Locate is
 * the gate for single files: it refuses paths that could leave the roots and takes the first root
 * that has the file; Read, ReadJson and DisplayName build on it. List instead merges what all
 * roots hold. The root list is shared state, set up at its first use and changed by AddRoot and
 * RemoveRoot.
 */
#include "Engine/Assets/Resources.h"

#include <algorithm>
#include <filesystem>
#include <fstream>

#include "Engine/Core/Log.h"

namespace engine::Resources {
namespace {

namespace fs = std::filesystem;

fs::path ProgramFolder() {
  std::error_code error;
  return fs::read_symlink("/proc/self/exe", error).parent_path();
}

// Installed, the program has all assets in one folder beside it. Otherwise it stands in build/<preset>.
bool IsInstalled() {
  std::error_code error;
  return fs::exists(ProgramFolder() / "assets/licences.txt", error);
}

std::vector<std::string>& Roots() {
  static std::vector<std::string> roots = [] {
    std::vector<std::string> found{ProjectFolder() + "/assets"};
    // For a program in build/<preset> this is build/assets. It goes in front, so a built file
    // hides a source with the same path.
    if (!IsInstalled()) found.insert(found.begin(), ProgramFolder().parent_path() / "assets");
    return found;
  }();
  return roots;
}

// The added slashes let one search find ".." at the start, in the middle and at the end: "a/.."
// becomes "/a/../". A name like "a..b" passes. The explicit length 2 makes the null character part
// of the refused set.
bool StaysInside(std::string_view path) {
  if (path.starts_with('/') || path.find_first_of(std::string_view("\\\0", 2)) != path.npos) return false;
  return Concat("/", path, "/").find("/../") == std::string::npos;
}

}  // namespace

const std::string& ProjectFolder() {
  static const std::string folder = IsInstalled() ? ProgramFolder() : ProgramFolder().parent_path().parent_path();
  return folder;
}

void AddRoot(std::string folder) {
  // A folder that is already listed moves to the front instead of standing there twice.
  RemoveRoot(folder);
  Roots().insert(Roots().begin(), std::move(folder));
}

void RemoveRoot(std::string_view folder) { std::erase(Roots(), folder); }

std::optional<std::string> Locate(std::string_view path) {
  if (!StaysInside(path)) return {};
  for (const std::string& root : Roots()) {
    std::string file = Concat(root, "/", path);
    if (std::error_code error; fs::is_regular_file(file, error)) return file;
  }
  return {};
}

std::optional<std::string> Read(std::string_view path) {
  const auto file = Locate(path);
  if (!file) return {};
  std::error_code error;
  const uintmax_t size = fs::file_size(*file, error);
  if (!error && size <= kMaxFileBytes) {
    // An empty file gives an empty string, not none, since reading zero bytes succeeds.
    std::string bytes(size, '\0');
    if (std::ifstream(*file, std::ios::binary).read(bytes.data(), static_cast<std::streamsize>(size))) return bytes;
  }
  LogError(DisplayName(path), ": cannot be read, or is too large");
  return {};
}

std::optional<Json> ReadJson(std::string_view path) {
  const auto text = Read(path);
  // The file is there but Read failed and has logged why, so a second message is spared.
  if (!text && Exists(path)) return {};
  std::string error = " there is no such file";
  auto json = text ? Json::Parse(*text, &error) : std::nullopt;
  if (!json) LogError(DisplayName(path), ":", error);
  return json;
}

std::vector<std::string> List(std::string_view folder, std::string_view ending) {
  std::vector<std::string> paths;
  if (!StaysInside(folder)) return paths;
  for (const std::string& root : Roots()) {
    std::error_code error;
    for (const auto& entry : fs::recursive_directory_iterator(fs::path(root) / folder, error)) {
      const std::string& file = entry.path().native();
      if (!file.ends_with(ending) || !entry.is_regular_file(error)) continue;
      // With the root "/p/assets" and the ending ".json", "/p/assets/clips/run.json" becomes
      // "clips/run".
      paths.push_back(file.substr(root.size() + 1, file.size() - root.size() - 1 - ending.size()));
    }
  }
  // `unique` drops only neighbours, so sorting comes first; a file that several roots have is then
  // listed once.
  std::sort(paths.begin(), paths.end());
  paths.erase(std::unique(paths.begin(), paths.end()), paths.end());
  return paths;
}

std::string DisplayName(std::string_view path) {
  const std::string file = Locate(path).value_or(std::string(path));
  return file.starts_with(ProjectFolder() + "/") ? file.substr(ProjectFolder().size() + 1) : file;
}

}  // namespace engine::Resources
