#pragma once

#include "Engine/Physics/Physics.h"
#include "Utilities/Vocabulary.h"

class CollisionInfo;
class fight_actor;

using engine::BoxCollider2D;
using engine::CircleCollider2D;

struct KervoCircle {
  KervoCircle() = default;
  KervoCircle(Vec2 center, float radius) : center(center), radius(radius) {}
  KervoCircle(float x, float y, float radius) : center(x, y), radius(radius) {}

  float left() const { return center.x - radius; }
  float right() const { return center.x + radius; }
  float top() const { return center.y + radius; }
  float bottom() const { return center.y - radius; }
  Rect Bounds() const { return {left(), bottom(), 2 * radius, 2 * radius}; }
  // The rim is outside.
  bool IncludePoint(Vec2 point) const;

  Vec2 center{};
  float radius = 0;
};

// What touches what. Everybody stands on one line, so the usual test compares only the reach in x, and there touching
// counts; `preciseCheck` asks for the true overlap in the plane.
namespace CollisionChecker {

bool Check_Collision(const Rect& collider, const Rect& collidee, bool preciseCheck = false);
bool Check_Collision(const KervoCircle& circle, const Rect& rect, bool preciseCheck = false);
bool Check_Collision(const KervoCircle& circle, const BoxCollider2D& box_col, bool preciseCheck = false);
bool Check_Collision(const Rect& rect, Vec2 vect, bool preciseCheck = false);
bool Check_Collision(const KervoCircle& circle, Vec2 vect, bool preciseCheck = false);
// These are always precise.
bool Check_Collision(const KervoCircle& A, const KervoCircle& B, bool preciseCheck = false);
bool Check_Collision(const BoxCollider2D& collider, const Rect& collidee, bool preciseCheck = false);
bool Check_Collision(const Rect& collider, const BoxCollider2D& collidee, bool preciseCheck = false);
// This one never is.
bool Check_Collision(const BoxCollider2D& collider, const BoxCollider2D& collidee, bool preciseCheck = false);

bool IntersectCircle(const Rect& r, const KervoCircle& circle);
// Where a point lies, from 0 (below and left) row by row to 8 (above and right); 4 is inside.
int GetRectZone(const Rect& r, float circleX, float circleY);
bool CircleToPoint(Vec2 cPosition, float cRadius, Vec2 point);

// Neither is scaled, and the circle ignores its offset.
Rect RectFromBoxCollider2D(const BoxCollider2D& collider);
KervoCircle CircleFromCircleCollider2D(const CircleCollider2D& collider);

// The gap in x up to the nearer edge; negative where they overlap.
float Get_Edge_Distance_Between(Vec2 from, const Rect& to);
float Get_Edge_Distance_Between(Vec2 from, const BoxCollider2D& to);
float Get_Edge_Distance_Between(Vec2 from, const CollisionInfo* to);
float Get_Edge_Distance_Between(const CollisionInfo* A, const CollisionInfo* B);
template <class Shape>
float Get_Edge_Distance_Between(const Node& from, const Shape& to) {
  return Get_Edge_Distance_Between(Vec2(from.WorldPosition()), to);
}

}  // namespace CollisionChecker

namespace BrimvaleEnginePhysics {
// What a hit does to something that tumbles: 45 degrees up, and away from the attacker.
Vec2 CalculateForce(const fight_actor* actor, Vec2 attackerPos, float forceAmount);
}  // namespace BrimvaleEnginePhysics
