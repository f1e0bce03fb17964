#pragma once

#include <array>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "Engine/Scenery/Daylight.h"

namespace engine {

struct Effect;
struct Sprite;
template <class T>
class Class;

// A place, or a thing made of pieces, as layers from back to front. It lives for the whole run. Lengths are design
// units, y up: from the middle of the frame in a place, from its feet in a thing.
struct Scenery {
  // A row of a vertical gradient.
  struct Row {
    static void Describe(Class<Row>& c);
    float y = 0;
    Color color;
  };

  struct Layer {
    static void Describe(Class<Layer>& c);

    std::string name;
    std::string picture;    // or
    std::vector<Row> rows;  // from the top down, as wide as the view
    Vec2 at{};
    float scale = 1;
    float turn = 0;
    bool flip = false;
    float every = 0;  // it comes again after so many units
    float depth = 0;  // 0 stays with the camera, 1 with the ground
    float drift = 0;  // units a second
    float spin = 0;   // degrees a second
    float wave = 0;   // degrees to either side
    float alpha = 1;
    Shows shows = Shows::always;
    Grade grade = Grade::none;
    Color haze{1, 1, 1, 0};
    int look = -1;       // the only look that has it
    bool front = false;  // before the figures

    std::vector<const Sprite*> tiles;
    float reach = 0;  // no tile is farther from `at`
  };

  // Where smoke, steam or bees rise.
  struct Spot {
    static void Describe(Class<Spot>& c);
    std::string name;
    const Effect* effect = nullptr;
    Vec2 at{};
    float depth = 1;
  };

  // By name, such as "town" or "furniture.back.wood.bench". None and a log line when it is missing or broken.
  static const Scenery* Load(std::string_view name);
  static void Describe(Class<Scenery>& c);

  // The sky's colours in that light.
  std::array<Color, 3> SkyIn(const Daylight& light) const;

  std::vector<Layer> layers;
  std::vector<Spot> spots;
  std::optional<float> horizon;             // none: there is no sky
  std::optional<std::array<Color, 3>> sky;  // none: that of the hour
  float ground = 0;                         // where the figures' feet are
  float figure = 0;                         // how high a figure is here
  std::string footing;                      // what one hears of their steps: "wood", "stone", "grass", or nothing
};

}  // namespace engine
