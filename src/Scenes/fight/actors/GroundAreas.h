#pragma once

#include <vector>

#include "Scenes/fight/actors/fight_actor_inanimate.h"
#include "Scenes/fight/skills/kit/Locals.h"

// Floor that skills cover with something, each a stretch at a time. Stretches that overlap become one, and each is
// shown by an effect as wide as itself. What befalls those who stand there is up to the kind.
class CoveredGround : public fight_actor_inanimate_character_object {
 public:
  using RectIdxs = engine::InlineList<int, 16>;

  static void Describe(Class<CoveredGround>& c);

  void Initialize(const Value& value) override;
  // What lies beyond the play area's sides is cut off, and what is covered already changes nothing.
  void AddRect(Rect rect);
  const std::vector<Rect>& GetRects() const { return rects; }
  void Clear();
  // The others that share some floor with that one; to touch is not enough.
  static RectIdxs FindRectIdxsOverlap(const std::vector<Rect>& searchFrom, int rectIdx);

 protected:
  const Template* areaFxPrefab = nullptr;  // each kind has its own name for it in templates

 private:
  std::vector<Rect> rects;
  std::vector<Held> areaFxs;  // one for each of them
};
