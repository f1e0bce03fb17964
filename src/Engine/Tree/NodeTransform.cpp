/*
 * Converts between local and world places, with the world matrix cached per node. Setters mark a
 * node and those below as stale, and Refresh rebuilds a matrix on demand, ancestors first. World
 * rotation, world scale and ToLocal walk up the parents instead of using that cache.
 */
#include <glm/gtc/quaternion.hpp>

#include "Engine/Tree/Node.h"

namespace engine {

Quat Node::LocalRotation() const { return flat ? glm::angleAxis(angle * kDegToRad, Vec3(0, 0, 1)) : rotation; }

void Node::SetLocalRotation(Quat value) {
  // An exact identity returns the node to the cheap flat form.
  if (value == Quat(1, 0, 0, 0)) return SetLocalAngle(0);
  rotation = value;
  flat = false;
  Moved();
}

void Node::SetLocalEuler(Vec3 degrees) {
  if (degrees.x == 0 && degrees.y == 0) return SetLocalAngle(degrees.z);
  SetLocalRotation(FromEuler(degrees));
}

void Node::MarkStale() {
  stale = true;
  // Moved stops at a child that is stale already, because everything below it is stale too.
  for (const auto& child : children) child->Moved();
}

void Node::Refresh() const {
  static constexpr Mat4 kIdentity{1};
  const Mat4& above = parent ? parent->WorldMatrix() : kIdentity;
  if (flat) {
    const float sine = angle == 0 ? 0 : std::sin(angle * kDegToRad);
    const float cosine = angle == 0 ? 1 : std::cos(angle * kDegToRad);
    // Scale applies first, then the turn, then the parent. At 90 degrees the x axis becomes the
    // parent's y axis times scale.x.
    world[0] = (above[0] * cosine + above[1] * sine) * scale.x;
    world[1] = (above[1] * cosine - above[0] * sine) * scale.y;
    world[2] = above[2] * scale.z;
  } else {
    const glm::mat3 turn = glm::mat3_cast(rotation);
    // The 0 keeps the parent's translation out of the axes.
    for (int axis = 0; axis < 3; ++axis) world[axis] = above * Vec4(turn[axis] * scale[axis], 0);
  }
  world[3] = above[0] * position.x + above[1] * position.y + above[2] * position.z + above[3];
  stale = false;
  ++worldStamp;
}

void Node::SetWorldPosition(Vec3 value) { SetLocalPosition(parent ? parent->ToLocal(value) : value); }

Quat Node::WorldRotation() const { return parent ? parent->WorldRotation() * LocalRotation() : LocalRotation(); }

void Node::SetWorldRotation(Quat value) {
  // For a unit quaternion the conjugate is the inverse, so this takes the parent's turn off.
  SetLocalRotation(parent ? glm::conjugate(parent->WorldRotation()) * value : value);
}

Vec3 Node::WorldScale() const { return parent ? parent->WorldScale() * scale : scale; }

Vec3 Node::ToWorld(Vec3 localPoint) const { return Vec3(WorldMatrix() * Vec4(localPoint, 1)); }

// Undone step by step instead of by an inverse matrix: an axis that is scaled to 0 then gives 0, not infinity.
Vec3 Node::ToLocal(Vec3 worldPoint) const {
  // The root is undone first. At position 10 and scale 2 without a turn, world 14 becomes 4 and
  // then 2.
  Vec3 point = (parent ? parent->ToLocal(worldPoint) : worldPoint) - position;
  if (!flat || angle != 0) point = glm::conjugate(LocalRotation()) * point;
  for (int axis = 0; axis < 3; ++axis) point[axis] = scale[axis] == 0 ? 0 : point[axis] / scale[axis];
  return point;
}

Vec3 Node::DirectionToWorld(Vec3 localDirection) const { return WorldRotation() * localDirection; }

}  // namespace engine
