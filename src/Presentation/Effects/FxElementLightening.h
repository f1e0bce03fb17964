#pragma once

#include "Engine/Core/Curve.h"
#include "Presentation/Effects/FxElement.h"

namespace engine {
class LineRenderer;
}

// One strand of a bolt: a jagged line whose points drift apart while it thins out. Then it deactivates its object.
class FxElementLighteningSub : public Component {
 public:
  static void Describe(Class<FxElementLighteningSub>& c);

  void Play(Vec3 from, Vec3 to);
  // What is drawn stays as it is.
  void Stop() { StopAllRoutines(); }

  float delay = 0;
  float pointPerMeter = 2.5f;
  float distortRand = 1;
  engine::Curve disappearWidthCurve = engine::Curve::Linear(0, 1, 1, 0);
  float lineWidthMultiplier = 0.1f;
  float disappearTime = 2;

 private:
  Routine EffectRoutine(Vec3 from, Vec3 to);
  void DrawJagged(Vec3 from, Vec3 to);

  Ref<engine::LineRenderer> lineRenderer;
  std::vector<Vec2> drift;
};

// A bolt of several strands from its root to an end point. It lives until all of them have faded, or it is stopped.
class FxElementLightening : public FxElement {
 public:
  static void Describe(Class<FxElementLightening>& c);

  // Before Play.
  void SetEndPoint(Vec3 endPoint) { lighteningEnd = endPoint; }
  void Play() override;
  void Play(const SortingLayerComponent* layerToFollow, bool overrideWhenSameLayer) override;
  void Stop() override;
  void Frame() override;

  std::vector<Ref<FxElementLighteningSub>> lightenings;
  Vec3 lighteningEnd{};
};
