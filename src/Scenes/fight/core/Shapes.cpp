/*
 * Places the shapes by which actors, shots and areas are hit, and answers whether two of them
 * meet. A test between two shapes takes two steps: the asked shape hands itself to the other,
 * which calls back with its own rect or circle, and CollisionChecker then decides. A
 * BoxCollisionInfo lies at another depth, so it is first carried onto the play area through the
 * fight's camera. The collider holders record the offsets once in Created, then swap between each
 * offset and its mirror image as the actor turns.
 */
#include "Scenes/fight/core/Shapes.h"

#include <glm/common.hpp>
#include <glm/geometric.hpp>

#include "Engine/Describe/Describe.h"
#include "Engine/Draw/Camera.h"
#include "Engine/Draw/DebugLines.h"
#include "Engine/Input/HitTest.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/core/fight_stage.h"

namespace {

// In world units from the camera's eye; a box that the ray meets farther away does not count as
// touched.
constexpr float kLongestSightLine = 100;

// Falls back to 0 while there is no fight_manager, so shapes can be drawn without one.
float ShapeDepth() { return fight_manager::ins ? fight_manager::ins->play_area_z() : 0; }

Vec2 MirroredOffset(Vec2 offset) { return {-offset.x, offset.y}; }

// A direction of 0 changes nothing, so an actor without a direction keeps the side it last faced.
void TurnShape(CollisionInfo& shape, float direction, Vec2 left, Vec2 right) {
  if (direction != 0) shape.offset = direction < 0 ? left : right;
}

}  // namespace

void CollisionInfo::Describe(Class<CollisionInfo>& c) {
  c.Base<Component>();
  MEMBERS(followObject, OPTIONAL(objectToFollow), offset);
}

// `other` passes its rect or circle back to this shape, whose own override then picks the matching
// test. The answer is false for null and for a kind that keeps the base IsTouchedBy.
bool CollisionInfo::CheckCollision(const CollisionInfo* other, bool preciseCheck) const {
  return other && other->IsTouchedBy(*this, preciseCheck);
}

bool CollisionInfo::CheckCollision(Vec2 pos, bool preciseCheck) const {
  return CollisionChecker::Check_Collision(TestedRect(), pos, preciseCheck);
}

bool CollisionInfo::CheckCollision(const Rect& other_rect, bool preciseCheck) const {
  return CollisionChecker::Check_Collision(other_rect, TestedRect(), preciseCheck);
}

bool CollisionInfo::CheckCollision(const KervoCircle& other_circle, bool preciseCheck) const {
  return CollisionChecker::Check_Collision(other_circle, TestedRect(), preciseCheck);
}

// Goes on through the virtual Rect overload, so a circle is tested as a circle and not as the box
// round it.
bool CollisionInfo::CheckCollision(const BoxCollider2D& other_box, bool preciseCheck) const {
  return CheckCollision(CollisionChecker::RectFromBoxCollider2D(other_box), preciseCheck);
}

bool CollisionInfo::CheckCollision(const CircleCollider2D& other_circle, bool preciseCheck) const {
  return CheckCollision(CollisionChecker::CircleFromCircleCollider2D(other_circle), preciseCheck);
}

void CollisionInfo::Frame() {
  if (!followObject) return;
  if (!objectToFollow) return LogWarning("Object to follow not defined...");
  GetNode().SetWorldPosition(objectToFollow->WorldPosition() + Vec3(offset, 0));
}

DESCRIBE(RectCollisionInfo, CollisionInfo, size);

// A mirrored node mirrors the offset; the size stays a size.
Rect RectCollisionInfo::Rectangle() const {
  // With x = 10, scale -1, size 2 and offset 0.5, the middle lies at 9.5 and the left edge at 8.5.
  // Without the abs the width would be -2.
  const Vec2 scale = GetNode().WorldScale();
  const Vec2 extent = glm::abs(size * scale);
  const Vec2 corner = Vec2(GetNode().WorldPosition()) + offset * scale - extent / 2.0f;
  return {corner.x, corner.y, extent.x, extent.y};
}

Vec3 RectCollisionInfo::scaledSize() const { return {Rectangle().Size(), 0}; }

bool RectCollisionInfo::IsTouchedBy(const CollisionInfo& shape, bool preciseCheck) const {
  return shape.CheckCollision(Rectangle(), preciseCheck);
}

void RectCollisionInfo::DebugDraw(const Color& color) const {
  engine::DebugLines::Box(Rectangle(), ShapeDepth(), color);
}

DESCRIBE(CircleCollisionInfo, CollisionInfo, radius);

// A circle cannot be stretched, so the largest scale of the three axes, z included, sets the
// radius: radius 3 under scale (-2, 1, 1) gives 6. The offset still follows each axis with its
// sign.
KervoCircle CircleCollisionInfo::circle() const {
  const Vec3 scale = GetNode().WorldScale();
  const float largest = std::max({std::abs(scale.x), std::abs(scale.y), std::abs(scale.z)});
  return {Vec2(GetNode().WorldPosition()) + offset * Vec2(scale), radius * largest};
}

// The base would pass on the square round the circle; these overrides hand over the circle itself.
bool CircleCollisionInfo::CheckCollision(Vec2 pos, bool preciseCheck) const {
  return CollisionChecker::Check_Collision(circle(), pos, preciseCheck);
}

bool CircleCollisionInfo::CheckCollision(const Rect& other_rect, bool preciseCheck) const {
  return CollisionChecker::Check_Collision(circle(), other_rect, preciseCheck);
}

bool CircleCollisionInfo::CheckCollision(const KervoCircle& other_circle, bool preciseCheck) const {
  return CollisionChecker::Check_Collision(circle(), other_circle, preciseCheck);
}

bool CircleCollisionInfo::IsTouchedBy(const CollisionInfo& shape, bool preciseCheck) const {
  return shape.CheckCollision(circle(), preciseCheck);
}

void CircleCollisionInfo::DebugDraw(const Color& color) const {
  engine::DebugLines::Circle(Center(), Radius(), ShapeDepth(), color);
}

DESCRIBE(Box2dCollisionInfo, CollisionInfo, boxCollider2d);

void Box2dCollisionInfo::DebugDraw(const Color&) const {
  engine::DebugLines::Box(AABB(), ShapeDepth(), engine::DebugLines::kYellow);
}

DESCRIBE(BoxCollisionInfo, CollisionInfo, boxCollider);

// The box's own edges, not projected. Left() or Top() can therefore differ from the AABB() that
// the tests and Center() use.
Rect BoxCollisionInfo::Bounds() const {
  const auto [low, high] = boxCollider->WorldBounds();
  return Rect::FromCorners(low, high);
}

// Each corner goes to the screen and back into the world at the play area's distance from the
// camera: with the camera at z = -10 and the play area at 0, that is 10. Without a fight there is
// no camera, and the rect is empty.
Rect BoxCollisionInfo::AABB() const {
  if (!fight_manager::ins) return {};
  const engine::Camera& camera = *fight_manager::ins->stage->fight_camera;
  const float depth = ShapeDepth() - camera.GetNode().WorldPosition().z;
  const auto onField = [&](Vec3 corner) { return camera.ScreenToWorld({Vec2(camera.WorldToScreen(corner)), depth}); };
  const auto [low, high] = boxCollider->WorldBounds();
  return Rect::FromCorners(onField(low), onField(high));
}

// The precise test skips the projected rect: it sends a ray from the camera through the point on
// the play area and asks whether it meets the box in space.
bool BoxCollisionInfo::CheckCollision(Vec2 pos, bool preciseCheck) const {
  if (!preciseCheck || !fight_manager::ins) return CollisionInfo::CheckCollision(pos, preciseCheck);
  const Vec3 eye = fight_manager::ins->stage->fight_camera->GetNode().WorldPosition();
  const Vec3 way = Vec3(pos, ShapeDepth()) - eye;
  // A point right at the eye has no direction, and normalizing it would divide by zero.
  const engine::Ray sight{eye, glm::length(way) > 1e-5f ? glm::normalize(way) : Vec3(0)};
  const auto [low, high] = boxCollider->WorldBounds();
  const std::optional<float> distance = sight.HitBox(low, high);
  return distance && *distance <= kLongestSightLine;
}

void BoxCollisionInfo::DebugDraw(const Color&) const {
  engine::DebugLines::Box(AABB(), ShapeDepth(), engine::DebugLines::kYellow);
}

void fight_actorcomp_colliderholder::Describe(Class<fight_actorcomp_colliderholder>& c) {
  c.Base<Component>();
  MEMBERS(useCenterAsProjectileTarget);
}

// Both shapes must be set once the lines are on, since neither is checked for null.
void fight_actorcomp_colliderholder::DebugDraw() const {
  if (!engine::DebugLines::IsOn()) return;
  moveCollision()->DebugDraw(engine::DebugLines::kGreen);
  hurtCollision()->DebugDraw(engine::DebugLines::kGreen);
}

DESCRIBE(fight_actorcomp_animate_colliderholder_character, fight_actorcomp_colliderholder, moveCol, hurtCol);

// Must run while the offsets are still those for facing right. Taken after a turn to the left, the
// two sides would be swapped for good.
void fight_actorcomp_animate_colliderholder_character::Created() {
  hurtbox_right_offset = hurtCol->offset;
  hurtbox_left_offset = MirroredOffset(hurtCol->offset);
  collisionbox_right_offset = moveCol->offset;
  collisionbox_left_offset = MirroredOffset(moveCol->offset);
}

void fight_actorcomp_animate_colliderholder_character::OnDirectionChanged(float next_direction) {
  TurnShape(*hurtCol, next_direction, hurtbox_left_offset, hurtbox_right_offset);
  TurnShape(*moveCol, next_direction, collisionbox_left_offset, collisionbox_right_offset);
}

DESCRIBE(fight_actorcomp_animate_colliderholder_projectile, fight_actorcomp_colliderholder, moveCol);

// One shape serves as both body and hurt shape, so a single pair of offsets is enough.
void fight_actorcomp_animate_colliderholder_projectile::Created() {
  collisionbox_right_offset = moveCol->offset;
  collisionbox_left_offset = MirroredOffset(moveCol->offset);
}

void fight_actorcomp_animate_colliderholder_projectile::OnDirectionChanged(float next_direction) {
  TurnShape(*moveCol, next_direction, collisionbox_left_offset, collisionbox_right_offset);
}

DESCRIBE(fight_actorcomp_animate_colliderholder_AOE, fight_actorcomp_colliderholder, RectCollision);

void fight_actorcomp_animate_colliderholder_AOE::Created() {
  hurtbox_right_offset = RectCollision->offset;
  hurtbox_left_offset = MirroredOffset(RectCollision->offset);
}

void fight_actorcomp_animate_colliderholder_AOE::OnDirectionChanged(float next_direction) {
  TurnShape(*RectCollision, next_direction, hurtbox_left_offset, hurtbox_right_offset);
}
