#pragma once

#include <cstdint>
#include <span>
#include <vector>

#include "Engine/Particles/Effect.h"

// A particle is a formula of its age: nothing is stepped and nothing is stored, so pauses and long frames cannot bend
// an effect and any moment of it can be looked at.
namespace engine {

// All that decides what an effect shows. Lengths are design units from the effect's origin, y down.
struct EffectMoment {
  double now = 0;
  double stop = kForever;
  Vec2 target{300, 0};
  float width = 0;
  float wider = 1;  // the width asked for, over the width as drawn
  float more = 1;   // how many times its particles a wide emitter holds
  uint32_t seed = 0;
};

struct Particle {
  const EffectLayer* layer = nullptr;
  uint32_t layerKey = 0, number = 0;  // its chances come from these
  double birth = 0;
  float age = 0;
  float share = 0;  // of its life, eased
  float opacity = 1;
  float size = 0;
  Color color, core;
  bool behind = false;
  Vec2 position{};
  Vec2 right{}, down{};  // the sides of a picture or a ring's diameters
};

// Appends the particles of one layer, oldest first. `index` is the layer's place in its effect.
void AddParticles(const EffectLayer& layer, int index, const EffectMoment& moment, std::vector<Particle>& particles);

// The moment of the last birth, and that after which nothing is shown; either is `kForever` for what goes on.
double LastBirth(std::span<const EffectLayer> layers, double stop);
double EndTime(std::span<const EffectLayer> layers, double stop, float more);

// From 0 to 1: the same for the same particle on every machine and in every frame.
float Chance(uint32_t layerKey, uint32_t number, uint32_t salt);

}  // namespace engine
