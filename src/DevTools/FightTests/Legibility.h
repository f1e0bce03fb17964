#pragma once

#include <array>

#include "Utilities/Vocabulary.h"

// How well a fight can be read and answered with a thumb, as counts that add up over many fights.
struct Legibility {
  enum Count {
    kLooks,          // a party is looked at …
    kHidden,         // … and a third of somebody's face lies behind another hero
    kTaps,           // a thumb means a monster that is no boss …
    kFound,          // … finds it
    kWalks,          // … sends the party walking instead
    kGroundTaps,     // a thumb means the ground below the feet …
    kGroundMissed,   // … and sets the party upon somebody
    kFlights,        // somebody stands on red ground, and a thumb means the nearest way out …
    kFlightsMissed,  // … and sets the party upon somebody
    kNumbers,        // a damage number is seen …
    kNumbersAmiss,   // … and lies on a health bar, or beyond the screen
    kCounts
  };
  std::array<int, kCounts> counts{};

  void Add(const Legibility& other) {
    for (size_t i = 0; i < counts.size(); ++i) counts[i] += other.counts[i];
  }
  double Percent(Count part, Count whole) const {
    return counts[whole] == 0 ? 0 : 100.0 * counts[part] / counts[whole];
  }
};

// Looks at the running fight now and then, and only asks: the fight goes the same way without it.
void MeasureLegibility(Node& host, Legibility& result);
