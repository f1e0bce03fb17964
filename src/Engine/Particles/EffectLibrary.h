#pragma once

#include <deque>
#include <memory>

#include "Engine/Core/NameMap.h"
#include "Engine/Describe/Json.h"
#include "Engine/Particles/Effect.h"

namespace engine {

// The effects of some files (docs/effects.md). Each is put together when it is first asked for: what it is like and
// what it uses are laid in, names become colours and sprites.
class EffectLibrary {
 public:
  // All files under the resource folder "effects".
  static EffectLibrary& OfResources();

  void AddFile(std::string source, Json file);
  // None for an unknown name or a description with a fault; either is logged once.
  const Effect* Get(std::string_view name);
  std::vector<std::string> Names() const;
  // For the asset check: all of them, with their sounds, which their templates play.
  void Check();

 private:
  friend class EffectReader;
  struct File {
    std::string source;
    Json json;
  };
  struct Entry {
    const File* file;
    const Json* json;
  };

  std::deque<File> files;
  NameMap<Entry> entries;
  NameMap<std::unique_ptr<Effect>> made;
};

}  // namespace engine
