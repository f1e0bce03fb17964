/*
 * Finds what lies under a screen point: the registered interface test is asked first, then the
 * cameras from last to first, by a ray at the touch boxes. Boxes enter a shared list when enabled
 * and leave it when disabled, so the search itself need not ask.
 */
#include "Engine/Input/HitTest.h"

#include <glm/common.hpp>

#include "Engine/Describe/Describe.h"
#include "Engine/Draw/Camera.h"
#include "Engine/Tree/Node.h"

namespace engine {
namespace {

Hit (*interfaceHitTest)(Vec2) = nullptr;
std::vector<TouchBox*> boxes;

// Of two boxes at one depth the later in the tree is drawn on top, and so is touched.
Node* NearestBox(const Camera& camera, Vec2 screenPoint) {
  const Ray ray = camera.ScreenToRay(screenPoint);
  const uint32_t layers = camera.LayerMask();
  Node* nearest = nullptr;
  float nearestDistance = 0;
  for (const TouchBox* box : boxes) {
    Node& node = box->GetNode();
    // Bit n of the mask stands for layer n.
    if (!(layers >> node.Layer() & 1)) continue;
    const auto [low, high] = box->WorldBounds();
    const std::optional<float> distance = ray.HitBox(low, high);
    if (!distance) continue;
    if (nearest &&
        (*distance == nearestDistance ? node.TreeOrder() < nearest->TreeOrder() : *distance > nearestDistance))
      continue;
    nearest = &node;
    nearestDistance = *distance;
  }
  return nearest;
}

}  // namespace

void SetInterfaceHitTest(Hit (*test)(Vec2)) { interfaceHitTest = test; }

Hit HitAt(Vec2 screenPoint) {
  if (const Hit hit = interfaceHitTest ? interfaceHitTest(screenPoint) : Hit{}; hit.node) return hit;
  const auto cameras = Camera::All();
  for (auto next = cameras.rbegin(); next != cameras.rend(); ++next) {
    Camera& camera = **next;
    if (camera.target || !camera.PixelRect().Contains(screenPoint)) continue;
    // A camera that hits no box leaves the point to the one before it in the list.
    if (Node* node = NearestBox(camera, screenPoint)) return {node, &camera};
  }
  return {};
}

DESCRIBE(TouchBox, Component, center, size);

TouchBox::Bounds TouchBox::WorldBounds() const {
  const Mat4& world = GetNode().WorldMatrix();
  Vec3 reach{0};
  // The absolute share of every axis is added, so that a turned box is still enclosed: 2 x 1 x 0
  // turned by 90 degrees about z reaches 0.5, 1, 0 from the middle.
  for (const int axis : {0, 1, 2}) reach += glm::abs(Vec3(world[axis]) * (size[axis] / 2));
  const Vec3 middle = GetNode().ToWorld(center);
  return {middle - reach, middle + reach};
}

void TouchBox::Enabled() { boxes.push_back(this); }
void TouchBox::Disabled() { std::erase(boxes, this); }

}  // namespace engine
