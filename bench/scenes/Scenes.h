#pragma once

#include <string>

#include "Engine/Core/Math.h"

namespace engine {
class Node;
struct Sprite;
}  // namespace engine

// Each builds its scene of README.md below the root; from then on the world's own frame moves it. The camera sees
// x from 0 to 1280 and y from 0 down to -720.
void BuildSprites(engine::Node& root);
void BuildSkeletons(engine::Node& root);
void BuildInterface(engine::Node& root);
engine::Node& BuildTreeAsleep(engine::Node& root);

// An environment variable, or the empty text.
std::string Setting(const char* name);
// A picture of the atlas that all programs share.
const engine::Sprite& Art(const std::string& name);

// Moves on, and turns round outside the range.
inline void Wander(engine::Vec2& place, engine::Vec2& speed, const engine::Rect& range) {
  place += speed;
  if (place.x < range.x || place.x > range.XMax()) speed.x = -speed.x;
  if (place.y < range.y || place.y > range.YMax()) speed.y = -speed.y;
}
