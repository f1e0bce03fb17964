/*
 * Tries a grid of offsets around the wanted rectangle and returns the cheapest, where the cost is
 * the distance moved plus a price on the area hidden there. Staying put is the first candidate and
 * a move must be strictly cheaper, so a place that hides nothing gives a zero offset.
 */
#include "Scenes/fight/core/markers/FreeRoom.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr float kStep = 0.25f, kFurthestAside = 4, kFurthestUp = 2;
constexpr float kWayWorth = 60;  // metres to go rather than hide a square metre

float CommonArea(const Rect& a, const Rect& b) {
  const float width = std::min(a.XMax(), b.XMax()) - std::max(a.x, b.x);
  const float height = std::min(a.YMax(), b.YMax()) - std::max(a.y, b.y);
  return width > 0 && height > 0 ? width * height : 0;
}

}  // namespace

float FreeRoom::AreaHidden(const Rect& place) const {
  float hidden = place.width * place.height - CommonArea(place, seen);
  // Where kept areas overlap each other, the shared part counts once for each of them.
  for (const Rect& area : kept) hidden += CommonArea(place, area);
  return hidden;
}

Vec2 FreeRoom::WayFor(const Rect& wanted) const {
  Vec2 best{};
  float least = kWayWorth * AreaHidden(wanted);
  for (float up = -kFurthestUp; up <= kFurthestUp && least > 0; up += kStep) {
    for (float aside = -kFurthestAside; aside <= kFurthestAside; aside += kStep) {
      const float way = std::hypot(aside, up);
      // The way alone already costs too much, so the area need not be measured. With 0.05 square
      // metres hidden at first, least is 3 and no offset of 3 m or more is measured.
      if (way >= least) continue;
      const float cost = way + kWayWorth * AreaHidden({wanted.x + aside, wanted.y + up, wanted.width, wanted.height});
      if (cost >= least) continue;
      least = cost;
      best = {aside, up};
    }
  }
  return best;
}
