#pragma once

#include <array>
#include <optional>
#include <span>

// A stretch of a row, by centre and width: where a piece of furniture stands, and where it could stand instead.
// Stretches that only touch do not collide; one that touches its bound's edge is not inside it.
struct PosWidthPair {
  float position = 0;
  float width = 0;

  // The stretch under a furniture skin.
  template <class Furniture>
  static PosWidthPair Of(const Furniture& skin) {
    return {skin.GetNode().WorldPosition().x, static_cast<float>(skin.gridWidth)};
  }

  float leftEdge() const { return position - width / 2; }
  float rightEdge() const { return position + width / 2; }

  bool isIncluded(PosWidthPair other) const;
  bool isCollided(PosWidthPair other) const;
  bool isCollided(std::span<const PosWidthPair> others) const;
  bool isCollided(std::span<const PosWidthPair> others, PosWidthPair bound) const;

  // Flush with the nearer end of `bound`.
  float Get_innerSnapPosition(PosWidthPair bound) const;
  // Touching `other` on its right, and on its left.
  std::array<float, 2> Get_outerSnapPosition(PosWidthPair other) const;

  // Whether it has to move; `snap_position` is then the nearest place that fits, if there is one.
  bool isCollided_withSnapPosition(std::span<const PosWidthPair> others, PosWidthPair bound,
                                   std::optional<float>& snap_position) const;
};

namespace Extension_PosWidthPair {

// The smallest stretch that holds them all; an empty one at 0 for no stretches.
PosWidthPair Get_Boundary(std::span<const PosWidthPair> posWidthPairs);
float Get_innerPosition(float position, PosWidthPair posWidthPair);

}  // namespace Extension_PosWidthPair
