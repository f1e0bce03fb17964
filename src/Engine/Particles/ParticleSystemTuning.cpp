// The emitter values of ParticleSystem. Each change is reckoned from the effect as it was written, so that any number
// of them leaves no trace but the last.
#include "Engine/Particles/ParticleSystem.h"

#include <utility>

namespace engine {

namespace {

using Layer = EffectLayer;

bool Any(const Layer&) { return true; }
bool Streams(const Layer& layer) { return layer.rate.has_value(); }
// A rate takes precedence over a count, as it does when the layer is played; a lone particle is no
// burst to be scaled.
bool Bursts(const Layer& layer) { return !layer.rate && layer.count > 1; }
bool Flies(const Layer& layer) { return layer.speed.high != 0; }
bool Dies(const Layer& layer) { return layer.stay == Layer::Stay::No; }

float Largest(const Layer& layer) { return std::ranges::max(layer.size.values); }

bool HasWide(std::span<const Layer> layers) { return std::ranges::any_of(layers, &Layer::wide); }

// Once any layer is wide, the others are passed over, even if that leaves nothing to find.
const Layer* First(std::span<const Layer> layers, bool (*has)(const Layer&)) {
  const bool onlyWide = HasWide(layers);
  const auto found = std::ranges::find_if(layers, [&](const Layer& l) { return (l.wide || !onlyWide) && has(l); });
  return found == layers.end() ? nullptr : &*found;
}

// `own` changed as `first` must change to become `wanted`.
float InProportion(float own, float first, float wanted) {
  // With 20 here, 40 in the first and 60 wanted, this gives 30. A first value of 0 has no ratio,
  // so the wanted value is taken as it is.
  return first == 0 || own == first ? wanted : own * wanted / first;
}

Spread InProportion(Spread own, Spread first, Spread wanted) {
  const float low = InProportion(own.low, first.low, wanted.low),
              high = InProportion(own.high, first.high, wanted.high);
  // The ends are scaled apart and may cross: {4, 5} against a first {1, 5} with {2, 5} wanted
  // gives 8 and 5, which become {5, 8}.
  return {std::min(low, high), std::max(low, high)};
}

}  // namespace

// Calls `change(layer, as it was written, the first such layer as it was written)`.
template <class Change>
void ParticleSystem::Tune(bool (*has)(const Layer&), Change change) {
  const Layer* first = effect ? First(effect->layers, has) : nullptr;
  if (!first) return;
  // The copy is made only when the effect is a new one, so that changes of different values add up
  // on the same layers.
  if (std::exchange(tunedEffect, effect) != effect) tuned = effect->layers;
  const bool onlyWide = HasWide(effect->layers);
  for (size_t i = 0; i < tuned.size(); ++i) {
    const Layer& written = effect->layers[i];
    // The written layer is asked, not the tuned one: a speed once set to 0 can still be raised
    // again.
    if ((written.wide || !onlyWide) && has(written)) change(tuned[i], written, *first);
  }
}

const Layer* ParticleSystem::Tuned(bool (*has)(const Layer&)) const {
  const Layer* first = effect ? First(effect->layers, has) : nullptr;
  // Tuned and written layers have the same order, so the place found in one serves in the other.
  return first ? &Layers()[first - effect->layers.data()] : nullptr;
}

Vec3 ParticleSystem::ShapeScale() const { return {shapeWidth.value_or(Width()), 1, shapeDepth}; }

// From here on `SetWidth` alters only how many particles there are, no longer how wide they
// spread. The y is not used.
void ParticleSystem::SetShapeScale(const Vec3& scale) {
  shapeWidth = scale.x;
  shapeDepth = scale.z;
}

void ParticleSystem::TakeWrittenRate() {
  if (rate) SetRate(*rate);
}

float ParticleSystem::Rate() const {
  const Layer* layer = Tuned(Streams);
  return layer ? static_cast<float>(*layer->rate) : 0;
}

void ParticleSystem::SetRate(float perSecond) {
  Tune(Streams, [&](Layer& layer, const Layer& written, const Layer& first) {
    const double wanted = InProportion(*written.rate, *first.rate, std::max(perSecond, 0.0f));
    const double running = playing && !layer.onStop ? std::max(0.0, time - layer.delay) : 0;
    // Keeps the running birth number steady across the change, so it needs the old rate and must
    // come before the next line. After 2 s at 10 a second the number is 20; at 30 the shift
    // becomes 2 * (10 - 30) = -40, and 2 * 30 - 40 is 20 again.
    layer.rateShift = running > 0 ? layer.rateShift + running * (*layer.rate - wanted) : 0;
    layer.rate = wanted;
  });
}

Spread ParticleSystem::BurstCount() const {
  const Layer* layer = Tuned(Bursts);
  const float count = layer ? static_cast<float>(layer->count) : 0;
  return burst.value_or(Spread{count, count});
}

void ParticleSystem::SetBurstCount(int fewest, int most) {
  constexpr float kMost = 2000;
  burst = Spread{static_cast<float>(fewest), static_cast<float>(most)};
  // The pick is made now and hangs on the seed alone, so the same seed and range give the same
  // count.
  const float count = std::round(burst->At(Chance(seed, 0, 0)));
  // A count of 0 is allowed and silences the layer, since `AddParticles` skips it.
  Tune(Bursts, [&](Layer& layer, const Layer& written, const Layer& first) {
    layer.count =
        static_cast<int>(std::clamp(std::round(InProportion(written.count, first.count, count)), 0.0f, kMost));
  });
}

float ParticleSystem::StartSize() const {
  const Layer* layer = Tuned(Any);
  return layer ? Largest(*layer) / unitsPerMetre : 0;
}

void ParticleSystem::SetStartSize(float size) {
  Tune(Any, [&](Layer& layer, const Layer& written, const Layer& first) {
    // Each value of the curve is measured against the first layer's largest: with sizes 10 and 40
    // and 80 units wanted, they become 20 and 80.
    for (size_t i = 0; i < written.size.values.size(); ++i) {
      layer.size.values[i] = InProportion(written.size.values[i], Largest(first), size * unitsPerMetre);
    }
  });
}

Spread ParticleSystem::StartSpeed() const {
  const Layer* layer = Tuned(Flies);
  return layer ? layer->speed * (1 / unitsPerMetre) : Spread{};
}

void ParticleSystem::SetStartSpeed(Spread speed) {
  Tune(Flies, [&](Layer& layer, const Layer& written, const Layer& first) {
    layer.speed = InProportion(written.speed, first.speed, speed * unitsPerMetre);
  });
}

Spread ParticleSystem::StartLifetime() const {
  const Layer* layer = Tuned(Dies);
  return layer ? layer->life : Spread{};
}

void ParticleSystem::SetStartLifetime(Spread seconds) {
  Tune(Dies, [&](Layer& layer, const Layer& written, const Layer& first) {
    layer.life = InProportion(written.life, first.life, seconds);
  });
}

float ParticleSystem::SpeedLimit() const {
  const Layer* layer = Tuned(Flies);
  return layer ? layer->speedLimit / unitsPerMetre : 0;
}

void ParticleSystem::SetSpeedLimit(float speed) {
  // `dampen` is copied along with the limit, so it has to be set before this call.
  Tune(Flies, [&](Layer& layer, auto&, auto&) {
    layer.speedLimit = speed * unitsPerMetre;
    layer.dampen = dampen;
  });
}

float ParticleSystem::SizeX() const {
  const Layer* layer = Tuned(Any);
  return layer ? layer->widen : 1;
}

void ParticleSystem::SetSizeX(float factor) {
  // One factor for all layers concerned, not in proportion, as it already multiplies each
  // picture's own width.
  Tune(Any, [&](Layer& layer, auto&, auto&) { layer.widen = factor; });
}

}  // namespace engine
