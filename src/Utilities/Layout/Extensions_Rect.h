#pragma once

#include <span>

#include "Engine/Core/Math.h"
#include "Utilities/Math/KervoPivot.h"

// Hit boxes and warnings are built centred on a point, then moved so that their pivot lies on it.
namespace Extensions_Rect {

using engine::Rect;
using engine::Vec2;

Vec2 RandomInsideRect(const Rect& rect);
Rect MergeRect(const Rect& rect, const Rect& newRect);
Vec2 PivotPosInsideRect(const Rect& rect, KervoPivot pivot);
// `Top` leaves it centred; the skill tables count on that.
Rect ApplyPivotToCenteredRect(const Rect& centeredRect, KervoPivot pivot);
Rect ApplyPivotToCenteredRect(const Rect& centeredRect, KervoPivot pivot, float casterDirection);
// Mirrored for every facing but exactly 1.
KervoPivot GetDirectionAppliedPivot(KervoPivot pivot, float dir_x);

// `rect` becomes the box round all of `src`, or their common part, whose size is negative when they have none.
// Both throw for an empty list.
void Combine(Rect& rect, std::span<const Rect> src);
void Intersect(Rect& rect, std::span<const Rect> src);

}  // namespace Extensions_Rect
