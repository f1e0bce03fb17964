/*
 * Draws the particles of one effect as textured quads, and remembers the way of its origin. Draw
 * sorts out what is invisible, picks the space and the sprite, and hands over to Ring, Beam or
 * Trail, or draws a single picture. OriginHistory must be restarted and then fed with Record in
 * order of time; SpaceAt and Trail ask it where the origin was. InkOf combines a particle's
 * colours with those of the effect for all of these but the screen flash.
 */
#include "Engine/Particles/ParticleDrawing.h"

#include <glm/geometric.hpp>

namespace engine {

namespace {

constexpr int kRingCorners = 32;
constexpr int kTrailPieces = 12;
constexpr float kMostBeamTiles = 512;
// Separate salts keep the draws for place and for lightning apart; the latter count up from 20.
constexpr uint32_t kShapeSalt = 11, kJagSalt = 20;

// The whole picture, bleed included, in the middle of a square of one unit whose y runs down.
void DrawInSquare(Batch& batch, const Sprite& sprite, const Placement& square, const Ink& ink) {
  // Divided by the longer side: a picture of 128 by 64 fills 1 by 0.5 and keeps its proportions.
  const Vec2 size = sprite.drawn.Size() / std::max(sprite.drawn.width, sprite.drawn.height);
  batch.Quad(sprite, square.Scaled(1, -1), Rect::Around({0, 0}, size), ink);
}

// Pieces are drawn a little longer than they are, so that no gap opens where they bend.
void DrawPiece(Batch& batch, const Sprite& sprite, const Placement& place, Vec2 from, Vec2 to, float thickness,
               float longer, const Ink& ink) {
  const Vec2 way = to - from;
  const float length = glm::length(way);
  // Also guards the division below.
  if (length < 1e-3f) return;
  // Perpendicular to the way and as long as the piece is thick: a way of (30, 40) is 50 long, and
  // with thickness 10 this gives (-8, 6).
  const Vec2 across = Vec2(-way.y, way.x) * (thickness / length);
  DrawInSquare(batch, sprite, place.Inner((from + to) / 2.0f, way * longer, across), ink);
}

// The last point repeats the first exactly, thanks to the modulo, so callers may use i + 1 and the
// circle closes. The radius is one half, as the square is one unit wide.
const std::array<Vec2, kRingCorners + 1>& Circle() {
  static const auto circle = [] {
    std::array<Vec2, kRingCorners + 1> points;
    for (int i = 0; i <= kRingCorners; ++i) {
      const float angle = 2 * kPi * (i % kRingCorners) / kRingCorners;
      points[i] = Vec2(std::cos(angle), std::sin(angle)) / 2.0f;
    }
    return points;
  }();
  return circle;
}

}  // namespace

void OriginHistory::Restart(float seconds) {
  count = 0;
  // 48 samples have 47 gaps between them. The newest gap may still be short, so the other 46 must
  // cover the whole time.
  interval = seconds / (kSamples - 2);
}

void OriginHistory::Record(double time, const Vec3& position) {
  // The newest sample is the present, and is kept once it is far enough from the one before it.
  const bool keepsNewest = count < 2 || Back(0).time - Back(1).time >= interval;
  if (keepsNewest) ++count;
  samples[(count - 1) % kSamples] = {time, position};
}

Vec3 OriginHistory::OffsetAt(double time, const Vec3& present) const {
  if (count == 0 || time >= Back(0).time) return {0, 0, 0};
  const int oldest = static_cast<int>(std::min<int64_t>(count, kSamples)) - 1;
  for (int steps = 1; steps <= oldest; ++steps) {
    const Sample &before = Back(steps), &after = Back(steps - 1);
    // The first sample that is not later than `time` has a strictly later one after it, so the
    // division below is never by zero.
    if (before.time > time) continue;
    return Lerp(before.position, after.position,
                static_cast<float>((time - before.time) / (after.time - before.time))) -
           present;
  }
  // Further back than the history reaches, the oldest sample stands in.
  return Back(oldest).position - present;
}

// Just the origin is taken from the past; the axes are those of now.
Placement ParticleDrawing::SpaceAt(double time) const {
  return {space.origin + history.OffsetAt(time, space.origin), space.x, space.y};
}

// A drawing's black takes `color` and its white the particle's core.
Ink ParticleDrawing::InkOf(const Particle& particle, const Color& color, bool ownColors) const {
  // The tint holds the difference between core and colour, and the light holds the colour: for 0.8
  // and 1.0, black gives 0.8 and white gives 0.2 more.
  Paint own{.tint = ownColors ? kWhite : particle.core - color,
            .light = ownColors ? kClear : color,
            .glow = particle.layer->glow ? 1.0f : 0.0f};
  // The subtraction also changed the alpha, so it is set afterwards.
  own.tint.a = color.a * particle.opacity;
  if (overLife) own = own.Then({.tint = overLife->Evaluate(particle.share)});
  return own.Then(paint);
}

void ParticleDrawing::Draw(const Particle& particle) const {
  using Kind = EffectLayer::Kind;
  const EffectLayer& layer = *particle.layer;
  // A flash of the figure draws nothing here.
  if (particle.color.a * particle.opacity < 0.01f || particle.size < 0.5f || layer.kind == Kind::FlashFigure) return;
  if (layer.kind == Kind::FlashScreen) {
    return batch.Cover(particle.color.WithAlpha(particle.color.a * particle.opacity * paint.tint.a));
  }

  // What lasts goes along; what is thrown off stays where it was born.
  Placement place = layer.stay == EffectLayer::Stay::No ? SpaceAt(particle.birth) : space;
  // Drawn from the layer's key and the particle's number, as Draw keeps no state between frames.
  if (layer.wide) place.origin += alongShape * Chance(particle.layerKey, particle.number, kShapeSalt);
  if (layer.kind == Kind::Ring) return Ring(particle, place.Inner(particle.position, particle.right, particle.down));

  const size_t frames = layer.parts.size();
  // The parts follow one another over the life: of four, a share of 0.5 shows the third. At 1 the
  // index would be 4, so it is held at the last. There must be at least one part, which
  // LayerReader provides.
  const EffectLayer::Part& part = layer.parts[std::min(static_cast<size_t>(particle.share * frames), frames - 1)];
  const Sprite* sprite = part.given ? given : part.sprite;
  if (!sprite) return;
  if (layer.kind == Kind::Trail) return Trail(particle, *sprite);

  const Ink ink = InkOf(particle, particle.color, part.ownColors);
  if (layer.kind == Kind::Beam) return Beam(particle, place, ink, *sprite);
  DrawInSquare(batch, *sprite, place.Inner(particle.position, particle.right, particle.down), ink);
}

void ParticleDrawing::Ring(const Particle& particle, const Placement& place) const {
  const float thick = Clamp01(particle.layer->thick.At(particle.share));
  // The cap at a quarter of the thickness keeps the radii below in rising order, even for small
  // rings.
  const float soft = std::min(1.5f / particle.size, thick * 0.25f);  // about a pixel, in place of smoothing
  const Color core = particle.core.WithAlpha(particle.color.a);
  // With core and colour equal the tint has no colour of its own, and the white sprite takes just
  // this one.
  const auto flat = [&](const Color& color) {
    Particle plain = particle;
    plain.core = color;
    return InkOf(plain, color);
  };
  const struct {
    float radius;
    Ink ink;
  } bands[] = {{1 - thick, flat(particle.color.WithAlpha(0))},
               {1 - thick * 0.35f, flat(particle.color)},
               {1 - thick * 0.25f, flat(core)},
               {1 - soft, flat(core)},
               {1 + soft, flat(core.WithAlpha(0))}};

  const Sprite& white = Sprite::White();
  const auto& circle = Circle();
  for (size_t band = 1; band < std::size(bands); ++band) {
    const auto corner = [&](int i, size_t of) {
      return Corner{place.At(circle[i] * bands[of].radius), {0, 0}, bands[of].ink};
    };
    for (int i = 0; i < kRingCorners; ++i) {
      batch.Shape(white, {corner(i, band - 1), corner(i + 1, band - 1), corner(i + 1, band), corner(i, band)});
    }
  }
}

void ParticleDrawing::Beam(const Particle& particle, const Placement& place, const Ink& ink,
                           const Sprite& sprite) const {
  const EffectLayer& layer = *particle.layer;
  // Across the width, the beam is centred on the particle at full reach and grows from its left
  // end.
  const Vec2 start = particle.position - Vec2(layer.acrossWidth ? moment.width / 2 : 0, 0);
  const Vec2 way = (layer.acrossWidth ? Vec2(moment.width, 0) : moment.target - start) * layer.reach.At(particle.share);
  const float length = glm::length(way);
  // Written so that a length that is not a number also returns. The upper bound limits the number
  // of pieces, the lower one guards the division by length.
  if (!(length >= 2 && length <= kMostBeamTiles * layer.tile)) return;

  // Lightning takes a new course twenty times a second.
  uint32_t salt = kJagSalt + static_cast<uint32_t>(particle.age * 20) * 50;
  Vec2 last = start;
  const auto drawTo = [&](float t) {
    // The end point is not shifted, so the beam meets its target.
    const float aside = t < 1 ? layer.jag * (Chance(particle.layerKey, particle.number, ++salt) * 2 - 1) : 0;
    // The sag is a parabola that is zero at both ends: 30 gives 22.5 at a quarter of the way and
    // 30 in the middle.
    const Vec2 next = start + way * t + Vec2(-way.y, way.x) * (aside / length) + Vec2(0, layer.sag * 4 * t * (1 - t));
    DrawPiece(batch, sprite, place, last, next, particle.size,
              layer.jag != 0   ? 1.12f
              : layer.sag != 0 ? 1.02f
                               : 1,
              ink);
    last = next;
  };
  const float flown = layer.flow * particle.age / layer.tile;
  // Joints wander along the beam by the fraction of a tile flown: a flow of 32, a tile of 64 and
  // an age of 3 give 1.5 tiles, so the first joint is at 32. Joints within one unit of an end are
  // left out, as they would make slivers.
  for (float at = (flown - std::floor(flown)) * layer.tile; at < length - 1; at += layer.tile) {
    if (at > 1) drawTo(at / length);
  }
  drawTo(1);
}

void ParticleDrawing::Trail(const Particle& particle, const Sprite& sprite) const {
  const EffectLayer& layer = *particle.layer;
  // The point where the origin was some pieces ago, in the effect's present space. With 0.6
  // seconds of trail, piece 3 ends 0.15 seconds back, or at the oldest sample if the history is
  // shorter.
  const auto pointAt = [&](int piece) {
    return space.Measure(history.OffsetAt(moment.now - layer.trailSeconds * piece / kTrailPieces, space.origin));
  };
  // From the tail to the head, so that newer pieces lie on top. Size and colour are read along the
  // trail, not over the particle's life. While the origin rests the pieces have no length and
  // DrawPiece skips them.
  for (int piece = kTrailPieces - 1; piece >= 0; --piece) {
    const float share = (piece + 0.5f) / kTrailPieces;
    DrawPiece(batch, sprite, space, pointAt(piece), pointAt(piece + 1), layer.size.At(share), 1.15f,
              InkOf(particle, layer.color.At(share)));
  }
}

}  // namespace engine
