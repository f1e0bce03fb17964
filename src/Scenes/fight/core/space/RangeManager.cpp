/*
 * Maintains stretches that do not overlap one another. Adding clamps the new piece and fuses it
 * with those it meets; removing cuts a gap. Both first fill `met` with the indexes concerned, in
 * rising order, and rely on that order.
 */
#include "Scenes/fight/core/space/RangeManager.h"

#include <ranges>

#include "Engine/Draw/DebugLines.h"

void RangeManager::AddRange(float from, float to) {
  float low = std::max(std::min(from, to), minXClamp), high = std::min(std::max(from, to), maxXClamp);
  if (low >= high) return;
  FindOverlapAreaInfoIdxs(Stretch(low, high), met);
  if (met.empty()) return _rects.push_back(Stretch(low, high));

  // Backwards, because an erase shifts whatever lies behind it; the lowest index survives and
  // takes the union.
  for (const int index : met | std::views::reverse) {
    low = std::min(low, _rects[index].x);
    high = std::max(high, _rects[index].XMax());
    if (index != met.front()) _rects.erase(_rects.begin() + index);
  }
  _rects[met.front()] = Stretch(low, high);
}

void RangeManager::RemoveRange(float rangeXMin, float rangeXMax) {
  const auto [low, high] = std::minmax(rangeXMin, rangeXMax);
  FindOverlapAreaInfoIdxs(Stretch(low, high), met);
  for (const int index : met | std::views::reverse) {
    const Rect left = Stretch(_rects[index].x, low), right = Stretch(high, _rects[index].XMax());
    // Cutting 3 to 5 from 0 to 10 keeps 0 to 3 here and appends 5 to 10; a stretch wholly inside
    // the cut is left without width for the erase below.
    _rects[index] = left.width > 0 ? left : right;
    if (left.width > 0 && right.width > 0) _rects.push_back(right);
  }
  std::erase_if(_rects, [](const Rect& stretch) { return stretch.width <= 0; });
}

void RangeManager::FindOverlapAreaInfoIdxs(const Rect& r, std::vector<int>& listToFill) const {
  listToFill.clear();
  for (int index = 0; index < std::ssize(_rects); ++index) {
    if (_rects[index].Overlaps(r)) listToFill.push_back(index);
  }
}

void RangeManager::DebugRenderRange(float z) const {
  for (const Rect& stretch : _rects) engine::DebugLines::Box(stretch, z, engine::DebugLines::kYellow);
}
