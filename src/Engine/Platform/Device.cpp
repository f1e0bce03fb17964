#include "Engine/Platform/Device.h"

#include <SDL.h>
#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <cstdlib>
#include <filesystem>
#include <memory>
#include <utility>

#include "Engine/Core/Log.h"
#include "Engine/Platform/FileWriter.h"
#include "Engine/Platform/Files.h"

namespace engine {
namespace {

struct DeviceState {
  bool attached = false;
  std::string home;
  int homeLock = -1;
  std::string cache;
  std::string language;
  std::string clipboard;
  std::string lastOpenedAddress;
};

DeviceState& TheDevice() {
  static DeviceState state;
  return state;
}

template <class T>
using SdlOwned = std::unique_ptr<T, decltype(&SDL_free)>;

// A folder of the XDG base directory rules: the variable when it is an absolute path, else a place under $HOME.
std::string UserFolder(const char* variable, const char* underHome) {
  const char* named = std::getenv(variable);
  if (named && named[0] == '/') return named;
  const char* home = std::getenv("HOME");
  return std::string(home ? home : ".") + "/" + underHome;
}

bool IsWebAddress(std::string_view address) {
  const size_t scheme = address.starts_with("https://") ? 8 : address.starts_with("http://") ? 7 : 0;
  const auto isBlankOrControl = [](unsigned char c) { return c <= ' ' || c == 0x7F; };
  return scheme > 0 && address.size() > scheme && std::none_of(address.begin(), address.end(), isBlankOrControl);
}

bool HandToDesktop(const std::string& address) {
  if (!TheDevice().attached || SDL_OpenURL(address.c_str()) == 0) return true;
  LogWarning("The desktop did not open the address: ", SDL_GetError());
  return false;
}

}  // namespace

void Device::Attach(std::string_view applicationName) {
  DeviceState& device = TheDevice();
  device.attached = true;
  device.home = UserFolder("XDG_DATA_HOME", ".local/share") + "/" + std::string(applicationName);
  device.cache = UserFolder("XDG_CACHE_HOME", ".cache") + "/" + std::string(applicationName);
}

const std::string& Device::Home() {
  if (!TheDevice().home.empty()) return TheDevice().home;
  static const files::TemporaryFolder temporary;
  return temporary.Path();
}

void Device::SetHome(std::string_view path) {
  FileWriter::Get().Finish();
  TheDevice().home = path.empty() ? "" : std::filesystem::absolute(path).string();
  TheDevice().cache.clear();
  if (TheDevice().homeLock >= 0) close(std::exchange(TheDevice().homeLock, -1));
}

// The lock is on the folder itself, so a full disk does not hinder it. A disk that knows no locks keeps nobody out.
bool Device::ClaimHome() {
  int& lock = TheDevice().homeLock;
  if (lock < 0 && files::MakeFolder(Home())) lock = open(Home().c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
  return flock(lock, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK;
}

bool Device::CanWriteHome() {
  constexpr size_t kRoomForASave = 256 << 10;
  const std::string probe = Home() + "/probe";
  return files::Replace(probe, std::string(kRoomForASave, ' ')) && files::Remove(probe);
}

std::optional<std::string> Device::UnreadableFile() {
  constexpr std::pair<const char*, const char*> kRead[] = {{"/preferences", ""}, {"/server", "game.sqlite"}};
  for (const auto& [folder, start] : kRead) {
    const std::string path = Home() + folder;
    std::error_code error;
    for (std::filesystem::directory_iterator file(path, error), end; file != end; file.increment(error)) {
      const std::string name = file->path().filename();
      const bool isSetAside = name.find(".kept-") != name.npos || name.find(".damaged") != name.npos;
      if (!isSetAside && name.starts_with(start) && files::IsUnreadable(file->path())) return file->path();
    }
    if (error == std::errc::permission_denied) return path;
  }
  return std::nullopt;
}

std::string Device::CacheFolder() {
  const std::string folder = TheDevice().cache.empty() ? Home() + "/cache" : TheDevice().cache;
  files::MakeFolder(folder);
  return folder;
}

std::string Device::PicturesFolder() {
  const std::string folder = TheDevice().attached ? UserFolder("XDG_PICTURES_DIR", "Pictures") : Home() + "/pictures";
  files::MakeFolder(folder);
  return folder;
}

bool Device::OpenAddress(std::string_view address) {
  if (!IsWebAddress(address)) {
    LogWarning("Refused to open an address that is not http(s)");
    return false;
  }
  TheDevice().lastOpenedAddress = address;
  return HandToDesktop(TheDevice().lastOpenedAddress);
}

const std::string& Device::LastOpenedAddress() { return TheDevice().lastOpenedAddress; }

bool Device::OpenFolder(const std::string& path) {
  std::error_code error;
  const std::filesystem::path folder = std::filesystem::canonical(path, error);
  return std::filesystem::is_directory(folder, error) && HandToDesktop(folder);
}

void Device::SetClipboard(std::string_view text) {
  DeviceState& device = TheDevice();
  device.clipboard = text;
  if (device.attached) SDL_SetClipboardText(device.clipboard.c_str());
}

std::string Device::Clipboard() {
  if (!TheDevice().attached) return TheDevice().clipboard;
  const SdlOwned<char> text(SDL_GetClipboardText(), SDL_free);
  return text ? text.get() : "";
}

std::string Device::SystemLanguage() {
  const DeviceState& device = TheDevice();
  if (!device.language.empty()) return device.language;
  if (!device.attached) return "en";

  const SdlOwned<SDL_Locale> preferred(SDL_GetPreferredLocales(), SDL_free);
  if (!preferred || !preferred->language) return "en";
  return preferred->country ? std::string(preferred->language) + "-" + preferred->country : preferred->language;
}

void Device::SetSystemLanguage(std::string_view tag) { TheDevice().language = tag; }

std::string Device::Model() {
  std::string model = TheDevice().attached ? files::Read("/sys/class/dmi/id/product_name").value_or("") : "";
  model.erase(model.find_last_not_of(" \n") + 1);
  return model.empty() ? std::string(SDL_GetPlatform()) + " PC" : model;
}

void Device::KeepScreenAwake(bool awake) {
  if (!TheDevice().attached) return;
  awake ? SDL_DisableScreenSaver() : SDL_EnableScreenSaver();
}

void Device::Vibrate() {
  if (!TheDevice().attached) return;
  static SDL_Haptic* const motor = [] {
    SDL_Haptic* first = SDL_InitSubSystem(SDL_INIT_HAPTIC) == 0 && SDL_NumHaptics() > 0 ? SDL_HapticOpen(0) : nullptr;
    return first && SDL_HapticRumbleInit(first) == 0 ? first : nullptr;
  }();
  if (motor) SDL_HapticRumblePlay(motor, 1, 200);
}

}  // namespace engine
