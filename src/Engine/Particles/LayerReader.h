#pragma once

#include "Engine/Core/NameMap.h"
#include "Engine/Describe/JsonBinding.h"
#include "Engine/Particles/Effect.h"

namespace engine {

// What an effect's own words stand for: "main" for a colour, "sign" for a drawing.
struct EffectNames {
  using Map = NameMap<std::string>;

  Map colors, parts;
};

// Faults go to the reader.
EffectLayer ReadLayer(const Json& json, const EffectNames& names, JsonReader& reader);

// Given pairs of a name and a place, reads the value into the place of that name. False when there is none.
template <class T, class... More>
bool ReadOneOf(std::string_view name, const Json& value, JsonReader& reader, std::string_view candidate, T& place,
               More&&... more) {
  if (name == candidate) {
    ReadJson(place, value, reader);
    return true;
  }
  if constexpr (sizeof...(more) > 0) return ReadOneOf(name, value, reader, more...);
  return false;
}

}  // namespace engine
