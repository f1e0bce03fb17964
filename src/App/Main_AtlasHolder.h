#pragma once

#include <string_view>

#include "Engine/Tree/Component.h"

namespace engine {
struct Sprite;
}

// Hands out icons by their code, such as "food.food_000". The atlas itself keeps one sprite a name for the whole run.
class Main_AtlasHolder : public engine::Component {
 public:
  static void Describe(engine::Class<Main_AtlasHolder>& c);

  // None when there is no such icon.
  const engine::Sprite* Get_Icon(std::string_view code) const;
};
