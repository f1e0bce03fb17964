/*
 * Stretches an effect from its root to a target point. UpdateLineEnd turns and scales the line for
 * a given end, while ShirinkAndStop stores a Shrink that OnUpdate plays out through the same
 * UpdateLineEnd before it stops the effect.
 */
#include "Presentation/Effects/FxLineElement.h"

#include <glm/geometric.hpp>

#include "Engine/Describe/Describe.h"
#include "Engine/Particles/ParticleSystem.h"
#include "Presentation/FightContext.h"

DESCRIBE(FxLineElement, FxElement, line, lookAtRoot, shapesToScale);

void FxLineElement::Play() {
  FxElement::Play();
  shrink.reset();
}

void FxLineElement::UpdateLineEnd(Vec3 targetPos, bool) {
  Node& turning = lookAtRoot == LookAtRoot::Root ? GetNode() : *line;
  const Vec3 way = targetPos - turning.WorldPosition();
  // A target right on the turning node gives no direction, so the old rotation stays.
  if (way != Vec3(0)) turning.SetWorldRotation(engine::LookRotation(way));

  const float length = glm::distance(GetNode().WorldPosition(), targetPos);
  line->SetLocalScale({1, 1, length});
  for (engine::ParticleSystem* system : shapesToScale) {
    if (system) system->SetShapeScale({Vec2(system->ShapeScale()), length});
  }
  for (engine::ParticleSystem* system : particles()) {
    if (system) system->SetTarget(targetPos);
  }
}

Vec3 FxLineElement::lineEndPos() const {
  return line->WorldPosition() + line->DirectionToWorld({0, 0, 1}) * line->LocalScale().z;
}

void FxLineElement::ShirinkAndStop(Vec3 endFrom, Vec3 endTo, float stopTime) {
  if (isPlaying() && !shrink) shrink = Shrink{endFrom, endTo, stopTime};
}

void FxLineElement::OnUpdate(float deltaTime) {
  FxElement::OnUpdate(deltaTime);
  if (!shrink) return;
  if (shrink->seconds > 0) {
    // Step is 0 in a fight's pauses, so the shrink waits there. With 0.5 seconds and steps of 0.1,
    // the first end lies a fifth of the way along.
    shrink->count += FightContext::Step();
    UpdateLineEnd(engine::Lerp(shrink->from, shrink->to, shrink->count / shrink->seconds));
    if (shrink->count < shrink->seconds) return;
  }
  shrink.reset();
  Stop();
}
