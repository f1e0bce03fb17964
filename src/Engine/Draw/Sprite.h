#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>

#include "Engine/Core/Math.h"

namespace engine {

// Pictures are measured in design units, those of the 1280 x 720 screen; this many make one unit of the world.
inline constexpr float kDesignUnitsPerMetre = 100;

// What a render target's sprite has for a page.
inline constexpr int kNoPage = -1;

struct Borders {
  float left = 0, bottom = 0, right = 0, top = 0;
};

// One picture on a page of the atlas. Sprites live for the whole run and need no window; their page reaches the
// graphics card when one of its pictures is first drawn. All lengths are design units, y up.
struct Sprite {
  // None, and one log line for each name, when there is no such picture.
  static const Sprite* Load(std::string_view name);
  // The same without the log line, for names that may well be missing.
  static const Sprite* Find(std::string_view name);
  static bool AnyStartsWith(std::string_view prefix);
  // Plain white, for coloured areas and lines. Its name is "white".
  static const Sprite& White();

  // A picture made at run time, one design unit a pixel, top row first. None when it is empty or larger than a page.
  static const Sprite* Make(int width, int height, std::span<const uint8_t> premultipliedRgba);
  static const Sprite* MakeFromCoverage(int width, int height, std::span<const uint8_t> coverage);

  bool IsSliced() const { return slice.left + slice.bottom + slice.right + slice.top > 0; }
  // Where the stored pixels lie when the pivot stands at 0, 0.
  Rect DrawnAboutPivot() const {
    return {drawn.x - pivot.x * size.x, drawn.y - pivot.y * size.y, drawn.width, drawn.height};
  }

  std::string name;
  Vec2 size{};             // what layout reckons with: clear borders included, bleed not
  Vec2 pivot{0.5f, 0.5f};  // share of the size, from the lower left
  Rect drawn{};            // the stored pixels, from that corner: smaller when trimmed, larger when a shadow bleeds
  Borders slice;           // nine-slice borders, from the edges of `drawn`
  Vec2 uvLow{}, uvHigh{};  // texture coordinates of the lower left and upper right corner of `drawn`
  int page = kNoPage;
  unsigned texture = 0;  // set for a render target, which is no page of the atlas
};

}  // namespace engine
