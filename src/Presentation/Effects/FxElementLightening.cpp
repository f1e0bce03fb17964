/*
 * Draws a bolt as several zigzag lines that run from the effect's node to one end point. Playing
 * hands both positions to each strand by value, so a later change of the end point waits for the
 * next Play. A strand waits out its delay, builds its line, then lets a routine spread and thin it
 * until it deactivates its own node. The element watches those nodes each frame and ends itself
 * when none is active.
 */
#include "Presentation/Effects/FxElementLightening.h"

#include <glm/geometric.hpp>

#include "Engine/Core/Random.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Draw/LineRenderer.h"
#include "Presentation/FightContext.h"

namespace Random = engine::Random;

namespace {

constexpr float kFewestPoints = 5, kMostPoints = 4096;

Vec2 Normalised(Vec2 way) {
  const float length = glm::length(way);
  // A vector too short to have a direction gives zero, which avoids dividing by almost nothing.
  return length > 1e-5f ? way / length : Vec2(0);
}

}  // namespace

DESCRIBE(FxElementLighteningSub, Component, delay, pointPerMeter, distortRand, disappearWidthCurve, lineWidthMultiplier,
         disappearTime);

void FxElementLighteningSub::Play(Vec3 from, Vec3 to) {
  // Two routines at once would both move the same points, so a replay ends the earlier one.
  StopAllRoutines();
  GetNode().SetActive(true);
  if (!lineRenderer) lineRenderer = GetNode().Get<engine::LineRenderer>();
  lineRenderer->points.clear();
  if (GetNode().IsActive()) StartRoutine(EffectRoutine(from, to));
}

void FxElementLighteningSub::DrawJagged(Vec3 from, Vec3 to) {
  // At 2.5 points a unit, 4 units give 10 points, while 1 unit rounds to 2 and is raised to 5. A
  // wanted count that is not a number fails the comparison and also gives 5.
  const float wanted = std::nearbyint(glm::distance(from, to) * pointPerMeter);
  const int last = static_cast<int>(wanted > kFewestPoints ? std::min(wanted, kMostPoints) : kFewestPoints) - 1;
  engine::LineRenderer& line = *lineRenderer;
  line.points.assign(last + 1, from);
  line.points[last] = to;
  line.widthMultiplier = lineWidthMultiplier;
  line.widthCurve.keys.clear();
  for (int i = 0; i <= last; ++i) {
    // Zero width at both ends and at even points makes the strand swell and taper. Five points get
    // 0, 1, 0, 1, 0 and six get 0, 1, 0, 1, 1, 0.
    const bool isThick = i < last && (i % 2 == 1 || i == last - 1);
    line.widthCurve.keys.push_back({static_cast<float>(i) / last, isThick ? 1.0f : 0.0f});
  }

  const Random::ForLooks looks;
  drift.assign(last + 1, Vec2(0));
  float side = Random::Range(0, 2) == 0 ? 1 : -1;
  for (int i = 1; i < last; ++i, side = -side) {
    const Vec3 onLine = engine::Lerp(from, to, static_cast<float>(i) / last);
    // The way from the start to this point, turned by 90 degrees: a point 3 to the right gives (0,
    // 3), normalised to (0, 1). The sign alternates, so neighbours lie on opposite sides.
    drift[i] = Normalised({from.y - onLine.y, onLine.x - from.x}) * side * Random::Range(0.0f, distortRand);
    line.points[i] = onLine + Vec3(drift[i], 0);
  }
  // From here on these are speeds, not offsets: the direction stays, with a new length of 0 to 2
  // units a second. The two ends stay at zero.
  for (Vec2& way : drift) way = Normalised(way) * Random::Range(0.0f, 2.0f);
}

Routine FxElementLighteningSub::EffectRoutine(Vec3 from, Vec3 to) {
  for (float waited = 0; waited < delay; waited += FightContext::Step()) co_await NextFrame();
  DrawJagged(from, to);

  for (float time = 0; time < disappearTime; co_await NextFrame()) {
    // With the default curve and 2 seconds, half a second in gives 0.75: the width is 0.075 and
    // the points drift at three quarters of their speed.
    const float step = FightContext::Step(), strength = disappearWidthCurve.Evaluate(time / disappearTime);
    for (size_t i = 1; i + 1 < drift.size(); ++i) lineRenderer->points[i] += Vec3(drift[i] * step * strength, 0);
    lineRenderer->widthMultiplier = lineWidthMultiplier * strength;
    time += step;
  }
  lineRenderer->widthMultiplier = 0;
  GetNode().SetActive(false);
}

DESCRIBE(FxElementLightening, FxElement, lightenings, lighteningEnd);

void FxElementLightening::Play() {
  FxElement::Play();
  for (FxElementLighteningSub* strand : lightenings) {
    if (strand) strand->Play(GetNode().WorldPosition(), lighteningEnd);
  }
}

void FxElementLightening::Play(const SortingLayerComponent* layerToFollow, bool overrideWhenSameLayer) {
  FollowLayer(layerToFollow, overrideWhenSameLayer);
  Play();
}

void FxElementLightening::Stop() {
  FxElement::Stop();
  for (FxElementLighteningSub* strand : lightenings) {
    if (strand) strand->Stop();
  }
}

void FxElementLightening::Frame() {
  const auto isShown = [](const FxElementLighteningSub* strand) { return strand && strand->GetNode().IsActiveSelf(); };
  // Strands that were stopped never fade, so nothing else would end a stopped bolt.
  const bool wasStopped = isAlive() && !isPlaying();
  if (!wasStopped && std::ranges::any_of(lightenings, isShown)) return;
  Stop();
  GetNode().SetActive(false);
}
