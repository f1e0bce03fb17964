#pragma once

#include <array>

#include "Engine/Core/Curve.h"
#include "Engine/Draw/Batch.h"
#include "Engine/Particles/Particles.h"

namespace engine {

// Where an effect's origin has been, so that what it threw off stays behind and its trail follows its way.
class OriginHistory {
 public:
  // It will reach back at least that many seconds.
  void Restart(float seconds);
  void Record(double time, const Vec3& position);
  // From where the origin is now to where it was then.
  Vec3 OffsetAt(double time, const Vec3& present) const;

 private:
  struct Sample {
    double time = 0;
    Vec3 position{};
  };
  static constexpr int kSamples = 48;

  const Sample& Back(int steps) const { return samples[(count - 1 - steps) % kSamples]; }

  std::array<Sample, kSamples> samples;
  int64_t count = 0;
  float interval = 0;
};

// Turns the particles of one effect into quads.
struct ParticleDrawing {
  void Draw(const Particle& particle) const;

  Batch& batch;
  Placement space;  // of the effect: design units, y down
  const EffectMoment& moment;
  const OriginHistory& history;
  Paint paint;               // applied over the particles' own colours
  const Gradient* overLife;  // multiplied into them; may be none
  const Sprite* given;       // may be none
  Vec3 alongShape;           // births are spread over this way

 private:
  Placement SpaceAt(double time) const;
  Ink InkOf(const Particle& particle, const Color& color, bool ownColors = false) const;
  void Ring(const Particle& particle, const Placement& place) const;
  void Beam(const Particle& particle, const Placement& place, const Ink& ink, const Sprite& sprite) const;
  void Trail(const Particle& particle, const Sprite& sprite) const;
};

}  // namespace engine
