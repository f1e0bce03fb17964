/*
 * Turns anchors, pivot, anchored position and size delta into a node's local position and size,
 * and converts between screen and rectangle. The setters change the fields and end in PlaceIn,
 * which stores the result and goes down to the child rectangles when size or pivot changed.
 * Reshaped also tells a parent that arranges this one, while PlaceOver, which the layout groups
 * call, does not, so arranging children does not set off the parent again. Screen queries go
 * through the camera of the surrounding canvas unless they are given one.
 */
#include "Engine/Ui/RectTransform.h"

#include <glm/common.hpp>
#include <glm/geometric.hpp>

#include "Engine/Draw/Camera.h"
#include "Engine/Ui/Canvas.h"
#include "Engine/Ui/WrittenPlace.h"

namespace engine {

RectTransform::RectTransform() = default;
RectTransform::~RectTransform() = default;

RectTransform* RectTransform::On(const Node& node) {
  for (const auto& owned : node.Components()) {
    Component& component = *owned;
    // Matches the exact type, which is what makes the static_cast valid.
    if (&typeid(component) == &typeid(RectTransform)) return static_cast<RectTransform*>(&component);
  }
  return nullptr;
}

RectTransform& RectTransform::Of(Node& node) {
  RectTransform* existing = On(node);
  return existing ? *existing : node.Add<RectTransform>();
}

RectTransform* RectTransform::Parent() const {
  // Nodes without a rectangle are skipped, just as PlaceChildren passes through them on the way
  // down.
  for (const Node* above = GetNode().Parent(); above; above = above->Parent()) {
    if (RectTransform* found = On(*above)) return found;
  }
  return nullptr;
}

void RectTransform::SetAnchors(Vec2 min, Vec2 max) {
  if (anchorMin == min && anchorMax == max) return;
  anchorMin = min;
  anchorMax = max;
  Reshaped();
}

void RectTransform::SetPivot(Vec2 value) {
  if (pivot == value) return;
  const Rect parentRect = ParentRect();
  // Between spread anchors the anchor point moves with the pivot. In a parent 200 wide with
  // anchors 0 and 1, going from 0.5 to 1 moves it by 100, so 100 is taken off and the node stays
  // put while the rectangle shifts around it.
  anchoredPosition -= parentRect.Size() * (anchorMax - anchorMin) * (value - pivot);
  pivot = value;
  PlaceIn(parentRect);
}

void RectTransform::SetAnchoredPosition(Vec2 value) {
  // Before the first placing even an equal value must go through, as the node has no position from
  // it yet.
  if (isPlaced && AnchoredPosition() == value) return;
  // PlaceIn reads the value back through AnchoredPosition(), so the remembered place is first
  // brought level with the node.
  placedAt = GetNode().LocalPosition();
  anchoredPosition = value;
  Place();
}

void RectTransform::SetSizeDelta(Vec2 value) {
  if (sizeDelta == value) return;
  sizeDelta = value;
  Reshaped();
}

void RectTransform::SetOffsets(Vec2 min, Vec2 max) {
  // The size goes first, because the next line uses it: offsets 10 and -30 give a delta of -40
  // and, with the pivot at 0.5, a position of -10.
  SetSizeDelta(max - min);
  SetAnchoredPosition(min + sizeDelta * pivot);
}

void RectTransform::PlaceOver(const Rect& area) {
  const Rect parentRect = ParentRect();
  // Solves the anchor rules backwards. In a parent from 0 to 400 with anchors 0 and 1, an area
  // from 50 to 350 gets the delta -100 and, with the pivot at 0.5, the position 50 + 150 - 200 =
  // 0.
  sizeDelta = area.Size() - parentRect.Size() * (anchorMax - anchorMin);
  placedAt = GetNode().LocalPosition();
  anchoredPosition = area.Min() + area.Size() * pivot - AnchorPointIn(parentRect);
  PlaceIn(parentRect);
}

Rect RectTransform::AreaInParent() const {
  const Vec2 corner = Vec2(GetNode().LocalPosition()) - Size() * pivot;
  return {corner.x, corner.y, Size().x, Size().y};
}

Rect RectTransform::ParentRect() const {
  const RectTransform* parent = Parent();
  // Without a parent rectangle the anchors all fall on the origin, and the size delta alone
  // counts.
  return parent ? parent->LocalRect() : Rect{};
}

Vec2 RectTransform::AnchorPointIn(const Rect& parentRect) const {
  return parentRect.Min() + parentRect.Size() * (anchorMin + (anchorMax - anchorMin) * pivot);
}

void RectTransform::PlaceIn(const Rect& parentRect) {
  Node& node = GetNode();
  anchoredPosition = AnchoredPosition();
  placedAt = AnchorPointIn(parentRect) + anchoredPosition;
  placedUnder = node.Parent();
  if (placedAt != Vec2(node.LocalPosition())) node.SetLocalPosition({placedAt, node.LocalPosition().z});

  const Vec2 newSize = SizeIn(parentRect);
  // Children depend on this rectangle's size and pivot, not on its position, so a mere move ends
  // here.
  if (isPlaced && size == newSize && placedPivot == pivot) return;
  isPlaced = true;
  size = newSize;
  placedPivot = pivot;
  // Comes after size and pivot are stored, since the children are placed in the new rectangle.
  PlaceChildren(node, LocalRect());
  Queue();
}

void RectTransform::PlaceChildren(const Node& node, const Rect& area) {
  for (const auto& child : node.Children()) {
    RectTransform* rectangle = On(*child);
    rectangle ? rectangle->PlaceIn(area) : PlaceChildren(*child, area);
  }
}

void RectTransform::Reshaped() {
  Place();
  if (RectTransform* parent = ArrangingParent()) parent->ContentChanged();
}

void RectTransform::FieldsChanged() { Reshaped(); }

void RectTransform::TreeChanged() {
  // Another parent means another rectangle to anchor in. A group lays out again in either case, as
  // its children may have changed.
  if (placedUnder != GetNode().Parent()) Place();
  if (Group()) ContentChanged();
}

std::array<Vec3, 4> RectTransform::WorldCorners() const {
  const Rect area = LocalRect();
  const Node& node = GetNode();
  return {node.ToWorld({area.x, area.y, 0}), node.ToWorld({area.x, area.YMax(), 0}), node.ToWorld({area.Max(), 0}),
          node.ToWorld({area.XMax(), area.y, 0})};
}

namespace {

template <class Convert>
Rect BoxRound(const std::array<Vec3, 4>& corners, Convert convert) {
  // Starts from a real corner, so no made-up extreme can get into the box.
  Vec2 low = convert(corners[0]), high = low;
  for (const Vec3& corner : std::span(corners).subspan(1)) {
    const Vec2 point = convert(corner);
    low = glm::min(low, point);
    high = glm::max(high, point);
  }
  return Rect::FromCorners(low, high);
}

}  // namespace

Rect RectTransform::BoundsIn(const Node& other) const {
  return BoxRound(WorldCorners(), [&other](Vec3 corner) { return other.ToLocal(corner); });
}

Camera* RectTransform::ViewCamera() const {
  const Canvas* canvas = Canvas::Around(GetNode());
  return canvas ? canvas->ViewCamera() : nullptr;
}

std::optional<Vec2> RectTransform::ScreenToLocal(Vec2 screenPoint, const Camera* camera) const {
  if (!camera) camera = ViewCamera();
  return camera ? HitPoint(camera->ScreenToRay(screenPoint)) : std::nullopt;
}

std::optional<Vec2> RectTransform::HitPoint(const Ray& ray) const {
  // origin + u x + v y lies on the ray; solved by Cramer's rule.
  const Mat4& world = GetNode().WorldMatrix();
  // The cross product with the direction removes the ray's length from the equations. For unit
  // axes, direction (0, 0, -1) and offset (3, 4, 10), the determinant is -1 and the products are
  // -3 and -4, which gives the point (3, 4).
  const Vec3 x(world[0]), y(world[1]), offset = ray.origin - Vec3(world[3]);
  const Vec3 acrossY = glm::cross(y, ray.direction);
  const float determinant = glm::dot(x, acrossY);
  // The ray runs along the rectangle's plane, or the rectangle is scaled flat: there is no single
  // point.
  if (determinant == 0) return {};
  return Vec2(glm::dot(offset, acrossY), glm::dot(offset, glm::cross(ray.direction, x))) / determinant;
}

bool RectTransform::ContainsScreenPoint(Vec2 screenPoint, const Camera* camera) const {
  const std::optional<Vec2> local = ScreenToLocal(screenPoint, camera);
  // No camera or no hit counts as outside.
  return local && LocalRect().Contains(*local);
}

std::optional<Rect> RectTransform::ScreenRect() const {
  const Camera* camera = ViewCamera();
  if (!camera) return {};
  // A turned rectangle gets the upright box around its four corners, which is larger than itself.
  return BoxRound(WorldCorners(), [camera](Vec3 corner) { return camera->WorldToScreen(corner); });
}

}  // namespace engine
