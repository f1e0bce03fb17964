#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace engine {

class Json;
class JsonReader;

// A band of the drawing order. The names stand, from back to front, in the resource "drawing/layers.json"; the
// default is the one called "Default".
class SortingLayer {
 public:
  // An unknown name is logged and gives the default, as the empty one does silently.
  static SortingLayer Named(std::string_view name);

  // Its distance from the default in that list: negative behind it, positive before it.
  int Value() const { return value; }
  const std::string& Name() const;
  bool operator==(const SortingLayer&) const = default;

  void ReadJson(const Json& json, JsonReader& reader);

 private:
  int8_t value = 0;
};

}  // namespace engine
