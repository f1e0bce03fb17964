#pragma once

#include <cmath>
#include <numbers>

#include "Utilities/Vocabulary.h"

// How the health bar and the skill's button of whoever is nearly down call for the eye: alike, and twice a second, also
// while the player aims.
struct Alarm {
  static constexpr float kSwell = 0.18f;

  // From 0 to 1 and back.
  static float Beat() { return 0.5f - 0.5f * static_cast<float>(std::cos(4 * std::numbers::pi * Time::Now())); }
  // In brightness, not in hue alone.
  static Color ColorAt(float beat) { return engine::Lerp(Color{0.5f, 0, 0.1f, 1}, Color{1, 0.25f, 0.2f, 1}, beat); }
};
