/*
 * Draws chance from two Mersenne Twisters, one for the rules of play and one for looks. Every
 * number comes through Bits, which picks the source anew at each draw by whether a ForLooks lives.
 */
#include "Engine/Core/Random.h"

#include <glm/geometric.hpp>
#include <random>

namespace engine::Random {
namespace {

int looksDepth = 0;

std::mt19937& Source(bool looks = looksDepth > 0) {
  static std::mt19937 forRules(std::random_device{}()), forLooks(std::random_device{}());
  return looks ? forLooks : forRules;
}

float Signed() { return Range(-1.0f, 1.0f); }

}  // namespace

void Seed(uint64_t seed) {
  const auto folded = static_cast<uint32_t>(seed ^ seed >> 32);
  Source(false).seed(folded);
  // The complement gives the two sources different seeds whatever the number is.
  Source(true).seed(~folded);
}

ForLooks::ForLooks() { ++looksDepth; }
ForLooks::~ForLooks() { --looksDepth; }

uint32_t Bits() { return static_cast<uint32_t>(Source()()); }

// The standard distributions differ between libraries; a seeded play must be the same everywhere.
int Range(int min, int max) {
  if (max <= min) return min;
  const auto span = static_cast<uint64_t>(int64_t{max} - min);
  // Scales 32 random bits to the span in 64-bit arithmetic: from 0 to 6, bits of 0x80000000 give
  // 3.
  return static_cast<int>(min + static_cast<int64_t>(Bits() * span >> 32));
}

float Range(float min, float max) { return min + (max - min) * Unit(); }

float Unit() { return static_cast<float>(Bits() >> 8) / 0xFFFFFF; }

Vec2 InsideUnitCircle() {
  while (true) {
    // Braces fix the order of the draws, x before y, which a seeded play needs.
    const Vec2 point{Signed(), Signed()};
    if (glm::dot(point, point) <= 1) return point;
  }
}

Vec3 InsideUnitSphere() {
  while (true) {
    const Vec3 point{Signed(), Signed(), Signed()};
    if (glm::dot(point, point) <= 1) return point;
  }
}

}  // namespace engine::Random
