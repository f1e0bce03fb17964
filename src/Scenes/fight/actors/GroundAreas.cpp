#include "Scenes/fight/actors/GroundAreas.h"

#include <algorithm>
#include <ranges>

#include "Engine/Describe/Describe.h"
#include "Presentation/Effects/FxElement.h"
#include "Scenes/fight/skills/kit/Field.h"
#include "Utilities/Layout/Extensions_Rect.h"

DESCRIBE(CoveredGround, fight_actor_inanimate_character_object);

void CoveredGround::Initialize(const Value& value) {
  fight_actor_inanimate_character_object::Initialize(value);
  Clear();
}

void CoveredGround::Clear() {
  rects.clear();
  areaFxs.clear();
}

void CoveredGround::AddRect(Rect rect) {
  const Rect area = PlayArea();
  const float left = std::max(rect.x, area.x), right = std::min(rect.XMax(), area.XMax());
  if (left >= right) return;
  const auto covers = [&](const Rect& other) { return other.x <= left && right <= other.XMax(); };
  if (std::ranges::any_of(rects, covers)) return;

  rects.push_back({left, rect.y, right - left, rect.height});
  const RectIdxs overlapRectIdxs = FindRectIdxsOverlap(rects, static_cast<int>(rects.size()) - 1);
  for (const int i : overlapRectIdxs | std::views::reverse) {
    rects.back() = Extensions_Rect::MergeRect(rects.back(), rects[i]);
    rects.erase(rects.begin() + i);
    areaFxs.erase(areaFxs.begin() + i);
  }
  const Rect& merged = rects.back();
  areaFxs.emplace_back(Fx(areaFxPrefab, {merged.Center().x, merged.y, Ground(0).z}, {.width = merged.width}));
}

CoveredGround::RectIdxs CoveredGround::FindRectIdxsOverlap(const std::vector<Rect>& searchFrom, int rectIdx) {
  RectIdxs found;
  for (int i = 0; i < std::ssize(searchFrom); ++i) {
    if (i != rectIdx && searchFrom[i].Overlaps(searchFrom[rectIdx])) found.push_back(i);
  }
  return found;
}
