/*
 * Works out blends, curves, angles and whole-number results, and searches a range by halving it.
 * The functions keep no state. The list forms of the divisor and multiple fold the two-number
 * forms over their input, the signed angle takes its side from the direction test, and the search
 * takes its middle from the rounded-up centre.
 */
#include "Utilities/Math/MathHelper.h"

#include <cstdint>
#include <numeric>

using engine::Vec3;

namespace {

// A single number comes back unchanged, without a call to `combine`.
int Fold(std::span<const int> numbers, int (*combine)(int, int)) {
  return numbers.empty() ? 0 : std::accumulate(numbers.begin() + 1, numbers.end(), numbers.front(), combine);
}

}  // namespace

bool MathHelper::IsApproximatelyEqual(double value1, double value2) {
  // Settles equal infinities and two zeros, so at least one value is not 0 at the division.
  if (value1 == value2) return true;
  if (!std::isfinite(value1) || !std::isfinite(value2)) return false;
  const double larger = std::max(value1, value2);
  return std::abs((value1 - value2) / (larger != 0 ? larger : std::min(value1, value2))) <= 1e-9;
}

double MathHelper::Lerp(double value1, double value2, double amount, double minValue) {
  const double step = (value2 - value1) * amount;
  // From 9 to 10 with amount 0.1 and minimum 0.5 the step of 0.1 is too small, so the result is
  // 9.5; from 9.8 it stops at 10.
  if (std::abs(step) > minValue) return value1 + step;
  return step < 0 ? std::max(value1 - minValue, value2) : std::min(value1 + minValue, value2);
}

double MathHelper::Barycentric(double value1, double value2, double value3, double amount1, double amount2) {
  return value1 + (value2 - value1) * amount1 + (value3 - value1) * amount2;
}

// The curve runs from `b` at 0 to `c` at 1; `a` and `d` only bend it.
double MathHelper::CatmullRom(double a, double b, double c, double d, double t) {
  return 0.5 * (2 * b + (c - a) * t + (2 * a - 5 * b + 4 * c - d) * (t * t) + (3 * b - a - 3 * c + d) * (t * t * t));
}

double MathHelper::Hermite(double a, double s, double b, double u, double t) {
  // The ends are returned as given, free of the polynomial's rounding.
  if (t == 0) return a;
  if (t == 1) return b;
  return (2 * a - 2 * b + u + s) * (t * t * t) + (3 * b - 3 * a - 2 * s - u) * (t * t) + s * t + a;
}

Vec3 MathHelper::CalculateCubicBezierPoint(float t, Vec3 p0, Vec3 p1, Vec3 p2, Vec3 p3) {
  const float u = 1 - t;
  return u * u * u * p0 + 3 * u * u * t * p1 + 3 * u * t * t * p2 + t * t * t * p3;
}

double MathHelper::WrapAngle(double angle) {
  constexpr double kHalfTurn = 3.1415927410125732;  // Pi as a float.
  angle = std::remainder(angle, 2 * kHalfTurn);
  // The remainder may be exactly minus half a turn, as for three half turns; that end moves to
  // plus half a turn.
  return angle <= -kHalfTurn ? angle + 2 * kHalfTurn : angle;
}

// The size is the full angle between the directions, and y only decides the side: from +z, +x
// gives 90 and -x gives 270. The clamp keeps rounding from pushing the cosine outside what acos
// accepts.
float MathHelper::GetEulerAngle(Vec3 fwd, Vec3 targetDir) {
  const float lengths = std::sqrt(glm::dot(fwd, fwd) * glm::dot(targetDir, targetDir));
  const float angle =
      lengths < 1e-15f ? 0 : std::acos(std::clamp(glm::dot(fwd, targetDir) / lengths, -1.0f, 1.0f)) * 57.29578f;
  if (AngleDir(fwd, targetDir, {0, 1, 0}) != -1) return angle;
  const float around = 360 - angle;
  return around > 359.9999f ? around - 360 : around;
}

int MathHelper::AngleDir(Vec3 fwd, Vec3 targetDir, Vec3 up) {
  const float side = glm::dot(glm::cross(fwd, targetDir), up);
  return (side > 0) - (side < 0);
}

int MathHelper::Center_Ceil(int a, int b) {
  if (a == b) return b;
  // 2 and 5 give 3.5, hence 4. The difference is taken in 64 bits, as two distant ints would
  // overflow.
  const float middle = std::ceil(static_cast<float>(a) + static_cast<float>(int64_t{b} - a) * 0.5f);
  return static_cast<int>(std::min<double>(middle, INT32_MAX));
}

// 12 and 18 go through (18,12), (12,6) and (6,0) to 6. The 64-bit remainder also covers the lowest
// int divided by -1.
int MathHelper::GCD(int a, int b) { return b == 0 ? a : GCD(b, static_cast<int>(int64_t{a} % b)); }

int MathHelper::GCD(std::span<const int> integerSet) { return Fold(integerSet, GCD); }

int MathHelper::LCM(int a, int b) {
  const int64_t divisor = GCD(a, b);
  const int wrappedProduct = static_cast<int>(int64_t{a} * b);
  // The divisor is 0 only when both numbers are.
  return divisor == 0 ? 0 : static_cast<int>(wrappedProduct / divisor);
}

int MathHelper::LCM(std::span<const int> numbers) { return Fold(numbers, LCM); }

int BinarySearcher::CustomFuction(int low, int high, const std::function<bool(int)>& func) {
  // With 0 to 10 and a test that holds up to 6, the middles are 5, 8, 6 and 7, and 6 is left.
  // Rounding up matters: with two values left, a middle equal to `low` would pass without
  // narrowing the range. `low` itself is never tested.
  while (low < high) {
    // Above 2^24 a float's middle can fall outside the range, and the search would never end.
    const int mid = std::clamp(MathHelper::Center_Ceil(low, high), low + 1, high);
    if (func(mid)) {
      low = mid;
    } else {
      high = mid - 1;
    }
  }
  return low;
}

int BinarySearcher::Example(int low, int high, int target) {
  return CustomFuction(low, high, [target](int x) { return x == target; });
}
