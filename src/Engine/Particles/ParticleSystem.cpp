/*
 * Turns a clock, a stop time and a seed into particles, which are worked out afresh whenever they
 * are drawn, counted or searched for a flash. `Play` sets these values, `Advance` moves the clock
 * and notes where the node stood, and `Stop` fixes the moment from which closing layers run.
 * `Moment` packs them up with the widths and the target, and `Space` says how design units lie in
 * the world. Drawing happens in two passes, behind and in front, which share the same moment and
 * split the particles between them.
 */
#include "Engine/Particles/ParticleSystem.h"

#include <glm/geometric.hpp>
#include <glm/gtc/quaternion.hpp>

#include "Engine/Core/Time.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Particles/ParticleDrawing.h"
#include "Engine/Tree/Node.h"

namespace engine {

namespace {

// The particles of the layers that `wanted` picks. Systems take turns, so one list serves them all.
template <class Wanted>
std::span<const Particle> ParticlesOf(std::span<const EffectLayer> layers, const EffectMoment& moment, Wanted wanted) {
  // The returned span looks into this list, so it holds only until the next call; a loop over it
  // must not ask for particles again.
  static std::vector<Particle> particles;
  particles.clear();
  for (int i = 0; i < std::ssize(layers); ++i) {
    // The index counts skipped layers too, since it feeds the particles' chances: both drawing
    // passes must arrive at the same particles.
    if (wanted(layers[i])) AddParticles(layers[i], i, moment, particles);
  }
  return particles;
}

bool MayBeBehind(const EffectLayer& layer) { return layer.behind || layer.orbit; }

}  // namespace

REGISTER_CLASS(ParticleSystem);

void ParticleSystem::Describe(Class<ParticleSystem>& c) {
  c.Base<Renderer>();
  MEMBERS(effect, given, playOnAwake, simulationSpeed, unitsPerMetre, varies, carried, upright, backLayer,
          colorOverLifetime, scaleIsWidth, dampen, width, rate);
  c.AfterRead(&ParticleSystem::TakeWrittenRate);
  MEMBERS(Play, Stop);
}

ParticleSystem::ParticleSystem() : history(std::make_unique<OriginHistory>()) {}
ParticleSystem::~ParticleSystem() = default;

// The tuned copy counts only for the effect it was made from; after a change of `effect` the
// written layers show again.
std::span<const EffectLayer> ParticleSystem::Layers() const {
  if (!effect) return {};
  return tunedEffect == effect ? tuned : effect->layers;
}

void ParticleSystem::Play() {
  if (!effect || IsEmitting()) return;
  // Not from the general source of chance: how many sparks fly must not change what a seeded game does.
  static uint32_t plays = 0;
  seed = varies ? ++plays : 0;
  playing = true;
  stop = kForever;
  // The shifts belong to rate changes of the run before and would misplace births on a clock that
  // starts again.
  for (EffectLayer& layer : tuned) layer.rateShift = 0;
  Rewind();
}

// The history must reach back as far as the longest need: the longest life where particles die,
// the trail where they stay. Lives of 0.8 s beside a trail of 1.5 s ask for 1.5 s.
void ParticleSystem::SetTime(double seconds) {
  time = seconds;
  float remembered = 0;
  for (const EffectLayer& layer : Layers()) {
    remembered = std::max(remembered, layer.stay == EffectLayer::Stay::No ? layer.life.high : layer.trailSeconds);
  }
  history->Restart(remembered);
}

// The earlier stop wins: stopped at 2 s and again at 2.5 s, it stays at 2 s.
void ParticleSystem::Stop() {
  if (playing) stop = std::min(stop, time);
}

// `playing` falls first, so that `FlashFigure` finds no flash and takes back the colour it had
// set.
void ParticleSystem::Clear() {
  playing = false;
  FlashFigure();
}

void ParticleSystem::Advance(float seconds) {
  if (!playing) return;
  time += std::max(seconds, 0.0f);
  if (!carried) history->Record(time, GetNode().WorldPosition());
  FlashFigure();
}

bool ParticleSystem::IsEmitting() const { return playing && stop == kForever && time <= LastBirth(Layers(), stop); }

bool ParticleSystem::IsAlive() const { return playing && time < EndTime(Layers(), stop, Wider(Width())); }

bool ParticleSystem::IsLooping() const { return std::ranges::any_of(Layers(), &EffectLayer::IsEndless); }

int ParticleSystem::LiveCount() const {
  return playing ? static_cast<int>(ParticlesOf(Layers(), Moment(), [](auto&) { return true; }).size()) : 0;
}

void ParticleSystem::Enabled() {
  Renderer::Enabled();
  if (playOnAwake) Play();
}

void ParticleSystem::LateFrame() { Advance(Time::Delta() * simulationSpeed); }

void ParticleSystem::Disabled() {
  Renderer::Disabled();
  // Done while the figure is still known, or its flash could not be taken back.
  Clear();
  SetFigure(nullptr);
  target.reset();
  lent = nullptr;
}

void ParticleSystem::SetFigure(Node* node, float flashStrength) {
  // The old figure loses its flash before the pointer moves on; afterwards nobody would clear it.
  if (std::exchange(flashes, false)) SetFigureFlash(kClear);
  figure = node;
  figureFlashStrength = flashStrength;
  figureRenderer = node ? node->GetBelow<Renderer>() : nullptr;
}

// If several flash particles live, the last one sets the colour. When a flash ends, the clear
// colour is written once more and then nothing.
void ParticleSystem::FlashFigure() {
  if (!figure) return;
  Color color = kClear;
  const auto isFlash = [this](const EffectLayer& layer) {
    return playing && layer.kind == EffectLayer::Kind::FlashFigure;
  };
  for (const Particle& particle : ParticlesOf(Layers(), Moment(), isFlash)) {
    color = particle.color.WithAlpha(particle.color.a * particle.opacity * figureFlashStrength);
  }
  // Silent while it has nothing to say, so that another effect's flash shows.
  if (std::exchange(flashes, color.a > 0) || flashes) SetFigureFlash(color);
}

void ParticleSystem::SetFigureFlash(const Color& color) {
  if (!figure) return;
  figure->Visit([&color](Node& node) {
    for (const auto& component : node.Components()) {
      auto* renderer = dynamic_cast<Renderer*>(component.get());
      if (renderer && !dynamic_cast<ParticleSystem*>(renderer)) renderer->flash = color;
    }
  });
}

float ParticleSystem::Width() const {
  const float plain = width.value_or(effect ? effect->width / unitsPerMetre : 0);
  if (!scaleIsWidth) return plain;
  // The parent's x as the node sees it. With a scale of (3, 1, 1) and a quarter turn about z it
  // lies along the node's y, so the factor is 1, not 3.
  const Vec3 parentX = glm::conjugate(GetNode().LocalRotation()) * Vec3(1, 0, 0);
  return plain * glm::length(parentX * GetNode().LocalScale());
}

// With a drawn width of 200 units, 100 units per metre and 3 m asked for, this gives 1.5. Negative
// widths count as 0.
float ParticleSystem::Wider(float asked) const {
  if (!effect || effect->width <= 0 || asked == effect->width / unitsPerMetre) return 1;
  return std::max(asked, 0.0f) * unitsPerMetre / effect->width;
}

Placement ParticleSystem::Space() const {
  const Node& node = GetNode();
  // The parent's matrix leaves out the node's own scale, which here means only a width; the origin
  // is still the node's.
  Placement space((scaleIsWidth && node.Parent() ? *node.Parent() : node).WorldMatrix());
  space.origin = node.WorldPosition();
  if (scaleIsWidth && (node.LocalRotation() * Vec3(0, 0, 1)).z < 0) space.x = -space.x;  // it faces left
  if (upright) space = {space.origin, {glm::length(space.x), 0, 0}, {0, glm::length(space.y), 0}};
  // The minus turns the y of the design, which points down, into one that points up.
  return space.Scaled(1 / unitsPerMetre, -1 / unitsPerMetre);
}

// `wider` follows the shape and `more` the plain width, so a shape scale spreads the particles
// without adding any.
EffectMoment ParticleSystem::Moment() const {
  const float shape = ShapeScale().x;
  EffectMoment moment{.now = time,
                      .stop = stop,
                      .width = shape * unitsPerMetre,
                      .wider = Wider(shape),
                      .more = Wider(Width()),
                      .seed = seed};
  if (target) {
    const Placement space = Space();
    moment.target = space.Measure(*target - space.origin);
  }
  return moment;
}

// Without a figure or a back layer, order 5 means that the thing surrounded has 4, and the back
// part goes to 3.
std::optional<SortPlace> ParticleSystem::BackPlace() const {
  if (!playing || std::ranges::none_of(Layers(), MayBeBehind)) return std::nullopt;
  if (figureRenderer) return SortPlace{figureRenderer->sortingLayer, figureRenderer->sortingOrder - 1};
  // It is taken to stand one order before whatever it surrounds.
  return backLayer ? SortPlace{*backLayer, sortingOrder} : SortPlace{sortingLayer, sortingOrder - 2};
}

void ParticleSystem::Draw(Batch& batch, bool behind) const {
  if (!playing) return;
  const EffectMoment moment = Moment();
  const ParticleDrawing drawing{.batch = batch,
                                .space = Space(),
                                .moment = moment,
                                .history = *history,
                                .paint = FinalPaint(),
                                .overLife = colorOverLifetime.keys.empty() ? nullptr : &colorOverLifetime,
                                .given = GivenPicture(),
                                .alongShape = Vec3(GetNode().WorldMatrix()[2]) * shapeDepth};
  const auto onThisSide = [behind](const EffectLayer& layer) { return behind ? MayBeBehind(layer) : !layer.behind; };
  for (const Particle& particle : ParticlesOf(Layers(), moment, onThisSide)) {
    // Layers that orbit come through both passes, and here each of their particles is left to just
    // one.
    if (particle.behind == behind) drawing.Draw(particle);
  }
}

}  // namespace engine
