/*
 * Converts between Euler angles and quaternions, and builds a rotation from a direction. ToEuler
 * takes apart the same y * x * z product that FromEuler builds, so the two must change together.
 */
#include "Engine/Core/Math.h"

#include <glm/geometric.hpp>
#include <glm/gtc/quaternion.hpp>

namespace engine {

Quat FromEuler(Vec3 degrees) {
  const Vec3 angle = degrees * kDegToRad;
  return glm::angleAxis(angle.y, Vec3(0, 1, 0)) * glm::angleAxis(angle.x, Vec3(1, 0, 0)) *
         glm::angleAxis(angle.z, Vec3(0, 0, 1));
}

Vec3 ToEuler(Quat rotation) {
  const glm::mat3 m = glm::mat3_cast(rotation);
  // Rounding can push this just past 1, where asin gives no number.
  const float sinX = std::clamp(-m[2][1], -1.0f, 1.0f);
  const bool straightUp = std::abs(sinX) > 0.999999f;  // y and z then turn about the same axis
  // Here z becomes 0 and y takes the whole turn: (90, 30, 10) comes back as (90, 20, 0).
  const float y = straightUp ? std::atan2(-m[0][2], m[0][0]) : std::atan2(m[2][0], m[2][2]);
  const float z = straightUp ? 0 : std::atan2(m[0][1], m[1][1]);
  const auto wrap = [](float radians) {
    const float degrees = radians * kRadToDeg;
    // -90 becomes 270, but a tiny negative from rounding becomes 0, not nearly 360.
    return degrees < -1e-4f ? degrees + 360 : std::max(0.0f, degrees);
  };
  return {wrap(std::asin(sinX)), wrap(y), wrap(z)};
}

Quat LookRotation(Vec3 forward, Vec3 up) {
  if (glm::dot(forward, forward) == 0) return {1, 0, 0, 0};
  const Vec3 z = glm::normalize(forward);
  const Vec3 side = glm::cross(up, z);
  // When `up` is parallel to `forward` the cross product vanishes, so world x stands in.
  const Vec3 x = glm::dot(side, side) > 1e-12f ? glm::normalize(side) : Vec3(1, 0, 0);
  return glm::quat_cast(glm::mat3(x, glm::cross(z, x), z));
}

}  // namespace engine
