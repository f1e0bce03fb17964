#include "Engine/Platform/Files.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <cstdlib>
#include <cstring>
#include <filesystem>
#include <system_error>

#include "Engine/Core/Log.h"

namespace engine::files {
namespace {

namespace fs = std::filesystem;

class OpenFile {
 public:
  OpenFile(const std::string& path, int flags) : descriptor(open(path.c_str(), flags | O_CLOEXEC, S_IRUSR | S_IWUSR)) {}
  ~OpenFile() {
    if (descriptor >= 0) close(descriptor);
  }
  OpenFile(const OpenFile&) = delete;
  OpenFile& operator=(const OpenFile&) = delete;

  const int descriptor;
};

// What root writes for a player stays the player's.
void LeaveToOwnerOfFolder(const OpenFile& file, const std::string& path) {
  struct stat folder;
  if (geteuid() != 0 || stat(fs::absolute(path).parent_path().c_str(), &folder) != 0) return;
  [[maybe_unused]] const int ignored = fchown(file.descriptor, folder.st_uid, folder.st_gid);
}

bool WriteToDisk(const std::string& path, std::string_view bytes) {
  const OpenFile file(path, O_WRONLY | O_CREAT | O_TRUNC | O_NOFOLLOW);
  if (file.descriptor < 0) return false;
  LeaveToOwnerOfFolder(file, path);
  while (!bytes.empty()) {
    const ssize_t written = write(file.descriptor, bytes.data(), bytes.size());
    if (written < 0 && errno != EINTR) return false;
    if (written > 0) bytes.remove_prefix(written);
  }
  return fdatasync(file.descriptor) == 0;
}

// 0, or the system's error. A pipe in its place is not waited for.
int ReadInto(std::string& bytes, const std::string& path) {
  const OpenFile file(path, O_RDONLY | O_NONBLOCK);
  struct stat status;
  if (file.descriptor < 0 || fstat(file.descriptor, &status) != 0) return errno;

  bytes.reserve(status.st_size);
  char block[65536];
  while (const ssize_t count = read(file.descriptor, block, sizeof block)) {
    if (count < 0 && errno != EINTR) return errno;
    if (count > 0) bytes.append(block, count);
  }
  return 0;
}

}  // namespace

std::optional<std::string> Read(const std::string& path) {
  std::string bytes;
  return ReadInto(bytes, path) == 0 ? std::optional(std::move(bytes)) : std::nullopt;
}

bool IsUnreadable(const std::string& path) {
  // A folder or a pipe in its place holds nothing that could be lost.
  struct stat status;
  if (stat(path.c_str(), &status) == 0 && !S_ISREG(status.st_mode)) return false;
  std::string bytes;
  const int error = ReadInto(bytes, path);
  return error != 0 && error != ENOENT && error != ENOTDIR;
}

bool Replace(const std::string& path, std::string_view bytes) {
  const std::string problem = TryReplace(path, bytes);
  if (!problem.empty()) LogError(problem);
  return problem.empty();
}

std::string TryReplace(const std::string& path, std::string_view bytes) {
  std::error_code error;
  if (const fs::path folder = fs::path(path).parent_path(); !folder.empty()) fs::create_directories(folder, error);
  if (error) return Concat("Cannot make the folder of ", path, ": ", error.message());

  const std::string aside = path + ".new";
  if (WriteToDisk(aside, bytes) && rename(aside.c_str(), path.c_str()) == 0) return {};
  const int reason = errno;
  unlink(aside.c_str());
  return Concat("Cannot write ", path, ": ", std::generic_category().message(reason));
}

std::string FreeName(const std::string& path, std::string_view ending) {
  std::string name;
  for (int number = 1; name.empty() || Exists(name); ++number) name = Concat(path, ".", ending, "-", number);
  return name;
}

std::optional<std::string> SetAside(const std::string& path, std::string_view ending) {
  const std::string aside = FreeName(path, ending);
  if (rename(path.c_str(), aside.c_str()) == 0) return aside;
  LogError("Cannot set ", path, " aside: ", std::strerror(errno));
  return std::nullopt;
}

bool Exists(const std::string& path) { return access(path.c_str(), F_OK) == 0; }

bool MakeFolder(const std::string& path) {
  std::error_code error;
  fs::create_directories(path, error);
  if (error) LogError("Cannot make the folder ", path, ": ", error.message());
  return !error;
}

bool Remove(const std::string& path) {
  std::error_code error;
  fs::remove_all(path, error);
  if (error) LogError("Cannot remove ", path, ": ", error.message());
  return !error;
}

std::vector<std::string> List(const std::string& folder) {
  std::vector<std::string> names;
  std::error_code error;
  for (const fs::directory_entry& entry : fs::directory_iterator(folder, error)) {
    names.push_back(entry.path().filename());
  }
  std::sort(names.begin(), names.end());
  return names;
}

TemporaryFolder::TemporaryFolder() : path(fs::temp_directory_path() / "home-XXXXXX") {
  if (!mkdtemp(path.data())) throw std::system_error(errno, std::generic_category(), path);
}

TemporaryFolder::~TemporaryFolder() {
  std::error_code ignored;
  fs::remove_all(path, ignored);
}

}  // namespace engine::files
