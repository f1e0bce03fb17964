#include "Engine/Play/Switches.h"

#include <algorithm>

#include "Engine/Core/Log.h"
#include "Engine/Play/Script.h"

namespace engine {

void Switches::Read(std::span<const std::string> words, std::span<const SwitchInfo> known, const std::string& folder) {
  for (size_t i = 0; i < words.size(); i += 2) {
    const auto info =
        std::find_if(known.begin(), known.end(), [&](auto& s) { return words[i] == Concat("--", s.name); });
    if (info == known.end()) throw PlayFailure(Concat("unknown switch ", words[i]));
    if (i + 1 == words.size()) throw PlayFailure(Concat(words[i], " needs its ", info->value));

    const std::string& value = words[i + 1];
    const bool relativePath = (info->value == "FILE" || info->value == "DIR") && !value.starts_with('/');
    values.emplace(info->name, relativePath ? Concat(folder, "/", value) : value);
  }
}

std::optional<std::string> Switches::Get(std::string_view name) const {
  const auto found = values.find(name);
  return found != values.end() ? std::optional(found->second) : std::nullopt;
}

}  // namespace engine
