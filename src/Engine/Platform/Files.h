#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

// Plain files outside the assets: saves, screenshots, what developers export. Paths are the system's own.
namespace engine::files {

// The whole file; none when it is missing or unreadable.
std::optional<std::string> Read(const std::string& path);

// It is there, and the system refuses it: a file of somebody else's, or a broken disk.
bool IsUnreadable(const std::string& path);

// Writes aside and renames, so a crash or a full disk leaves the old content or the new, never a part. Makes the
// folders on the way. Only the owner may read the file. A failure is logged and leaves the old content.
bool Replace(const std::string& path, std::string_view bytes);
// The same for any thread: it gives the reason of a failure, else an empty text, and logs nothing.
std::string TryReplace(const std::string& path, std::string_view bytes);

// The first of PATH.ENDING-1, -2 … that is free.
std::string FreeName(const std::string& path, std::string_view ending);

// Renames it to that, which needs no room on the disk. Gives the new path; none, and a log line, when it stays.
std::optional<std::string> SetAside(const std::string& path, std::string_view ending);

bool Exists(const std::string& path);
bool MakeFolder(const std::string& path);

// True when nothing is there afterwards. A folder goes with all that is in it.
bool Remove(const std::string& path);

// The names in a folder, sorted.
std::vector<std::string> List(const std::string& folder);

// A new, empty folder among the system's temporary files, which lasts as long as this object.
class TemporaryFolder {
 public:
  TemporaryFolder();
  ~TemporaryFolder();
  TemporaryFolder(const TemporaryFolder&) = delete;
  TemporaryFolder& operator=(const TemporaryFolder&) = delete;

  const std::string& Path() const { return path; }

 private:
  std::string path;
};

}  // namespace engine::files
