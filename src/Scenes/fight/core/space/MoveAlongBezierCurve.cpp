/*
 * Moves a node along a cubic Bezier curve within moveTime, then tells its listeners and either
 * removes itself or deactivates the node after a delay. The first Attatch makes up random inner
 * control points and passes them to the second, which adds the component. Frame places the node
 * and advances the counter until the time is up, and from then on calls Finish. updateMode decides
 * which clock feeds both counters.
 */
#include "Scenes/fight/core/space/MoveAlongBezierCurve.h"

#include <glm/geometric.hpp>

#include "Engine/Describe/Describe.h"
#include "Engine/Draw/DebugLines.h"
#include "Presentation/FightContext.h"
#include "Utilities/Math/MathHelper.h"
#include "Utilities/Math/Vectors.h"

DESCRIBE(MoveAlongBezierCurve, Component, updateMode, moveTime, autoDeactivate, deactivateDelay, moveCurve, p0, p1, p2,
         p3);

MoveAlongBezierCurve* MoveAlongBezierCurve::Attatch(Node* target, UpdateMode updateMode, Vec3 start, Vec3 end,
                                                    float moveTime) {
  if (!target) return nullptr;
  const engine::Random::ForLooks looks;
  const float distance = glm::distance(start, end);
  // When start and end nearly coincide there is no direction to divide out, and a zero vector
  // leaves both inner points on their ends.
  const Vec2 forward = distance > 1e-5f ? Vec2(end - start) / distance : Vec2(0);
  const auto randomAngle = [] { return engine::Random::Range(40.0f, 80.0f); };
  const auto handle = [&](Vec3 from, Vec2 direction, float angle) {
    const float length = engine::Random::Range(distance * 0.25f, distance * 0.5f);
    return from + Vec3(Extension_KervoVector::Rotate(direction, angle) * length, 0);
  };

  const float firstAngle = randomAngle();
  const float side = engine::Random::Range(0, 2) == 1 ? 1 : -1;
  const Vec3 first = handle(start, forward, side * firstAngle);
  // Both handles turn the same way, but from opposite directions, so they lie on either side of
  // the straight line and the path bends like an S. For a line along x with angles of 60, one
  // points up and the other down.
  const Vec3 second = handle(end, -forward, side * randomAngle());
  // Puts the node at the start at once, not only with the first Frame.
  target->SetWorldPosition(start);
  return Attatch(target, updateMode, start, first, second, end, moveTime);
}

MoveAlongBezierCurve* MoveAlongBezierCurve::Attatch(Node* target, UpdateMode updateMode, Vec3 p0, Vec3 p1, Vec3 p2,
                                                    Vec3 p3, float moveTime) {
  if (!target) return nullptr;
  auto& mover = target->Add<MoveAlongBezierCurve>();
  mover.updateMode = updateMode;
  mover.moveTime = moveTime;
  mover.SetBezierPoints(p0, p1, p2, p3);
  return &mover;
}

void MoveAlongBezierCurve::SetBezierPoints(Vec3 start, Vec3 first, Vec3 second, Vec3 end) {
  p0 = start;
  p1 = first;
  p2 = second;
  p3 = end;
}

Vec3 MoveAlongBezierCurve::PointAt(float t) const { return MathHelper::CalculateCubicBezierPoint(t, p0, p1, p2, p3); }

float MoveAlongBezierCurve::Step() const {
  switch (updateMode) {
    case UpdateMode::Engine: return Time::Delta();
    case UpdateMode::Fight: return FightContext::Step();
    // Frame then advances no time by itself, so the node stays at its point on the curve unless
    // moveTimeCounter is changed from elsewhere.
    case UpdateMode::Manual: return 0;
  }
  throw std::out_of_range("updateMode");
}

void MoveAlongBezierCurve::Frame() {
  // Tested before the division, so a moveTime of 0 finishes at once.
  if (moveTimeCounter >= moveTime) return Finish();
  const float t = moveTimeCounter / moveTime;
  GetNode().SetWorldPosition(PointAt(moveCurve ? moveCurve->Evaluate(t) : t));
  moveTimeCounter += Step();
  if (engine::DebugLines::IsOn()) DebugDraw();
}

void MoveAlongBezierCurve::Finish() {
  onFinishMove.Invoke(this);
  // With a delay Finish runs again in later frames, and the emptied list keeps the listeners from
  // being told twice.
  onFinishMove.Clear();
  // A listener may have sent the node back to its pool, which may have handed it out again.
  if (IsDestroyed()) return;
  // Without autoDeactivate only the mover goes, and the node stays active where it is.
  if (!autoDeactivate) return Destroy();
  if (deactivateDelayCounter < deactivateDelay) {
    deactivateDelayCounter += Step();
    return;
  }
  onDeactivate.Invoke(this);
  // A listener of onDeactivate may have destroyed the mover as well, so this is checked once more
  // before the node is touched.
  if (!IsDestroyed()) GetNode().SetActive(false);
}

void MoveAlongBezierCurve::DebugDraw() const {
  // A float, so that i / kSegments gives fractions and not a whole-number division.
  constexpr float kSegments = 30;
  for (const Vec3& point : {p0, p1, p2, p3}) engine::DebugLines::Circle(point, 0.1f, point.z, engine::kWhite);
  for (float i = 0; i < kSegments; ++i) {
    engine::DebugLines::Line(PointAt(i / kSegments), PointAt((i + 1) / kSegments), engine::kWhite);
  }
}
