#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace engine {

// The machine around the game: its folders, browser, clipboard and language. Until Attach is called none of it
// reaches the real desktop, so tests and scripted plays open no browser and never see a player's files.
class Device {
 public:
  // Connects to the desktop and moves Home to the user's data folder for an application of that name.
  static void Attach(std::string_view applicationName);

  // Where this installation keeps its files. Unless set, a temporary folder that goes with the process.
  static const std::string& Home();
  // An empty path goes back to the temporary folder.
  static void SetHome(std::string_view path);
  // Takes the home for this process, until it ends or moves. False while another one has it.
  static bool ClaimHome();
  // Tries it: false when the disk is full or read-only.
  static bool CanWriteHome();
  // A file of the game's there that the system refuses to read, or its folder. Whatever else lies there is nobody's
  // business, and copies that were set aside can wait.
  static std::optional<std::string> UnreadableFile();
  // For files that may be lost at any time. The folder exists.
  static std::string CacheFolder();
  // The player's own. The folder exists.
  static std::string PicturesFolder();

  // Shows a page in the browser. Anything but a plain http(s) address is refused with a log line.
  static bool OpenAddress(std::string_view address);
  static const std::string& LastOpenedAddress();
  static bool OpenFolder(const std::string& path);

  static void SetClipboard(std::string_view text);
  static std::string Clipboard();

  // The user's language as a tag: "ko", "en-GB", "zh-TW". "en" when the system names none.
  static std::string SystemLanguage();
  // An empty tag goes back to the system's own.
  static void SetSystemLanguage(std::string_view tag);

  // What a player would call this machine, for telling cloud saves apart.
  static std::string Model();

  static void KeepScreenAwake(bool awake);
  // Shakes the device, where it has a motor.
  static void Vibrate();
};

}  // namespace engine
