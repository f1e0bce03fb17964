/*
 * Ties nodes to a Box2D world that exists only while some body is enabled. Components sign on and
 * off with `PhysicsWorld`, which gives a collider a shape on the nearest body above it, or else a
 * fixed wall of its own. `Step` first brings moved nodes into the world, then simulates, then
 * writes the results back to the nodes; a query does the first part too, so it sees current
 * places.
 */
#include "Engine/Physics/Physics.h"

#include <box2d/box2d.h>

#include <glm/common.hpp>
#include <memory>
#include <vector>

#include "Engine/Describe/Describe.h"
#include "Engine/Tree/Node.h"

namespace engine {

namespace {

constexpr int kVelocityPasses = 8, kPositionPasses = 3;
constexpr float kThinnest = 0.01f;

b2Vec2 ToBox2D(Vec2 v) { return {v.x, v.y}; }
Vec2 FromBox2D(b2Vec2 v) { return {v.x, v.y}; }
float RadiansOf(const Node& node) { return ToEuler(node.WorldRotation()).z * kDegToRad; }
void PlaceAt(b2Body& body, const Node& node) { body.SetTransform(ToBox2D(node.WorldPosition()), RadiansOf(node)); }

}  // namespace

// Keeps books on the enabled bodies and solid colliders. A collider gets its shape only before the next step or query,
// since it may be enabled before its body, and both before their node is placed.
class PhysicsWorld {
 public:
  static PhysicsWorld& Get() {
    static PhysicsWorld physics;
    return physics;
  }

  void Add(Collider2D& collider) { solids.push_back({&collider}); }
  void Remove(Collider2D& collider);
  void Add(Rigidbody2D& rigid);
  void Remove(Rigidbody2D& rigid);
  void Step(float seconds);
  InlineList<Collider2D*, 32> Overlap(Vec2 center, float radius);

 private:
  struct Solid {
    Collider2D* collider;
    b2Fixture* fixture = nullptr;
    // A static body is made for one collider alone, so it can be moved and destroyed along with
    // it.
    bool IsWall() const { return fixture && fixture->GetBody()->GetType() == b2_staticBody; }
  };
  struct Moving {
    Rigidbody2D* rigid;
    uint32_t stamp;  // of its node, when the two last agreed
  };

  void FollowNodes();
  void Attach(Solid& solid);
  static void Weigh(const Rigidbody2D& rigid);

  std::unique_ptr<b2World> world;
  std::vector<Solid> solids;
  std::vector<Moving> bodies;
};

void PhysicsWorld::Remove(Collider2D& collider) {
  const auto solid = std::ranges::find(solids, &collider, &Solid::collider);
  // Colliders that were not solid when enabled are not in the list and end here.
  if (solid == solids.end()) return;
  if (solid->IsWall()) {
    world->DestroyBody(solid->fixture->GetBody());
  } else if (solid->fixture) {
    solid->fixture->GetBody()->DestroyFixture(solid->fixture);
    // Box2D reckons the mass anew from the remaining shapes when one is destroyed, so the wanted
    // mass must be put back.
    for (const Moving& moving : bodies) Weigh(*moving.rigid);
  }
  solids.erase(solid);
}

void PhysicsWorld::Add(Rigidbody2D& rigid) {
  // The first body brings the world into being; colliders enabled earlier wait in the list without
  // a shape.
  if (!world) world = std::make_unique<b2World>(ToBox2D(Physics::kGravity));
  b2BodyDef settings;
  settings.type = b2_dynamicBody;
  settings.allowSleep = false;  // a wall that is moved would not wake it
  settings.gravityScale = rigid.gravityScale;
  settings.linearDamping = rigid.linearDrag;
  settings.angularDamping = rigid.angularDrag;
  settings.fixedRotation = rigid.freezeRotation;
  rigid.body = world->CreateBody(&settings);
  PlaceAt(*rigid.body, rigid.GetNode());
  Weigh(rigid);
  bodies.push_back({&rigid, rigid.GetNode().WorldStamp()});
}

void PhysicsWorld::Remove(Rigidbody2D& rigid) {
  if (!rigid.body) return;
  std::erase_if(bodies, [&](const Moving& moving) { return moving.rigid == &rigid; });
  for (Solid& solid : solids) {
    // Destroying a body destroys its shapes, and losing the last body ends the world, walls
    // included, so these pointers must go first. The colliders stay listed and get new shapes when
    // they are next needed.
    if (solid.fixture && (bodies.empty() || solid.fixture->GetBody() == rigid.body)) solid.fixture = nullptr;
  }
  // The body pointer is emptied here, so a second removal does nothing.
  world->DestroyBody(std::exchange(rigid.body, nullptr));
  if (bodies.empty()) world.reset();
}

// Its shapes say only how the mass is spread.
void PhysicsWorld::Weigh(const Rigidbody2D& rigid) {
  rigid.body->ResetMassData();
  b2MassData spread;
  rigid.body->GetMassData(&spread);
  // The inertia follows the mass: shapes that weigh 4 with an inertia of 2 give 5 for a wanted
  // mass of 10. Without shapes there is nothing to scale.
  spread.I = spread.mass > 0 ? spread.I * rigid.mass / spread.mass : 0;
  spread.mass = rigid.mass;
  rigid.body->SetMassData(&spread);
}

void PhysicsWorld::Attach(Solid& solid) {
  const Collider2D& collider = *solid.collider;
  const Node& node = collider.GetNode();
  const Rigidbody2D* rigid = node.GetAbove<Rigidbody2D>();
  b2Body* body = rigid ? rigid->body : nullptr;
  // A rigid body that is not enabled has no body here, and its colliders become walls.
  if (!body) {
    const b2BodyDef wall;
    body = world->CreateBody(&wall);
    PlaceAt(*body, node);
  }

  const Rect bounds = collider.Bounds();
  // Box2D needs a box with some area, so a size of 0 is thickened.
  const Vec2 half = glm::max(bounds.Size() / 2.0f, kThinnest);
  b2CircleShape circle;
  circle.m_p = body->GetLocalPoint(ToBox2D(bounds.Center()));
  circle.m_radius = half.x;
  b2PolygonShape box;
  // The angle is relative to the body: a node at 90 degrees on a body at 30 gets 60.
  box.SetAsBox(half.x, half.y, circle.m_p, RadiansOf(node) - body->GetAngle());

  b2FixtureDef settings;
  settings.shape = dynamic_cast<const CircleCollider2D*>(&collider) ? static_cast<b2Shape*>(&circle) : &box;
  // Any even density would do for spreading the mass, but 0 would leave `Weigh` no inertia to
  // scale.
  settings.density = 1;
  settings.friction = collider.friction;
  settings.restitution = collider.bounciness;
  solid.fixture = body->CreateFixture(&settings);
  // Adding a shape makes Box2D reckon the mass again. Only a body that came from `rigid` is not a
  // wall, so the pointer is set here.
  if (!solid.IsWall()) Weigh(*rigid);
}

void PhysicsWorld::FollowNodes() {
  for (Moving& moving : bodies) {
    const Node& node = moving.rigid->GetNode();
    // A body is placed only if its node was moved from outside since the last step. This comes
    // before shapes are attached, as their places are reckoned from where the body stands.
    if (std::exchange(moving.stamp, node.WorldStamp()) != node.WorldStamp()) PlaceAt(*moving.rigid->body, node);
  }
  for (Solid& solid : solids) {
    if (!solid.fixture) Attach(solid);
    if (solid.IsWall()) PlaceAt(*solid.fixture->GetBody(), solid.collider->GetNode());
  }
}

void PhysicsWorld::Step(float seconds) {
  if (!world || seconds <= 0) return;
  FollowNodes();
  world->Step(seconds, kVelocityPasses, kPositionPasses);
  for (Moving& moving : bodies) {
    Node& node = moving.rigid->GetNode();
    const b2Body& body = *moving.rigid->body;
    // The simulation is flat, so the node keeps its depth.
    node.SetWorldPosition({FromBox2D(body.GetPosition()), node.WorldPosition().z});
    if (!body.IsFixedRotation()) node.SetWorldRotation(FromEuler({0, 0, body.GetAngle() * kRadToDeg}));
    // Taken after the writing, or the node's new place would pass for a move from outside in the
    // next step.
    moving.stamp = node.WorldStamp();
  }
}

InlineList<Collider2D*, 32> PhysicsWorld::Overlap(Vec2 center, float radius) {
  InlineList<Collider2D*, 32> found;
  // Without any enabled body there is no world, and even solid colliders are not found.
  if (!world) return found;
  // Also makes sure that every collider in the list has a shape, which the loop relies on.
  FollowNodes();
  b2CircleShape circle;
  circle.m_radius = radius;
  const b2Transform place(ToBox2D(center), b2Rot(0));
  for (const auto& [collider, fixture] : solids) {
    if (b2TestOverlap(&circle, 0, fixture->GetShape(), 0, place, fixture->GetBody()->GetTransform())) {
      found.push_back(collider);
    }
  }
  return found;
}

void Physics::Simulate(float seconds) { PhysicsWorld::Get().Step(seconds); }

InlineList<Collider2D*, 32> Physics::OverlapCircle(Vec2 center, float radius) {
  return PhysicsWorld::Get().Overlap(center, radius);
}

void Collider2D::Describe(Class<Collider2D>& c) {
  c.Base<Component>();
  MEMBERS(offset, solid, friction, bounciness);
}

void Collider2D::Enabled() {
  // `solid` is read only here, so a later change takes effect when the collider is next enabled.
  if (solid) PhysicsWorld::Get().Add(*this);
}

void Collider2D::Disabled() { PhysicsWorld::Get().Remove(*this); }

DESCRIBE(BoxCollider2D, Collider2D, size);

// The size is that before turning; `Attach` adds the node's rotation. A mirrored node has a
// negative scale, hence the absolute value.
Rect BoxCollider2D::Bounds() const {
  return Rect::Around(GetNode().ToWorld({offset, 0}), glm::abs(size * Vec2(GetNode().WorldScale())));
}

DESCRIBE(CircleCollider2D, Collider2D, radius);

// A circle stays round under uneven scale and takes the larger one: a radius of 0.5 at a scale of
// (2, 3) becomes 1.5.
Rect CircleCollider2D::Bounds() const {
  const Vec3 scale = glm::abs(GetNode().WorldScale());
  return Rect::Around(GetNode().ToWorld({offset, 0}), Vec2(2 * radius * std::max(scale.x, scale.y)));
}

DESCRIBE(Rigidbody2D, Component, mass, gravityScale, linearDrag, angularDrag, freezeRotation);

void Rigidbody2D::Enabled() { PhysicsWorld::Get().Add(*this); }
void Rigidbody2D::Disabled() { PhysicsWorld::Get().Remove(*this); }

Vec2 Rigidbody2D::Velocity() const { return body ? FromBox2D(body->GetLinearVelocity()) : Vec2(0); }

// Without a body the value is lost, so it has to be set after enabling.
void Rigidbody2D::SetVelocity(Vec2 velocity) {
  if (body) body->SetLinearVelocity(ToBox2D(velocity));
}

void Rigidbody2D::SetAngularVelocity(float degrees) {
  if (body) body->SetAngularVelocity(degrees * kDegToRad);
}

// Box2D gathers forces for the next step and then clears them, so a lasting push must be given
// before each step.
void Rigidbody2D::AddForce(Vec2 force) {
  if (body) body->ApplyForceToCenter(ToBox2D(force), true);
}

void Rigidbody2D::AddTorque(float torque) {
  if (body) body->ApplyTorque(torque, true);
}

}  // namespace engine
