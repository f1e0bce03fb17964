#pragma once

#include "Engine/Core/InlineList.h"
#include "Engine/Core/Math.h"
#include "Engine/Tree/Component.h"

class b2Body;

namespace engine {

class Rigidbody2D;

// A shape in its node's x and y that a template places. By itself it only marks an area; a solid one is the shape of
// the body on its node or above it, or else a wall that follows its node.
class Collider2D : public Component {
 public:
  static void Describe(Class<Collider2D>& c);

  // The upright box round it in the world, with the node's scale but not its turn.
  virtual Rect Bounds() const = 0;

  void Enabled() override;
  void Disabled() override;

  Vec2 offset{};
  bool solid = false;  // read when it is enabled, as are the two below
  float friction = 0.4f, bounciness = 0;
};

class BoxCollider2D : public Collider2D {
 public:
  static void Describe(Class<BoxCollider2D>& c);
  Rect Bounds() const override;

  Vec2 size{1, 1};
};

class CircleCollider2D : public Collider2D {
 public:
  static void Describe(Class<CircleCollider2D>& c);
  Rect Bounds() const override;

  float radius = 0.5f;
};

// Lets its node tumble: each step of the physics moves and turns it, and whoever moves the node moves the body.
// It starts at rest whenever it is enabled, and ignores pushes while it is not.
class Rigidbody2D : public Component {
 public:
  static void Describe(Class<Rigidbody2D>& c);

  Vec2 Velocity() const;
  void SetVelocity(Vec2 velocity);
  void SetAngularVelocity(float degrees);  // a second
  // Both act during the next step only.
  void AddForce(Vec2 force);
  void AddTorque(float torque);

  void Enabled() override;
  void Disabled() override;

  // Read when it is enabled.
  float mass = 1, gravityScale = 1, linearDrag = 0, angularDrag = 0.05f;
  bool freezeRotation = false;

 private:
  friend class PhysicsWorld;
  b2Body* body = nullptr;
};

// The world of the bodies. The first body makes it and the last takes it along; it never steps by itself.
namespace Physics {

inline constexpr float kFixedStep = 0.02f;
inline constexpr Vec2 kGravity{0, -9.81f};

// Does nothing without a body.
void Simulate(float seconds);
// The solid colliders that reach into the circle, in the order they were enabled; none while there is no body.
InlineList<Collider2D*, 32> OverlapCircle(Vec2 center, float radius);

}  // namespace Physics
}  // namespace engine
