/*
 * Tests spans on a line, each a centre and a width, for overlap and finds the nearest free place
 * for one that is blocked. The snapping test first brings a span back inside its bound; only a
 * span already inside is compared with its neighbours and offered a place on either side of them.
 * Snapped spans lie flush with an edge, so the comparisons are strict.
 */
#include "Utilities/Math/PosWidthPair.h"

#include <algorithm>
#include <iterator>
#include <vector>

#include "Utilities/Math/MathHelper.h"

using MathHelper::Distance;

// Strict, so a span that touches the bound's edge is not inside it.
bool PosWidthPair::isIncluded(PosWidthPair other) const {
  return Distance(position, other.position) + width / 2 < other.width / 2;
}

bool PosWidthPair::isCollided(PosWidthPair other) const {
  // Touching is no collision: width 4 at 0 and width 2 at 3 meet at 2 and stay free.
  return Distance(position, other.position) - width / 2 < other.width / 2;
}

bool PosWidthPair::isCollided(std::span<const PosWidthPair> others) const {
  return std::ranges::any_of(others, [this](PosWidthPair other) { return isCollided(other); });
}

bool PosWidthPair::isCollided(std::span<const PosWidthPair> others, PosWidthPair bound) const {
  return !isIncluded(bound) || isCollided(others);
}

// The side comes from the centres alone, so a span already inside would be moved to the edge too;
// ask isIncluded first.
float PosWidthPair::Get_innerSnapPosition(PosWidthPair bound) const {
  if (position > bound.position) return bound.rightEdge() - width / 2;
  if (position < bound.position) return bound.leftEdge() + width / 2;
  return position;
}

std::array<float, 2> PosWidthPair::Get_outerSnapPosition(PosWidthPair other) const {
  const float apart = other.width / 2 + width / 2;
  return {other.position + apart, other.position - apart};
}

// True means that the present position is blocked; `snap_position` then holds a free one, or
// nothing if none was found.
bool PosWidthPair::isCollided_withSnapPosition(std::span<const PosWidthPair> others, PosWidthPair bound,
                                               std::optional<float>& snap_position) const {
  snap_position.reset();
  if (!isIncluded(bound)) {
    const PosWidthPair moved{Get_innerSnapPosition(bound), width};
    // Tested against the neighbours only: flush with the bound, it would fail the strict inclusion
    // test.
    if (!moved.isCollided(others)) snap_position = moved.position;
    return true;
  }

  std::vector<PosWidthPair> inTheWay;
  std::ranges::copy_if(others, std::back_inserter(inTheWay), [this](PosWidthPair other) { return isCollided(other); });
  if (inTheWay.empty()) return false;

  // Everything in the way counts as one block, so gaps within it are not tried. Width 2 at 5
  // against a block from 4 to 8 may go to 9 or 3, and 3 is nearer. On a tie the right side, tried
  // first, stays.
  for (const float candidate : Get_outerSnapPosition(Extension_PosWidthPair::Get_Boundary(inTheWay))) {
    if (PosWidthPair{candidate, width}.isCollided(others, bound)) continue;
    if (!snap_position || Distance(candidate, position) < Distance(*snap_position, position)) snap_position = candidate;
  }
  return true;
}

PosWidthPair Extension_PosWidthPair::Get_Boundary(std::span<const PosWidthPair> posWidthPairs) {
  if (posWidthPairs.empty()) return {};
  const float left = std::ranges::min(posWidthPairs, {}, &PosWidthPair::leftEdge).leftEdge();
  const float right = std::ranges::max(posWidthPairs, {}, &PosWidthPair::rightEdge).rightEdge();
  return {MathHelper::Center(left, right), right - left};
}

// Limits a bare point to the span, edges included, with no width of its own considered.
float Extension_PosWidthPair::Get_innerPosition(float position, PosWidthPair posWidthPair) {
  return std::max(posWidthPair.leftEdge(), std::min(position, posWidthPair.rightEdge()));
}
