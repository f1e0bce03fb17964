#include "Engine/Platform/Preferences.h"

#include <charconv>
#include <map>

#include "Engine/Platform/Device.h"
#include "Engine/Platform/Files.h"

namespace engine {
namespace {

constexpr const char* kGood = ".good";
constexpr const char* kDamaged = ".damaged";

// Values that the disk refused, by file.
std::map<std::string, std::string>& Unwritten() {
  static std::map<std::string, std::string> values;
  return values;
}

// Dots and slashes are escaped, so no key leaves the folder or meets another key's companion files.
std::string FileOf(std::string_view key) {
  std::string path = Device::Home() + "/preferences/";
  for (const unsigned char c : key) {
    const bool plain = (c >= '0' && c <= '9') || (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z') || c == '_';
    if (plain) {
      path += c;
    } else {
      path += {'%', "0123456789ABCDEF"[c >> 4], "0123456789ABCDEF"[c & 15]};
    }
  }
  return key.empty() ? path + "%" : path;
}

std::optional<std::string> ValueIn(const std::string& file) {
  const auto unwritten = Unwritten().find(file);
  return unwritten != Unwritten().end() ? unwritten->second : files::Read(file);
}

bool WriteIfChanged(const std::string& file, std::string_view value) {
  return files::Read(file) == value || files::Replace(file, value);
}

}  // namespace

bool Preferences::Has(std::string_view key) {
  const std::string file = FileOf(key);
  return Unwritten().contains(file) || files::Exists(file);
}

std::string Preferences::GetString(std::string_view key, std::string_view fallback) {
  return ValueIn(FileOf(key)).value_or(std::string(fallback));
}

int Preferences::GetInt(std::string_view key, int fallback) {
  const std::string text = GetString(key);
  int value = 0;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
  return error == std::errc() && end == text.data() + text.size() ? value : fallback;
}

bool Preferences::SetString(std::string_view key, std::string_view value) {
  const std::string file = FileOf(key);
  if (WriteIfChanged(file, value)) {
    Unwritten().erase(file);
    return true;
  }
  Unwritten()[file] = value;
  return false;
}

bool Preferences::SetInt(std::string_view key, int value) { return SetString(key, std::to_string(value)); }

void Preferences::Delete(std::string_view key) {
  const std::string file = FileOf(key);
  Unwritten().erase(file);
  files::Remove(file + kGood);
  files::Remove(file);
}

bool Preferences::Flush() {
  std::erase_if(Unwritten(), [](const auto& entry) { return files::Replace(entry.first, entry.second); });
  return Unwritten().empty();
}

bool Preferences::HasUnwritten() { return !Unwritten().empty(); }

void Preferences::KeepAsGood(std::string_view key) {
  const std::string file = FileOf(key);
  if (const std::optional<std::string> value = ValueIn(file)) WriteIfChanged(file + kGood, *value);
}

std::optional<std::string> Preferences::LastGood(std::string_view key) { return files::Read(FileOf(key) + kGood); }

void Preferences::KeepAsDamaged(std::string_view key) {
  const std::string file = FileOf(key);
  if (const std::optional<std::string> value = ValueIn(file)) files::Replace(file + kDamaged, *value);
}

bool Preferences::SetAside(std::string_view key) {
  const std::string file = FileOf(key);
  return files::Read(file).value_or("").empty() || files::SetAside(file, "kept");
}

bool Preferences::RestoreLastGood(std::string_view key) {
  const std::optional<std::string> good = LastGood(key);
  if (!good) return false;

  if (GetString(key) != good) KeepAsDamaged(key);
  SetString(key, *good);
  return true;
}

}  // namespace engine
