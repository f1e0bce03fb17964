/*
 * A small value type for grid cells, with arithmetic, the four neighbouring steps and a hash, so
 * that cells can be keys in unordered containers. Its operations return new points and leave the
 * operands as they were.
 */
#pragma once

#include <string>

namespace engine {
template <class T>
class Class;
}

// A cell of a grid. Up is +y.
struct KervoPoint {
  int x = 0;
  int y = 0;

  // Only declared here, because the type is still incomplete inside its own body; the inline
  // definitions below may be included from several sources.
  static const KervoPoint Up, Down, Right, Left, Zero;

  constexpr KervoPoint operator+(KervoPoint other) const { return {x + other.x, y + other.y}; }
  constexpr KervoPoint operator-(KervoPoint other) const { return {x - other.x, y - other.y}; }
  constexpr KervoPoint operator*(int factor) const { return {x * factor, y * factor}; }
  constexpr bool operator==(const KervoPoint&) const = default;

  KervoPoint ToRight() const { return *this + Right; }
  KervoPoint ToLeft() const { return *this + Left; }
  KervoPoint ToUp() const { return *this + Up; }
  KervoPoint ToDown() const { return *this + Down; }

  // Equal cells hash alike, but so do (3,5) and (5,3), both 6, and cells with x equal to y all
  // give 0.
  int GetHashCode() const { return x ^ y; }
  std::string ToString() const;

  static void Describe(engine::Class<KervoPoint>& c);
};

inline constexpr KervoPoint KervoPoint::Up{0, 1};
inline constexpr KervoPoint KervoPoint::Down{0, -1};
inline constexpr KervoPoint KervoPoint::Right{1, 0};
inline constexpr KervoPoint KervoPoint::Left{-1, 0};
inline constexpr KervoPoint KervoPoint::Zero{0, 0};

template <>
struct std::hash<KervoPoint> {
  size_t operator()(KervoPoint point) const { return static_cast<size_t>(point.GetHashCode()); }
};
