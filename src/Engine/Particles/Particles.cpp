/*
 * Works out which particles of a layer exist at a given moment and how each one looks, without
 * keeping anything between calls. `AddParticles` sets up a player for one layer, which finds the
 * birth numbers that may still be alive, either from a steady rate or from bursts. Each number
 * then yields its birth time, its chances and, through closed formulas of its age, its place, size
 * and sides. `LastBirth` and `EndTime` answer from the same layer values when births and pictures
 * end.
 */
#include "Engine/Particles/Particles.h"

namespace engine {

namespace {

constexpr float kComes = 0.2f, kGoes = 0.18f;  // seconds in which a lasting picture appears and leaves
constexpr int kMostOfALayer = 2000;            // whatever rate or width is asked for
constexpr float kTurn = 2 * kPi;

// Which of a particle's chances decides what.
enum Salt : uint32_t { kLife, kVary, kAngle, kAround, kSpeed, kAreaX, kAreaY, kSway, kTurned, kSpin, kFlip };

// Halfway, at t = 0.5, In gives 0.25, Out 0.75 and Snap 0.9375.
float Eased(EffectLayer::Ease ease, float t) {
  const float left = 1 - t;
  switch (ease) {
    case EffectLayer::Ease::In: return t * t;
    case EffectLayer::Ease::Out: return 1 - left * left;
    case EffectLayer::Ease::Snap: return 1 - left * left * left * left;
    case EffectLayer::Ease::Linear: break;
  }
  return t;
}

// How far a speed and a steady pull have carried something against drag, for each unit of them.
struct Flight {
  // The exact solution of motion under drag, so any age can be asked for directly. Without drag
  // the formulas would divide by 0, and the plain ones apply: at age 2 both a speed and a pull of
  // 1 have carried it 2.
  Flight(float drag, float age)
      : slowed(drag == 0 ? 1 : std::exp(-drag * age)),
        bySpeed(drag == 0 ? age : (1 - slowed) / drag),
        byPull(drag == 0 ? age * age / 2 : (age - bySpeed) / drag) {}

  // The order matters: members are initialised as declared, and each uses the one before it.
  float slowed, bySpeed, byPull;
};

bool HoldsMore(const EffectLayer& layer) { return layer.wide && layer.area != Vec2(0); }

int CountOf(const EffectLayer& layer, float more) {
  if (more == 1 || !HoldsMore(layer) || layer.rate) return layer.count;
  // Rounded to the nearest and at least 1: 5 particles at 1.5 times the width become 8. Layers
  // with a rate are left out above because `Stream` multiplies the rate instead.
  return static_cast<int>(std::clamp(layer.count * more + 0.5f, 1.0f, float{kMostOfALayer}));
}

// One layer at one moment. An emitter that is made wider holds more; a single picture is stretched.
class LayerPlayer {
 public:
  // Each seed has 64 keys to itself, so the layers of one play share no chances with those of the
  // next as long as an effect has at most 64. A layer with `onStop` counts its delay from the stop
  // and is not ended by it.
  LayerPlayer(const EffectLayer& layer, int index, const EffectMoment& moment, std::vector<Particle>& particles)
      : layer(layer),
        moment(moment),
        particles(particles),
        key(index + moment.seed * 64),
        more(HoldsMore(layer) ? moment.more : 1),
        spread(HoldsMore(layer) ? moment.wider : 1),
        stretched(layer.wide && !HoldsMore(layer) ? moment.wider : 1),
        count(CountOf(layer, moment.more)),
        start(layer.delay + (layer.onStop ? moment.stop : 0)),
        stop(layer.onStop ? kForever : moment.stop),
        at(layer.atTarget ? moment.target : layer.at) {}

  void Play() {
    if (start <= moment.now) layer.rate ? Stream() : Bursts();
  }

 private:
  void Stream() {
    const double rate = *layer.rate * more, last = std::min({moment.now, stop, start + layer.lasts});
    if (!(rate > 0) || last < start) return;
    // Particle n is born at start + (n - rateShift) / rate. With a rate of 10, lives of 1 s and no
    // shift, the moment 3 s needs the numbers 20 to 30; `Add` drops number 20, whose life is just
    // over.
    const double newest = std::floor((last - start) * rate + layer.rateShift);
    const double oldest = std::ceil(std::max(0.0, moment.now - layer.life.high - start) * rate + layer.rateShift);
    // If there are too many, the oldest are left out.
    for (double n = std::max(oldest, newest - kMostOfALayer); n <= newest; ++n) {
      // A shift can make n negative, and only by way of a signed integer does that wrap to a
      // defined number.
      Add(static_cast<uint32_t>(static_cast<int64_t>(n)), start + (n - layer.rateShift) / rate);
    }
  }

  void Bursts() {
    const bool repeats = layer.every > 0;
    const double longest = layer.life.high + (count - 1) * layer.apart;
    // Skips the rounds whose last particle must be dead: with a round every 2 s, lives of 1 s and
    // a moment of 7 s, it begins at round 3.
    for (int64_t round = repeats ? std::max(0.0, (moment.now - longest - start) / layer.every) : 0;; ++round) {
      const double begins = start + round * layer.every;
      // The first round comes even if the stop was earlier than its start; later rounds must begin
      // before the stop.
      if (begins > moment.now || (round > 0 && (begins >= stop || !repeats))) return;
      for (int i = 0; i < count && begins + i * layer.apart <= moment.now; ++i) {
        // Numbers run on from round to round, and their remainder by `count` gives the place
        // within the burst.
        Add(static_cast<uint32_t>(round * count + i), begins + i * layer.apart);
      }
    }
  }

  float Draw(const Spread& range, uint32_t number, Salt salt) const {
    return range.low == range.high ? range.low : range.At(Chance(key, number, salt));
  }

  void Add(uint32_t number, double birth) {
    const float age = static_cast<float>(moment.now - birth), life = Draw(layer.life, number, kLife);
    float share = age / life, opacity = 1, grown = 1;
    if (layer.stay == EffectLayer::Stay::No) {
      // Written this way round, it also drops a particle whose life is 0.
      if (!(age < life)) return;
    } else {
      // `back` runs from -1 to 0 as the picture appears. The growth formula below then goes from 0
      // past 1 and back to 1, and on to 1.15 while it leaves.
      const float come = std::min(age / kComes, 1.0f), back = come - 1;
      const float left = 1 - static_cast<float>(std::max(0.0, moment.now - moment.stop)) / kGoes;
      if (left <= 0) return;
      // A lasting picture runs through its curves again with each life: age 2.5 with a life of 1
      // gives 0.5.
      share -= std::floor(share);
      opacity = std::min(1.0f, 2 * come) * left;
      // It shoots over, settles, and lets go at the end.
      if (layer.stay == EffectLayer::Stay::Grow)
        grown = (1 + (2.7f * back + 1.7f) * back * back) * (1.15f - 0.15f * left);
    }

    share = Eased(layer.ease, share);
    Particle& particle = particles.emplace_back(Particle{
        .layer = &layer,
        .layerKey = key,
        .number = number,
        .birth = birth,
        .age = age,
        .share = share,
        .opacity = opacity,
        .size = layer.size.At(share) * (1 + Draw({-layer.vary, layer.vary}, number, kVary)) * grown,
        .color = layer.color.At(share),
        .core = layer.core.At(share),
        .behind = layer.behind,
        .position = at,
    });
    // Other kinds stay at the layer's place and have no sides.
    if (layer.kind == EffectLayer::Kind::Picture || layer.kind == EffectLayer::Kind::Ring) Fly(particle);
  }

  Vec2 Birthplace(uint32_t number) const {
    // Steps of the golden section fill the area evenly, but never in step.
    const double golden = number * 0.618034 + Chance(key, 0, kAreaX) + Chance(key, number, kAreaX) * 0.2;
    // A row of 4 stands at 0.125, 0.375, 0.625 and 0.875 of the width.
    const float spot = layer.row ? (number % count + 0.5f) / count : static_cast<float>(golden - std::floor(golden));
    return {layer.area.x * spread * (spot - 0.5f) + layer.edge * moment.width / 2 + layer.sides * (number % 2 ? 1 : -1),
            layer.area.y * (Chance(key, number, kAreaY) - 0.5f)};
  }

  void Fly(Particle& particle) const {
    const uint32_t number = particle.number;
    const float age = particle.age;
    // Those of one burst share the circle.
    const float angle = layer.angle.At((number % count + Chance(key, number, kAngle)) / count) * kDegToRad;
    const Vec2 heading(std::cos(angle), std::sin(angle));
    const float thrown = Draw(layer.speed, number, kSpeed);
    // Only the excess is dampened: thrown at 300 with a limit of 200 and a dampen of 0.5, it flies
    // at 250.
    const float speed = thrown - std::max(0.0f, thrown - layer.speedLimit) * layer.dampen;
    const Flight flight(layer.drag, age);

    Vec2 place = Birthplace(number) + heading * (Draw(layer.around, number, kAround) + speed * flight.bySpeed);
    place.y += layer.gravity * flight.byPull;
    if (layer.sway.x != 0)
      place.x += layer.sway.x * std::sin(kTurn * (layer.sway.y * age + Chance(key, number, kSway)));
    float size = particle.size;
    if (layer.orbit) {
      const float round = kTurn * (layer.orbit->z * age + static_cast<float>(number % count) / count);
      // Since y points down, a positive value is the lower, nearer half: larger by up to a fifth,
      // and in front unless the whole layer is behind.
      const float near = std::sin(round);
      place += Vec2(layer.orbit->x * std::cos(round), layer.orbit->y * near);
      size *= 1 + 0.2f * near;
      particle.behind |= near < 0;
    }
    // `at` is taken off because `position` already holds it. With a home of 2, half the share
    // covers a quarter of the gap, and the full share all of it.
    if (layer.home > 0) place += (moment.target - at - place) * std::pow(particle.share, layer.home);

    // The derivative of the flight above; sway, orbit and the way home do not turn the picture.
    const Vec2 velocity = heading * speed * flight.slowed + Vec2(0, layer.gravity * flight.bySpeed);
    const float turn = layer.along
                           ? std::atan2(velocity.y, velocity.x)
                           : (Draw(layer.turn, number, kTurned) + Draw(layer.spin, number, kSpin) * age) * kDegToRad;
    const float tumble = layer.flip ? std::cos(kTurn * Draw(*layer.flip, number, kFlip) * age) : 1;
    // One side is multiplied and the other divided by it, so stretching keeps the area.
    const float stretch = layer.stretch.At(particle.share), cos = std::cos(turn), sin = std::sin(turn);
    const Vec2 ground(1, layer.flat);
    particle.position += place * ground;
    // The width is the field's, not the picture's: a whirl turns inside its oval.
    const Vec2 frame = ground * Vec2(stretched, 1);
    particle.right = Vec2(cos, sin) * frame * (size * stretch * layer.widen * tumble);
    particle.down = Vec2(-sin, cos) * frame * (size / stretch);
  }

  const EffectLayer& layer;
  const EffectMoment& moment;
  std::vector<Particle>& particles;
  const uint32_t key;
  const float more, spread, stretched;
  const int count;
  const double start, stop;
  const Vec2 at;
};

double LastBirthOf(const EffectLayer& layer, double stop, float more) {
  const double start = layer.delay + (layer.onStop ? stop : 0);
  if (layer.rate) return layer.onStop ? start + layer.lasts : std::min(stop, start + layer.lasts);
  // The particles of a burst follow each other: 5 of them, 0.1 s apart and starting at 1 s, end
  // with a birth at 1.4 s.
  return std::max(start, layer.IsEndless() ? stop : 0) + (CountOf(layer, more) - 1) * layer.apart;
}

}  // namespace

// Unsigned products wrap by design and mix the bits. Rounding to float can give exactly 1.
float Chance(uint32_t layerKey, uint32_t number, uint32_t salt) {
  uint32_t bits = layerKey * 0x9E3779B1 + number * 0x85EBCA77 + salt * 0xC2B2AE3D + 0x27D4EB2F;
  bits = (bits ^ bits >> 15) * 0x2C1B3C6D;
  bits = (bits ^ bits >> 12) * 0x297A2D39;
  return static_cast<float>(bits ^ bits >> 15) * 0x1p-32f;
}

void AddParticles(const EffectLayer& layer, int index, const EffectMoment& moment, std::vector<Particle>& particles) {
  // A count of 0 turns off layers with a rate too, and keeps the remainders by `count` from
  // dividing by zero.
  if (layer.count > 0) LayerPlayer(layer, index, moment, particles).Play();
}

double LastBirth(std::span<const EffectLayer> layers, double stop) {
  double last = 0;
  for (const EffectLayer& layer : layers) {
    if (!layer.onStop || stop != kForever) last = std::max(last, LastBirthOf(layer, stop, 1));
  }
  return last;
}

double EndTime(std::span<const EffectLayer> layers, double stop, float more) {
  double end = 0;
  for (const EffectLayer& layer : layers) {
    if (layer.onStop && stop == kForever) continue;
    const bool stays = layer.stay != EffectLayer::Stay::No;
    // What stays ends a fixed time after the stop, whatever its life; the rest ends when the last
    // one born has lived the longest life.
    end = std::max(end, stays ? stop + kGoes : LastBirthOf(layer, stop, more) + layer.life.high);
  }
  return end;
}

}  // namespace engine
