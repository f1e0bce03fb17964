/*
 * Sets an object to its target's position plus an offset late in the frame, either directly or by
 * easing on the fight's step.
 */
#include "Presentation/Display/FollowObject.h"

#include "Engine/Describe/Describe.h"
#include "Presentation/FightContext.h"

DESCRIBE(FollowObject, Component, pauseFollow, lerpFollow, lerpFactor, offset);

FollowObject& FollowObject::AttatchAndFollow(Node& gameObject, Node* object_to_follow, bool keepOffset, bool lerpFollow,
                                             float lerpFactor, bool followZRotation) {
  FollowObject* follower = gameObject.Get<FollowObject>();
  if (!follower) follower = &gameObject.Add<FollowObject>();
  follower->Follow_Object(object_to_follow, keepOffset, lerpFollow, lerpFactor, followZRotation);
  return *follower;
}

void FollowObject::Follow_Object(Node* target, bool keepsOffset, bool eases, float easeFactor, bool turns) {
  followed = target;
  hasOffset = keepsOffset;
  lerpFollow = eases;
  lerpFactor = easeFactor;
  takesRotation = turns;
  // Measured once, here: an object at x 5 with its target at 3 keeps 2. Without an offset it goes
  // onto the target itself.
  offset = keepsOffset && target ? GetNode().WorldPosition() - target->WorldPosition() : Vec3(0);
  // Takes the first step now, so an object that doesn't ease is in place before the next late
  // frame.
  LateFrame();
}

void FollowObject::UnFollow() {
  followed = nullptr;
  Destroy();
}

void FollowObject::LateFrame() {
  const Node* target = followed;
  if (!target || pauseFollow) return;
  Node& self = GetNode();
  const Vec3 goal = target->WorldPosition() + offset;
  // A step of 0.02 with a factor of 5 closes a tenth of the remaining gap.
  self.SetWorldPosition(lerpFollow ? engine::Lerp(self.WorldPosition(), goal, FightContext::Step() * lerpFactor)
                                   : goal);
  if (takesRotation) self.SetWorldRotation(target->WorldRotation());
}
