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

bool WriteToDisk(const std::string& path, std::string_view bytes) {
  const OpenFile file(path, O_WRONLY | O_CREAT | O_TRUNC | O_NOFOLLOW);
  if (file.descriptor < 0) return false;
  while (!bytes.empty()) {
    const ssize_t written = write(file.descriptor, bytes.data(), bytes.size());
    if (written < 0 && errno != EINTR) return false;
    if (written > 0) bytes.remove_prefix(written);
  }
  return fdatasync(file.descriptor) == 0;
}

}  // namespace

std::optional<std::string> Read(const std::string& path) {
  const OpenFile file(path, O_RDONLY);
  struct stat status;
  if (file.descriptor < 0 || fstat(file.descriptor, &status) != 0) return std::nullopt;

  std::string bytes;
  bytes.reserve(status.st_size);
  char block[65536];
  while (const ssize_t count = read(file.descriptor, block, sizeof block)) {
    if (count < 0 && errno != EINTR) return std::nullopt;
    if (count > 0) bytes.append(block, count);
  }
  return bytes;
}

bool Replace(const std::string& path, std::string_view bytes) {
  if (const fs::path folder = fs::path(path).parent_path(); !folder.empty() && !MakeFolder(folder)) return false;

  const std::string aside = path + ".new";
  if (WriteToDisk(aside, bytes) && rename(aside.c_str(), path.c_str()) == 0) return true;
  LogError("Cannot write ", path, ": ", std::strerror(errno));
  unlink(aside.c_str());
  return false;
}

std::optional<std::string> SetAside(const std::string& path, std::string_view ending) {
  std::string aside;
  for (int number = 1; aside.empty() || Exists(aside); ++number) aside = Concat(path, ".", ending, "-", number);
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
