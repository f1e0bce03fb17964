#pragma once

#include <map>
#include <optional>
#include <span>
#include <string>
#include <string_view>

namespace engine {

// One switch that the program knows: "--name VALUE".
struct SwitchInfo {
  std::string_view name;
  std::string_view value;  // What stands for it in the usage. A FILE or DIR counts from where it was written.
  std::string_view help;
};

// The switches of one run, from the command line and from the head of a play.
class Switches {
 public:
  // Adds those that are not set yet. Throws PlayFailure for an unknown switch and for one without its value.
  void Read(std::span<const std::string> words, std::span<const SwitchInfo> known, const std::string& folder);

  std::optional<std::string> Get(std::string_view name) const;
  void Set(std::string_view name, std::string value) { values[std::string(name)] = std::move(value); }
  void Remove(std::string_view name) { values.erase(std::string(name)); }

 private:
  std::map<std::string, std::string, std::less<>> values;
};

}  // namespace engine
