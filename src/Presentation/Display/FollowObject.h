#pragma once

#include "Utilities/FrameSteps.h"
#include "Utilities/Vocabulary.h"

// Keeps its object on another one, late in each frame: an effect on a hand, a warning on a target. It leaves when its
// object is disabled, so a pooled copy comes back without it.
class FollowObject : public Component {
 public:
  static constexpr int kLateOrder = LateStep::kFollowers;
  static constexpr float kDefaultLerpFactor = 5;

  static void Describe(Class<FollowObject>& c);

  // Uses the object's follower, or adds one.
  static FollowObject& AttatchAndFollow(Node& gameObject, Node* object_to_follow, bool keepOffset, bool lerpFollow,
                                        float lerpFactor, bool followZRotation);
  static FollowObject& AttatchAndFollow(Node& gameObject, Node* object_to_follow, bool keepOffset,
                                        bool followZRotation) {
    return AttatchAndFollow(gameObject, object_to_follow, keepOffset, false, kDefaultLerpFactor, followZRotation);
  }

  void Follow_Object(Node* target, bool keepsOffset, bool eases, float easeFactor, bool turns);
  void Follow_Object(Node* target, bool keepsOffset, bool turns) {
    Follow_Object(target, keepsOffset, false, kDefaultLerpFactor, turns);
  }
  // Also removes this component.
  void UnFollow();

  // None once the target is destroyed or has gone back to its pool.
  Node* object_to_follow() const { return followed; }
  bool followZRotation() const { return takesRotation; }
  bool keepOffset() const { return hasOffset; }

  void LateFrame() override;
  void Disabled() override { UnFollow(); }

  bool pauseFollow = false;
  bool lerpFollow = false;
  float lerpFactor = kDefaultLerpFactor;
  Vec3 offset{};

 private:
  Use<Node> followed;
  bool takesRotation = false, hasOffset = false;
};
