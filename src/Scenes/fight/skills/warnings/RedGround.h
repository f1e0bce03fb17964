#pragma once

#include "Engine/Core/InlineList.h"
#include "Scenes/fight/core/FightTypes.h"

// The ground that is about to be struck, and the way out of it: whoever walks, is pulled, is sent somewhere or is drawn
// aside asks here.
namespace RedGround {

struct Stretch {
  bool Reaches(float left, float right) const { return from < right && left < to; }

  float from, to;
};
using Stretches = engine::InlineList<Stretch, 16>;

Stretches Showing();

// All of these go by the body that can be hit, and also count ground whose blow may be a moment late.
bool IsUnder(const fight_actor& who);
// If they stood there.
bool IsAt(const fight_actor& who, float x);
// From here to there.
bool IsOnWay(const fight_actor& who, float x);
// Whether so long a step leads them onto some that they don't stand on yet.
bool IsAhead(const fight_actor& who, float step);

// Whether a hero stands on what shows, and there they would not.
bool IsWayOut(float x);
// A thumb errs by a hand's breadth: whoever is sent to the edge stands beside it, not half on it.
float Beside(const fight_actor& hero, float x);

}  // namespace RedGround
