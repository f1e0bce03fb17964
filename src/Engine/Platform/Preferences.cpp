#include "Engine/Platform/Preferences.h"

#include <charconv>
#include <cstdio>
#include <filesystem>
#include <utility>

#include "Engine/Core/Log.h"
#include "Engine/Platform/Device.h"
#include "Engine/Platform/FileWriter.h"
#include "Engine/Platform/Files.h"

namespace engine {
namespace {

constexpr const char* kGood = ".good";
constexpr const char* kDamaged = ".damaged";
constexpr const char* kKept = "kept";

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

std::string KeptFor(std::string_view reason) { return reason.empty() ? kKept : Concat(kKept, "-", reason); }

std::optional<std::string> ValueIn(const std::string& file) {
  std::optional<std::string> coming = FileWriter::Get().Coming(file);
  return coming ? coming : files::Read(file);
}

}  // namespace

bool Preferences::Has(std::string_view key) {
  const std::string file = FileOf(key);
  return FileWriter::Get().Coming(file) || files::Exists(file);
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

void Preferences::SetString(std::string_view key, std::string_view value) {
  FileWriter::Get().Write(FileOf(key), std::string(value));
}

void Preferences::SetInt(std::string_view key, int value) { SetString(key, std::to_string(value)); }

void Preferences::Delete(std::string_view key) {
  const std::string file = FileOf(key);
  Flush();  // or it would come back from behind
  FileWriter::Get().Forget(file);
  files::Remove(file + kGood);
  files::Remove(file);
}

void Preferences::DeleteWithDamaged(std::string_view key) {
  Delete(key);
  files::Remove(FileOf(key) + kDamaged);
}

bool Preferences::Flush() { return FileWriter::Get().Finish(); }
bool Preferences::HasRefused() { return FileWriter::Get().HasRefused(); }
void Preferences::Retry() { FileWriter::Get().Retry(); }

void Preferences::KeepAsGood(std::string_view key) {
  const std::string file = FileOf(key);
  if (std::optional<std::string> value = ValueIn(file)) FileWriter::Get().Write(file + kGood, std::move(*value));
}

std::optional<std::string> Preferences::LastGood(std::string_view key) { return ValueIn(FileOf(key) + kGood); }

void Preferences::KeepAsDamaged(std::string_view key) {
  const std::string file = FileOf(key);
  if (std::optional<std::string> value = ValueIn(file)) FileWriter::Get().Write(file + kDamaged, std::move(*value));
}

bool Preferences::SetAside(std::string_view key, std::string_view reason) {
  const std::string file = FileOf(key);
  if (!Flush() && FileWriter::Get().Coming(file)) return false;  // What lies there is older.
  const auto keep = [&](const std::string& path) {
    return !files::Exists(path) || files::Read(path) == "" || files::SetAside(path, KeptFor(reason));
  };
  const bool isTwice = files::Read(file) == files::Read(file + kGood);
  return keep(file) && (isTwice || keep(file + kGood));
}

void Preferences::KeepCopy(std::string_view key, std::string_view reason) {
  const std::string file = FileOf(key);
  std::optional<std::string> value = ValueIn(file);
  if (!value || value->empty()) return;
  const std::string ending = KeptFor(reason);
  if (FileWriter::Get().Coming(files::FreeName(file, ending))) Flush();  // An earlier copy is to have that name.
  FileWriter::Get().Write(files::FreeName(file, ending), std::move(*value));
}

void Preferences::DropReason(const std::string& copy) {
  const std::string file = copy.substr(0, copy.rfind(Concat(".", kKept, "-")));
  if (std::rename(copy.c_str(), files::FreeName(file, kKept).c_str()) != 0) LogError("Cannot rename ", copy);
}

std::vector<Preferences::Copy> Preferences::KeptCopies(std::string_view key, std::string_view reason) {
  const std::filesystem::path file = FileOf(key);
  const std::string start = Concat(file.filename().string(), ".", KeptFor(reason), "-");
  std::vector<Copy> copies;
  for (const std::string& name : files::List(file.parent_path())) {
    if (!name.starts_with(start)) continue;
    std::string path = file.parent_path() / name;
    if (std::optional<std::string> value = files::Read(path)) copies.push_back({std::move(path), std::move(*value)});
  }
  return copies;
}

bool Preferences::RestoreLastGood(std::string_view key) {
  const std::optional<std::string> good = LastGood(key);
  if (!good) return false;

  if (GetString(key) != good) KeepAsDamaged(key);
  SetString(key, *good);
  return true;
}

}  // namespace engine
