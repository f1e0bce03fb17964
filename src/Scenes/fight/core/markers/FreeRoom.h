#pragma once

#include "Engine/Core/InlineList.h"
#include "Utilities/Vocabulary.h"

// Finds room for what shows up for a moment: the nearest place where it hides nothing that tells more, or as little of
// that as possible.
class FreeRoom {
 public:
  explicit FreeRoom(const Rect& seen) : seen(seen) {}

  void KeepClear(const Rect& area) { kept.push_back(area); }
  // How far to move what would lie there.
  Vec2 WayFor(const Rect& wanted) const;

 private:
  float AreaHidden(const Rect& place) const;

  Rect seen;  // what lies beyond is hidden, too
  engine::InlineList<Rect, 128> kept;
};
