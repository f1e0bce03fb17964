#pragma once

#include "Engine/Core/Math.h"

namespace engine {

class Json;
class JsonReader;

// The screen that all interface is drawn for; a real one is at least this wide and this high.
inline constexpr Vec2 kDesignSize{1280, 720};

// Room left inside the edges. In files: 12, [sides, top and bottom] or [left, top, right, bottom].
struct Insets {
  float left = 0, top = 0, right = 0, bottom = 0;

  Vec2 Total() const { return {left + right, top + bottom}; }
  Rect Shrink(const Rect& area) const {
    return {area.x + left, area.y + bottom, area.width - left - right, area.height - top - bottom};
  }
  Rect Grow(const Rect& area) const {
    return {area.x - left, area.y - bottom, area.width + left + right, area.height + top + bottom};
  }
  bool operator==(const Insets&) const = default;
  void ReadJson(const Json& json, JsonReader& reader);
};

// A point of a rectangle in shares of its size, y up. In files one or two of the words left, right, top, bottom and
// center ("top left"); an axis that is not named is centred.
struct Alignment {
  Vec2 share{0.5f, 0.5f};

  void ReadJson(const Json& json, JsonReader& reader);
};

}  // namespace engine
