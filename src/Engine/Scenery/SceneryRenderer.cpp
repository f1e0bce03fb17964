/*
 * Draws a Scenery into a batch from back to front: sky, back layers, spots, front layers, with
 * `side` choosing which part. Submit finds the rectangle of the scenery's plane that the camera
 * sees, renews the light when the hour has changed, and hands the rest on in a View. That
 * rectangle sets the width of gradients and decides which copies of a layer are drawn. Drift, spin
 * and sway are computed from Now() at every draw, so no motion is stored between frames.
 */
#include "Engine/Scenery/SceneryRenderer.h"

#include <cmath>

#include "Engine/Core/Time.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Draw/Batch.h"
#include "Engine/Particles/ParticleDrawing.h"
#include "Engine/Tree/Node.h"

namespace engine {
namespace {

constexpr float kSkyTop = 480;  // the upper edge of a 4:3 screen
constexpr double kWaveSeconds = 1.6;
// Bounds the work when a camera that is very far away sees a layer again and again.
constexpr float kMostCopies = 16;

// The box around what the camera sees of a plane that faces it; none when it sees the plane from the edge.
std::optional<Rect> SeenOf(const Placement& place, const Mat4& worldToClip) {
  constexpr float kStep = 1000;  // long, to keep the floats' precision
  const auto clip = [&](float x, float y) {
    const Vec4 point = worldToClip * Vec4(place.At(x, y), 1);
    return Vec2(point) / point.w;
  };
  // A point (x, y) of the plane lands at origin + x * u + y * v in clip space.
  const Vec2 origin = clip(0, 0), u = (clip(kStep, 0) - origin) / kStep, v = (clip(0, kStep) - origin) / kStep;
  const float determinant = u.x * v.y - u.y * v.x;
  // Also refuses infinity and NaN, which a point with w = 0 can cause.
  if (!std::isnormal(determinant)) return std::nullopt;

  // Solves origin + x * u + y * v = 0 for the point in the middle of the view.
  const Vec2 center = Vec2(origin.y * v.x - origin.x * v.y, origin.x * u.y - origin.y * u.x) / determinant;
  // Half the size of the box around the clip square from -1 to 1, taken back to the plane: u =
  // (0.01, 0) and v = (0, 0.02) give (100, 50), a view of 200 by 100.
  const Vec2 half = Vec2(std::abs(v.x) + std::abs(v.y), std::abs(u.x) + std::abs(u.y)) / std::abs(determinant);
  // A perspective camera that is shaken sees a trapezium, whose corners reach beyond that box.
  const bool isTilted = worldToClip[0][3] != 0 || worldToClip[1][3] != 0;
  return Rect::Around(center, half * (isTilted ? 2.4f : 2.f));
}

// Doubles, because the game may run for days.
float Travelled(double now, float speed, float round) {
  // The remainder keeps the sign of the way: -150 in rounds of 100 gives -50. With a round of 0
  // the way grows without end.
  const double way = speed * now;
  return static_cast<float>(round > 0 ? std::fmod(way, round) : way);
}

}  // namespace

struct SceneryRenderer::View {
  // From the top down.
  void Gradient(std::span<const Scenery::Row> rows, const Paint& over) const {
    for (size_t i = 1; i < rows.size(); ++i) {
      // Skips bands without height or upside down. DrawSky counts on this when the view ends below
      // kSkyTop.
      if (rows[i].y >= rows[i - 1].y) continue;
      const Ink upper(Paint{.tint = rows[i - 1].color}.Then(over)), lower(Paint{.tint = rows[i].color}.Then(over));
      batch.Shape(Sprite::White(), {{{place.At(seen.x, rows[i].y), {0, 0}, lower},
                                     {place.At(seen.XMax(), rows[i].y), {1, 0}, lower},
                                     {place.At(seen.XMax(), rows[i - 1].y), {1, 1}, upper},
                                     {place.At(seen.x, rows[i - 1].y), {0, 1}, upper}}});
    }
  }

  void Picture(const Scenery::Layer& layer, Vec2 at, float turn, const Ink& ink) const {
    const Vec2 along = Vec2(std::cos(turn * kDegToRad), std::sin(turn * kDegToRad)) * layer.scale;
    // The second axis is the first turned by 90 degrees. Flipping negates only the first, which
    // mirrors the picture and leaves its upright axis as it was.
    const Placement own = place.Inner(at, layer.flip ? -along : along, {-along.y, along.x});
    for (const Sprite* tile : layer.tiles) {
      if (batch.Shows(own, tile->DrawnAboutPivot())) batch.Picture(*tile, own, ink);
    }
  }

  // With the camera at 100, depth 0 shifts by 100 and keeps up with it, 0.5 shifts by 50, and 1
  // stays on the ground. A scroll of 40 moves depth 1 by -40 and depth 0 not at all.
  float ShiftAt(float depth) const { return camera * (1 - depth) - scroll * depth; }

  Batch& batch;
  Placement place;
  Rect seen;
  Paint paint;
  float camera, scroll;
};

void SceneryRenderer::Change::Describe(Class<Change>& c) { MEMBERS(layer, move, turn, hidden); }

DESCRIBE(SceneryRenderer, Renderer, scenery, hour, scroll, followsCamera, look, side, unitsPerMetre, changes);

double SceneryRenderer::Now() const { return Time::Now(); }

void SceneryRenderer::Submit(Batch& batch) {
  if (!scenery) return;
  // From here on lengths are design units: at 100 units per metre, one unit is 0.01 of the node's
  // own.
  const Placement place = Placement(GetNode().WorldMatrix()).Scaled(1 / unitsPerMetre, 1 / unitsPerMetre);
  const std::optional<Rect> seen = SeenOf(place, batch.WorldToClip());
  if (!seen) return;
  // lightHour is empty at first, so the first drawing always fetches the light.
  if (lightHour != hour) light = Daylight::At(*(lightHour = hour));

  const View view{batch, place, *seen, FinalPaint(), followsCamera ? seen->Center().x : 0, scroll};
  const auto drawLayers = [&](bool front) {
    for (const Scenery::Layer& layer : scenery->layers) {
      if (layer.front == front && (layer.look < 0 || layer.look == look)) DrawLayer(view, layer);
    }
  };
  // Side::Both passes this test and the one below, and so draws everything in one go.
  if (side != Side::Front) {
    static const std::string sky = "sky";
    if (scenery->horizon && !ChangeOf(sky).hidden) DrawSky(view);
    drawLayers(false);
    DrawSpots(view);
  }
  if (side != Side::Back) drawLayers(true);
}

void SceneryRenderer::DrawSky(const View& view) const {
  const auto [top, middle, low] = scenery->SkyIn(light);
  const float horizon = *scenery->horizon;
  // The outer rows carry the end colours to the edges of the view. With the horizon at 80, the
  // middle colour lies at 280.
  const Scenery::Row rows[] = {
      {view.seen.YMax(), top}, {kSkyTop, top}, {(kSkyTop + horizon) / 2, middle}, {horizon, low}, {view.seen.y, low}};
  view.Gradient(rows, view.paint);
}

void SceneryRenderer::DrawLayer(const View& view, const Scenery::Layer& layer) const {
  const float alpha = layer.alpha * light.OpacityOf(layer.shows);
  const Change& change = ChangeOf(layer.name);
  if (alpha < 0.01f || change.hidden) return;

  // A lambda, so that layers out of view are dropped before any colour is worked out. Haze comes
  // before the hour's tone, which therefore colours the haze too.
  const auto toned = [&] {
    return Paint{.tint = kWhite.WithAlpha(alpha)}
        .MixedWith(layer.haze)
        .Then(light.ToneOf(layer.grade))
        .Then(view.paint);
  };
  // Gradients ignore `at`, depth and drift: their rows stay at fixed heights in the plane.
  if (!layer.rows.empty()) return view.Gradient(layer.rows, toned());

  Vec2 at = layer.at + change.move;
  at.x += view.ShiftAt(layer.depth) + Travelled(Now(), layer.drift, layer.every);

  const float left = view.seen.x - layer.reach, right = view.seen.XMax() + layer.reach;
  // Moves to the first copy at or right of `left`, from either side: left = -500, x = 130 and
  // every = 200 give ceil(-3.15) = -3, so x = -470.
  if (layer.every > 0) at.x += std::ceil((left - at.x) / layer.every) * layer.every;
  // Put as a negation so that a NaN position is refused as well.
  if (!(at.x >= left && at.x <= right)) return;

  // The angle wraps at a full circle, so one sway takes 1.6 seconds; at 0.4 seconds the sine is at
  // its peak of 1.
  const float swing = std::sin(Travelled(Now(), 2 * kPi / kWaveSeconds, 2 * kPi));
  const float turn = layer.turn + change.turn + Travelled(Now(), layer.spin, 360) + layer.wave * swing;
  // Copies after the first: from -470 to a right edge of 500 in steps of 200 there are 4, the last
  // at 330. The bound comes before the cast, so the number always fits an int.
  const int repeats = layer.every > 0 ? static_cast<int>(std::min((right - at.x) / layer.every, kMostCopies)) : 0;
  const Ink ink(toned());
  for (int copy = 0; copy <= repeats; ++copy) view.Picture(layer, {at.x + copy * layer.every, at.y}, turn, ink);
}

void SceneryRenderer::DrawSpots(const View& view) const {
  static const OriginHistory standingStill;
  // Kept between calls to reuse its memory; it is cleared for each spot.
  static std::vector<Particle> particles;

  EffectMoment moment;
  for (const Scenery::Spot& spot : scenery->spots) {
    // Counted before anything is skipped, so hiding one spot leaves the seeds of the others alone.
    ++moment.seed;
    const Change& change = ChangeOf(spot.name);
    if (!spot.effect || change.hidden) continue;

    // The effect's clock runs ahead by `warm`, so it is already under way at time 0.
    moment.now = Now() + spot.effect->warm;
    moment.width = spot.effect->width;
    particles.clear();
    for (int index = 0; const EffectLayer& layer : spot.effect->layers) AddParticles(layer, index++, moment, particles);

    const Vec2 at = spot.at + change.move + Vec2(view.ShiftAt(spot.depth), 0);
    const ParticleDrawing drawing{.batch = view.batch,
                                  .space = view.place.Inner(at, {1, 0}, {0, -1}),
                                  .moment = moment,
                                  .history = standingStill,
                                  .paint = light.ToneOf(Grade::actors).Then(view.paint)};
    for (const Particle& particle : particles) drawing.Draw(particle);
  }
}

// The first change with the name wins. Without one, a shared default that moves and hides nothing
// is returned, so callers need no test.
const SceneryRenderer::Change& SceneryRenderer::ChangeOf(const std::string& name) const {
  static const Change none;
  for (const Change& change : changes) {
    if (change.layer == name) return change;
  }
  return none;
}

}  // namespace engine
