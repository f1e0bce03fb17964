#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "Engine/Describe/Json.h"

// Files by resource path: relative, with "/", never leaving the resource folders. These are, in order, the roots that
// were added, what the build made (build/assets) and the sources (assets); both are found from the program's own place.
namespace engine::Resources {

inline constexpr size_t kMaxFileBytes = 256 << 20;

// The checkout that the program was built in.
const std::string& ProjectFolder();
// Searched before all earlier ones: the tests' fixtures, for instance.
void AddRoot(std::string folder);
void RemoveRoot(std::string_view folder);

// The file's full name, for libraries that open it themselves. Paths here include the ending.
std::optional<std::string> Locate(std::string_view path);
inline bool Exists(std::string_view path) { return Locate(path).has_value(); }
// None, silently, for a missing file: the caller knows whether that is an error.
std::optional<std::string> Read(std::string_view path);
// None and a log line for a missing or broken file.
std::optional<Json> ReadJson(std::string_view path);

// The resource paths of all files with that ending in and below a folder, sorted and without the ending.
std::vector<std::string> List(std::string_view folder, std::string_view ending);

// What messages call the file: its place in the checkout, so that an editor can jump there.
std::string DisplayName(std::string_view path);

}  // namespace engine::Resources
