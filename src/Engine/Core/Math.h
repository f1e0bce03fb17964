#pragma once

#include <algorithm>
#include <cmath>
#include <glm/ext/matrix_float4x4.hpp>
#include <glm/ext/quaternion_float.hpp>
#include <glm/ext/vector_float2.hpp>
#include <glm/ext/vector_float3.hpp>
#include <glm/ext/vector_float4.hpp>

// The world is x right, y up, z away from the viewer. Angles are degrees; a positive one about z is anticlockwise.
// Mind that glm leaves a plain `Vec2 v;` uninitialised: members are written `Vec2 v{};`.
namespace engine {

using Vec2 = glm::vec2;
using Vec3 = glm::vec3;
using Vec4 = glm::vec4;
using Quat = glm::quat;
using Mat4 = glm::mat4;

inline constexpr float kPi = 3.14159265358979f;
inline constexpr float kDegToRad = kPi / 180;
inline constexpr float kRadToDeg = 180 / kPi;

// Not a number gives 0.
constexpr float Clamp01(float value) { return value > 0 ? (value < 1 ? value : 1) : 0; }

template <class T>
constexpr T LerpUnclamped(const T& from, const T& to, float t) {
  return from + (to - from) * t;
}
template <class T>
constexpr T Lerp(const T& from, const T& to, float t) {
  return LerpUnclamped(from, to, Clamp01(t));
}
constexpr float InverseLerp(float from, float to, float value) {
  return from == to ? 0 : Clamp01((value - from) / (to - from));
}

// Turns about z, then x, then y.
Quat FromEuler(Vec3 degrees);
// Each angle from 0 up to 360.
Vec3 ToEuler(Quat rotation);
// The rotation whose +z points along `forward`.
Quat LookRotation(Vec3 forward, Vec3 up = {0, 1, 0});

// Straight (not premultiplied) channels from 0 to 1; white unless told otherwise.
struct Color {
  float r = 1, g = 1, b = 1, a = 1;

  constexpr Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }
  constexpr bool operator==(const Color&) const = default;
  constexpr Color operator+(const Color& o) const { return {r + o.r, g + o.g, b + o.b, a + o.a}; }
  constexpr Color operator-(const Color& o) const { return {r - o.r, g - o.g, b - o.b, a - o.a}; }
  constexpr Color operator*(const Color& o) const { return {r * o.r, g * o.g, b * o.b, a * o.a}; }
  constexpr Color operator*(float k) const { return {r * k, g * k, b * k, a * k}; }
};

inline constexpr Color kWhite{1, 1, 1, 1};
inline constexpr Color kBlack{0, 0, 0, 1};
inline constexpr Color kClear{0, 0, 0, 0};

// An upright rectangle by its lowest corner and its size.
struct Rect {
  float x = 0, y = 0, width = 0, height = 0;

  static Rect FromCorners(Vec2 min, Vec2 max) { return {min.x, min.y, max.x - min.x, max.y - min.y}; }
  static Rect Around(Vec2 center, Vec2 size) { return FromCorners(center - size * 0.5f, center + size * 0.5f); }

  float XMax() const { return x + width; }
  float YMax() const { return y + height; }
  Vec2 Min() const { return {x, y}; }
  Vec2 Max() const { return {XMax(), YMax()}; }
  Vec2 Size() const { return {width, height}; }
  Vec2 Center() const { return {x + width / 2, y + height / 2}; }
  // The low edges belong to it, the high ones do not.
  bool Contains(Vec2 p) const { return p.x >= x && p.x < XMax() && p.y >= y && p.y < YMax(); }
  bool Overlaps(const Rect& o) const { return o.XMax() > x && o.x < XMax() && o.YMax() > y && o.y < YMax(); }
  bool operator==(const Rect&) const = default;
};

}  // namespace engine
