#pragma once

#include <array>

#include "Engine/Draw/Paint.h"

namespace engine {

// Which of the hour's tones falls on a layer.
enum class Grade { none, air, far, mid, near, actors };
// What makes a layer come and go with the hour.
enum class Shows { always, lamps, stars, sunrise };

// The colours of an hour, eased between the two grades of places/daylight.json around it.
struct Daylight {
  // Any hour: 25 is one in the morning.
  static Daylight At(float hour);

  const Paint& ToneOf(Grade grade) const { return tones[static_cast<size_t>(grade)]; }
  float OpacityOf(Shows shows) const { return opacities[static_cast<size_t>(shows)]; }

  std::array<Color, 3> sky;  // from the top down to the horizon
  std::array<Paint, 6> tones;
  std::array<float, 4> opacities{1, 0, 0, 0};
  // How loud each of the three ambient sounds of the outdoors is.
  float dawnSound = 0, morningSound = 0, nightSound = 0;
};

}  // namespace engine
