#pragma once

#include <optional>
#include <utility>

#include "Utilities/Time/DateTime.h"

namespace engine {
class Text;
}

// Lets a time that is looked at every frame be written only once a second.
class Countdown {
 public:
  // True when `left` is another second than at the last call.
  bool Ticked(TimeSpan left) {
    const int64_t seconds = left.Ticks / TimeSpan::TicksPerSecond;
    return std::exchange(shownSeconds, seconds) != seconds;
  }
  // Says how long the player's time has to go until then.
  void WriteResetTime(engine::Text& label, DateTime reset);

 private:
  std::optional<int64_t> shownSeconds;
};
