/*
 * Stretches a rope between two nodes and refits it each frame while its routine runs. The derived
 * kinds decide where the far end is, and the shared update turns that into length, tiling, tip
 * position and angle. Both ends have to be set before the routine can start, and stopping clears
 * them, so each use must name them again.
 */
#include "Presentation/Effects/FxElementRope.h"

#include <glm/geometric.hpp>

#include "Engine/Describe/Describe.h"
#include "Engine/Draw/SpriteRenderer.h"
#include "Presentation/FightContext.h"

void FxElementRopeBase::Describe(Class<FxElementRopeBase>& c) {
  c.Base<FxElement>();
  MEMBERS(pivot, ropeLine, ropeTip, ropeLineRenderer, expandTime, shirinkTime);
}

void FxElementRopeBase::PlayBetween(Node& first, Node& last) {
  from = &first;
  to = &last;
  SetAngle(first.WorldPosition(), last.WorldPosition());
  GetNode().SetWorldPosition(first.WorldPosition());
  Play();
}

void FxElementRopeBase::Play() {
  FxElement::Play();
  GetNode().SetActive(true);
  StopAllRoutines();
  // One that plays when it is enabled has no ends yet.
  if (from && to) StartRoutine(EffectRoutine());
}

void FxElementRopeBase::Stop() {
  FxElement::Stop();
  StopAllRoutines();
  from = to = nullptr;
  GetNode().SetActive(false);
}

void FxElementRopeBase::SetAngle(Vec2 first, Vec2 last) {
  const Vec2 way = last - first;
  const float length = glm::length(way);
  // The arc cosine covers 0 to 180 degrees, and the sign of y picks the side: a way of (0, -2)
  // gives 90, then -90. The clamp keeps a ratio that rounding pushed past 1 from yielding no
  // number.
  const float angle = length < 1e-15f ? 0 : std::acos(std::clamp(way.x / length, -1.0f, 1.0f)) * 57.29578f;
  const Vec3 turned = engine::ToEuler(pivot->WorldRotation());
  pivot->SetWorldRotation(engine::FromEuler({turned.x, turned.y, way.y < 0 ? -angle : angle}));
}

void FxElementRopeBase::UpdateRope(Vec2 first, Vec2 last) {
  // Depth is left out: ends that are 3 apart in x and 4 in y give a length of 5, whatever their z.
  const float length = glm::distance(first, last);
  ropeLineRenderer->tiling = {1, length, 0, 0};
  ropeLine->SetLocalScale({length, ropeLine->LocalScale().y, ropeLine->LocalScale().z});
  ropeTip->SetLocalPosition({length, 0, 0});
  SetAngle(first, last);
}

DESCRIBE(FxElementRope, FxElementRopeBase);

Routine FxElementRope::EffectRoutine() {
  // Both ends are tested again after each wait, as either may be gone by the next frame.
  while (from && to) {
    GetNode().SetWorldPosition(from->WorldPosition());
    UpdateRope(from->WorldPosition(), to->WorldPosition());
    co_await NextFrame();
  }
  Stop();
}

DESCRIBE(FxElementTrapRope, FxElementRopeBase);

void FxElementTrapRope::Play(Node& first, Node& last, float secondsOut, float secondsBack) {
  expandTime = secondsOut;
  shirinkTime = secondsBack;
  PlayBetween(first, last);
}

Routine FxElementTrapRope::EffectRoutine() {
  for (const bool shootsOut : {true, false}) {
    const float seconds = shootsOut ? expandTime : shirinkTime;
    float count = 0;
    for (bool isOver = false; !isOver; co_await NextFrame()) {
      // A target that is merely inactive also ends the rope, on the way out as well as back.
      if (!HasBothEnds()) co_return Stop();
      const float progress = seconds > 0 ? count / seconds : 1;
      const Vec3 root = from->WorldPosition(), target = to->WorldPosition();
      UpdateRope(root, shootsOut ? engine::Lerp(root, target, progress) : engine::Lerp(target, root, progress));
      count += FightContext::Step();
      // Tested on the progress just drawn, so a leg runs until it has passed its end: 0.5 seconds
      // in steps of 0.25 draw 0, 0.5, 1 and 1.5. A leg of no duration is drawn once, at progress
      // 1.
      isOver = progress > 1 || seconds <= 0;
    }
  }
  Stop();
}
