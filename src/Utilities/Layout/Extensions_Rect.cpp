/*
 * Places, mirrors and joins rectangles through their lower and upper corners. One table gives a
 * pivot its place as a share of the size and its left-right twin; the placing functions read the
 * share, the facing function the twin. Joining and intersecting run the same fold with the corner
 * choices swapped.
 */
#include "Utilities/Layout/Extensions_Rect.h"

#include <glm/common.hpp>
#include <stdexcept>

#include "Engine/Core/Random.h"

namespace Extensions_Rect {
namespace {

struct PivotRow {
  Vec2 share;
  KervoPivot mirrored;
};

// Pivots on the vertical middle line, Center among them by way of the default, are their own
// mirror image.
PivotRow RowOf(KervoPivot pivot) {
  using enum KervoPivot;
  switch (pivot) {
    case Left_Bottom: return {{0, 0}, Right_Bottom};
    case Left_Top: return {{0, 1}, Right_Top};
    case Right_Bottom: return {{1, 0}, Left_Bottom};
    case Right_Top: return {{1, 1}, Left_Top};
    case Left: return {{0, 0.5f}, Right};
    case Top: return {{0.5f, 1}, Top};
    case Right: return {{1, 0.5f}, Left};
    case Bottom: return {{0.5f, 0}, Bottom};
    default: return {{0.5f, 0.5f}, pivot};
  }
}

template <class Low, class High>
Rect Fold(std::span<const Rect> rects, Low pickLow, High pickHigh) {
  // The fold starts from the first rectangle, since a zero start would draw the origin into the
  // result.
  if (rects.empty()) throw std::invalid_argument("there are no rectangles to join");
  Vec2 low = rects[0].Min(), high = rects[0].Max();
  for (const Rect& rect : rects.subspan(1)) {
    low = pickLow(low, rect.Min());
    high = pickHigh(high, rect.Max());
  }
  return Rect::FromCorners(low, high);
}

Vec2 Least(Vec2 a, Vec2 b) { return glm::min(a, b); }
Vec2 Greatest(Vec2 a, Vec2 b) { return glm::max(a, b); }

}  // namespace

Vec2 RandomInsideRect(const Rect& rect) {
  const float x = engine::Random::Range(rect.x, rect.XMax());
  return {x, engine::Random::Range(rect.y, rect.YMax())};
}

Rect MergeRect(const Rect& rect, const Rect& newRect) {
  return Rect::FromCorners(Least(rect.Min(), newRect.Min()), Greatest(rect.Max(), newRect.Max()));
}

Vec2 PivotPosInsideRect(const Rect& rect, KervoPivot pivot) { return rect.Min() + rect.Size() * RowOf(pivot).share; }

Rect ApplyPivotToCenteredRect(const Rect& centeredRect, KervoPivot pivot) {
  if (pivot == KervoPivot::Top) return centeredRect;
  // A span of -2 to 2 with share 0 moves by half its width to 0 to 4, so its left edge lies on the
  // old centre; share 1 gives -4 to 0.
  const Vec2 corner = centeredRect.Min() + centeredRect.Size() * (0.5f - RowOf(pivot).share);
  return {corner.x, corner.y, centeredRect.width, centeredRect.height};
}

Rect ApplyPivotToCenteredRect(const Rect& centeredRect, KervoPivot pivot, float casterDirection) {
  return ApplyPivotToCenteredRect(centeredRect, GetDirectionAppliedPivot(pivot, casterDirection));
}

KervoPivot GetDirectionAppliedPivot(KervoPivot pivot, float dir_x) {
  return dir_x == 1 ? pivot : RowOf(pivot).mirrored;
}

void Combine(Rect& rect, std::span<const Rect> src) { rect = Fold(src, Least, Greatest); }

// Spans 0 to 2 and 3 to 5 give low 3 and high 2, hence a size of -1.
void Intersect(Rect& rect, std::span<const Rect> src) { rect = Fold(src, Greatest, Least); }

}  // namespace Extensions_Rect
