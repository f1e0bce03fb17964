/*
 * Turns rows of points into flat bands of quads with mitred joints. DrawBand first measures the
 * whole length, then walks the points and takes width and colour from the share of it covered so
 * far. A line hands over its points, moved to world space if need be; a trail gathers them in
 * LateFrame, with a birth time for each, and hands them over in Submit.
 */
#include "Engine/Draw/LineRenderer.h"

#include <glm/geometric.hpp>

#include "Engine/Core/Time.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Draw/Batch.h"
#include "Engine/Tree/Node.h"

namespace engine {

namespace {

constexpr float kLongestMitre = 2;

// White that fades at its upper and lower edge.
const Sprite& Stroke() {
  static const Sprite& stroke = []() -> const Sprite& {
    std::vector<uint8_t> pixels(8 * 4, 255);
    std::fill_n(pixels.begin(), 4, 60);
    std::fill_n(pixels.rbegin(), 4, 60);
    return *Sprite::Make(1, 8, pixels);
  }();
  return stroke;
}

Vec2 LeftOf(const Vec3& from, const Vec3& to) {
  const Vec2 left(from.y - to.y, to.x - from.x);
  const float length = glm::length(left);
  return length > 0 ? left / length : Vec2(0);
}

// Where the edges of two pieces meet, for a band that is two units wide.
Vec2 Mitre(Vec2 before, Vec2 after) {
  const Vec2 sum = before + after;
  const float length = glm::length(sum);
  if (length < 1e-3f) return before;
  // At an end of the band, or beside a repeated point, one normal is zero and the other serves
  // alone.
  if (before == Vec2(0) || after == Vec2(0)) return sum;
  // Both normals have length 1. A right-angled turn gives a sum of length 1.41 and so a mitre of 2
  // / 1.41 = 1.41; turns sharper than 120 degrees are held at kLongestMitre.
  return sum / length * std::min(2 / length, kLongestMitre);
}

// Renderers take turns, so one list serves them all.
std::vector<Vec3>& Scratch() {
  static std::vector<Vec3> points;
  points.clear();
  return points;
}

}  // namespace

void BandRenderer::Describe(Class<BandRenderer>& c) {
  c.Base<Renderer>();
  MEMBERS(sprite, widthMultiplier, widthCurve, colors);
}

void BandRenderer::DrawBand(Batch& batch, std::span<const Vec3> points) const {
  float length = 0;
  for (size_t i = 1; i < points.size(); ++i) length += glm::distance(points[i - 1], points[i]);
  // With fewer than two points, or all in one place, the share below would divide by zero.
  if (!(length > 0)) return;

  const Paint base = FinalPaint();
  Corner lastLeft, lastRight;
  Vec2 before(0);
  float covered = 0;
  for (size_t i = 0; i < points.size(); ++i) {
    if (i > 0) covered += glm::distance(points[i - 1], points[i]);
    const float share = covered / length;
    const Vec2 after = i + 1 < points.size() ? LeftOf(points[i], points[i + 1]) : Vec2(0);
    const Vec3 aside(Mitre(before, after) * (widthCurve.Evaluate(share) * widthMultiplier / 2), 0);
    const Ink ink = Paint{.tint = colors.Evaluate(share)}.Then(base);
    const Corner left{points[i] + aside, {share, 1}, ink}, right{points[i] - aside, {share, 0}, ink};
    if (i > 0) batch.Shape(sprite ? *sprite : Stroke(), {lastRight, right, left, lastLeft});
    lastLeft = left;
    lastRight = right;
    before = after;
  }
}

DESCRIBE(LineRenderer, BandRenderer, points, worldSpace);

void LineRenderer::Submit(Batch& batch) {
  if (worldSpace) return DrawBand(batch, points);
  std::vector<Vec3>& inWorld = Scratch();
  for (const Vec3& point : points) inWorld.push_back(GetNode().ToWorld(point));
  DrawBand(batch, inWorld);
}

DESCRIBE(TrailRenderer, BandRenderer, time, minDistance);

void TrailRenderer::Clear() {
  points.clear();
  births.clear();
}

void TrailRenderer::LateFrame() {
  while (!births.empty() && births.back() < Time::Now() - time) {
    births.pop_back();
    points.pop_back();
  }
  const Vec3 here = GetNode().WorldPosition();
  // A node at rest adds nothing, so its trail shortens to a single point, which draws nothing.
  if (!points.empty() && glm::distance(points.front(), here) <= minDistance) return;
  points.insert(points.begin(), here);
  births.insert(births.begin(), Time::Now());
}

void TrailRenderer::Submit(Batch& batch) {
  std::vector<Vec3>& way = Scratch();
  // The newest point may lag behind the node by up to minDistance; without this the band would
  // start short of it.
  if (!points.empty() && points.front() != GetNode().WorldPosition()) way.push_back(GetNode().WorldPosition());
  way.insert(way.end(), points.begin(), points.end());
  DrawBand(batch, way);
}

}  // namespace engine
