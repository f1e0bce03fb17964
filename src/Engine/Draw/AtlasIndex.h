#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "Engine/Draw/Sprite.h"

namespace engine {

// The list of pages and pictures that the build writes (docs/pictures.md).
struct AtlasIndex {
  static constexpr std::string_view kFile = "pictures/index.txt";

  // None, with one log line that names `source` and the line, when anything in it is wrong.
  static std::optional<AtlasIndex> Parse(std::string_view text, std::string_view source);

  std::vector<std::string> pages;
  std::vector<Sprite> sprites;  // their `page` is a place in `pages`
};

// Sets the texture coordinates for pixels of a page, counted from its upper left.
void PlaceOnPage(Sprite& sprite, const Rect& pixels);

}  // namespace engine
