#pragma once

#include <algorithm>
#include <cmath>
#include <functional>
#include <span>

#include "Engine/Core/Math.h"

// Interpolation, angles and whole numbers, in double precision unless the signature says otherwise.
namespace MathHelper {

inline double Clamp(double value, double min, double max) { return std::max(std::min(value, max), min); }
inline double Clamp01(double value) { return Clamp(value, 0, 1); }
// Not-a-number wins.
inline double Max(double value1, double value2) { return std::isnan(value2) ? value2 : std::max(value1, value2); }
inline double Min(double value1, double value2) { return std::isnan(value2) ? value2 : std::min(value1, value2); }

template <class Number>
Number Distance(Number value1, Number value2) {
  return std::abs(value1 - value2);
}

bool IsApproximatelyEqual(double value1, double value2);  // To nine significant digits.
inline bool Approximatly(double a, double b) { return std::abs(a - b) < 1e-5; }

// Stops at `value2`, but an amount below 0 goes on past `value1`.
inline double Lerp(double value1, double value2, double amount) {
  return value1 + (value2 - value1) * std::min(amount, 1.0);
}
// Moves by at least `minValue`, so that a rolling number arrives.
double Lerp(double value1, double value2, double amount, double minValue);
double Barycentric(double value1, double value2, double value3, double amount1, double amount2);
double CatmullRom(double value1, double value2, double value3, double value4, double amount);
double Hermite(double value1, double tangent1, double value2, double tangent2, double amount);
inline double SmoothStep(double value1, double value2, double amount) {
  return Hermite(value1, 0, value2, 0, Clamp01(amount));
}
engine::Vec3 CalculateCubicBezierPoint(float t, engine::Vec3 p0, engine::Vec3 p1, engine::Vec3 p2, engine::Vec3 p3);

inline double ToDegrees(double radians) { return radians * 57.29577951308232; }
inline double ToRadians(double degrees) { return degrees * 0.017453292519943295; }
double WrapAngle(double angle);                                 // Radians, into (-pi, pi].
float GetEulerAngle(engine::Vec3 fwd, engine::Vec3 targetDir);  // Degrees about y, in [0, 360).
int AngleDir(engine::Vec3 fwd, engine::Vec3 targetDir, engine::Vec3 up);

inline bool IsPowerOfTwo(int value) { return value > 0 && (value & (value - 1)) == 0; }
inline float Center(float a, float b) { return a == b ? a : a + (b - a) * 0.5f; }
int Center_Ceil(int a, int b);
int GCD(int a, int b);
int GCD(std::span<const int> integerSet);
int LCM(int a, int b);
int LCM(std::span<const int> numbers);

}  // namespace MathHelper

namespace BinarySearcher {

// The largest x in [low, high] that passes a test which holds up to some point and fails after it; `low` when none
// does.
int CustomFuction(int low, int high, const std::function<bool(int)>& func);
int Example(int low, int high, int target);

}  // namespace BinarySearcher

namespace Extensions_Float {

// The bounds may come in either order, and count.
inline bool IsBetween(float testValue, float bound1, float bound2) {
  return testValue >= std::min(bound1, bound2) && testValue <= std::max(bound1, bound2);
}

}  // namespace Extensions_Float
