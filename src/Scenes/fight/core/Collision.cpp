#include "Scenes/fight/core/Collision.h"

#include "Scenes/fight/actors/fight_actor.h"
#include "Scenes/fight/core/Shapes.h"

namespace {

float GapFromPoint(float x, float left, float center, float right) { return x < center ? left - x : x - right; }

}  // namespace

bool KervoCircle::IncludePoint(Vec2 point) const { return CollisionChecker::CircleToPoint(center, radius, point); }

namespace CollisionChecker {

bool Check_Collision(const Rect& collider, const Rect& collidee, bool preciseCheck) {
  if (preciseCheck) return collider.Overlaps(collidee);
  return collider.Center().x < collidee.Center().x ? collider.XMax() >= collidee.x : collidee.XMax() >= collider.x;
}

bool Check_Collision(const KervoCircle& circle, const Rect& rect, bool preciseCheck) {
  return preciseCheck ? IntersectCircle(rect, circle) : Check_Collision(circle.Bounds(), rect);
}

bool Check_Collision(const KervoCircle& circle, const BoxCollider2D& box_col, bool preciseCheck) {
  return Check_Collision(circle, RectFromBoxCollider2D(box_col), preciseCheck);
}

bool Check_Collision(const Rect& rect, Vec2 vect, bool preciseCheck) {
  return preciseCheck ? rect.Contains(vect) : rect.x <= vect.x && vect.x <= rect.XMax();
}

bool Check_Collision(const KervoCircle& circle, Vec2 vect, bool preciseCheck) {
  return preciseCheck ? circle.IncludePoint(vect) : circle.left() <= vect.x && vect.x <= circle.right();
}

bool Check_Collision(const KervoCircle& A, const KervoCircle& B, bool) {
  return CircleToPoint(A.center, A.radius + B.radius, B.center);
}

bool Check_Collision(const BoxCollider2D& collider, const Rect& collidee, bool) {
  return RectFromBoxCollider2D(collider).Overlaps(collidee);
}

bool Check_Collision(const Rect& collider, const BoxCollider2D& collidee, bool) {
  return collider.Overlaps(RectFromBoxCollider2D(collidee));
}

bool Check_Collision(const BoxCollider2D& collider, const BoxCollider2D& collidee, bool) {
  return Check_Collision(RectFromBoxCollider2D(collider), RectFromBoxCollider2D(collidee));
}

bool IntersectCircle(const Rect& r, const KervoCircle& circle) {
  const int zone = GetRectZone(r, circle.center.x, circle.center.y);
  const Vec2 away = circle.center - r.Center();
  if (zone == 4) return true;
  if (zone == 1 || zone == 7) return std::abs(away.y) <= circle.radius + r.height / 2;
  if (zone == 3 || zone == 5) return std::abs(away.x) <= circle.radius + r.width / 2;
  return circle.IncludePoint({zone % 3 == 0 ? r.x : r.XMax(), zone < 3 ? r.y : r.YMax()});
}

int GetRectZone(const Rect& r, float circleX, float circleY) {
  const auto third = [](float at, float low, float high) { return at < low ? 0 : at > high ? 2 : 1; };
  return third(circleX, r.x, r.XMax()) + 3 * third(circleY, r.y, r.YMax());
}

bool CircleToPoint(Vec2 cPosition, float cRadius, Vec2 point) {
  const Vec2 way = point - cPosition;
  return way.x * way.x + way.y * way.y < cRadius * cRadius;
}

Rect RectFromBoxCollider2D(const BoxCollider2D& collider) {
  return Rect::Around(Vec2(collider.GetNode().WorldPosition()) + collider.offset, collider.size);
}

KervoCircle CircleFromCircleCollider2D(const CircleCollider2D& collider) {
  return {collider.GetNode().WorldPosition(), collider.radius};
}

float Get_Edge_Distance_Between(Vec2 from, const Rect& to) {
  return GapFromPoint(from.x, to.x, to.Center().x, to.XMax());
}

float Get_Edge_Distance_Between(Vec2 from, const BoxCollider2D& to) {
  return Get_Edge_Distance_Between(from, RectFromBoxCollider2D(to));
}

float Get_Edge_Distance_Between(Vec2 from, const CollisionInfo* to) {
  return GapFromPoint(from.x, to->Left(), to->Center().x, to->Right());
}

float Get_Edge_Distance_Between(const CollisionInfo* A, const CollisionInfo* B) {
  return A->Center().x < B->Center().x ? B->Left() - A->Right() : A->Left() - B->Right();
}

}  // namespace CollisionChecker

Vec2 BrimvaleEnginePhysics::CalculateForce(const fight_actor* actor, Vec2 attackerPos, float forceAmount) {
  const float side = actor->colliderholder->moveCollision()->Center().x >= attackerPos.x ? 1 : -1;
  return Vec2(side, 1) * (forceAmount * 0.70710677f);
}
