#pragma once

#include <span>
#include <vector>

#include "Engine/Core/Curve.h"
#include "Engine/Draw/Renderer.h"
#include "Engine/Tree/EngineSteps.h"

namespace engine {

struct Sprite;

// What lines and trails share: a band through points of the world, lying flat before the viewer. Width and colour are
// read along it, from 0 at the first point to 1 at the last.
class BandRenderer : public Renderer {
 public:
  static void Describe(Class<BandRenderer>& c);

  const Sprite* sprite = nullptr;  // stretched from end to end; none draws plain colour with smooth edges
  float widthMultiplier = 0.1f;
  Curve widthCurve = Curve::Constant(1);
  Gradient colors;

 protected:
  void DrawBand(Batch& batch, std::span<const Vec3> points) const;
};

class LineRenderer : public BandRenderer {
 public:
  static void Describe(Class<LineRenderer>& c);
  void Submit(Batch& batch) override;

  std::vector<Vec3> points;
  bool worldSpace = true;  // otherwise the points are the node's own
};

// The way its node has come in the last `time` seconds; it starts at the node.
class TrailRenderer : public BandRenderer {
 public:
  static constexpr int kLateOrder = LateStep::kTrails;

  static void Describe(Class<TrailRenderer>& c);
  void LateFrame() override;
  void Submit(Batch& batch) override;

  void Clear();
  int PointCount() const { return static_cast<int>(points.size()); }

  float time = 0.3f;
  float minDistance = 0.05f;  // between two points

 private:
  std::vector<Vec3> points;  // newest first
  std::vector<double> births;
};

}  // namespace engine
