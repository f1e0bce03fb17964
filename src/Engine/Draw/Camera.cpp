/*
 * Carries points between the world, a camera's view and the screen, builds the matrix for drawing,
 * and keeps the enabled cameras in drawing order. Screen points pass through view points on their
 * way to the world and back. These steps and the matrix take their scale from the same half
 * height, so picking and drawing agree. Rays for picking are made from two such points and tested
 * here against planes and boxes.
 */
#include "Engine/Draw/Camera.h"

#include <glm/geometric.hpp>
#include <glm/gtc/quaternion.hpp>

#include "Engine/Describe/Describe.h"
#include "Engine/Draw/RenderTarget.h"
#include "Engine/Tree/Node.h"

namespace engine {

namespace {

std::vector<Camera*>& EnabledCameras() {
  [[clang::no_destroy]] static std::vector<Camera*> cameras;  // a camera may outlive every static
  return cameras;
}

}  // namespace

std::optional<float> Ray::HitPlane(const Vec3& point, const Vec3& normal) const {
  const float closing = glm::dot(direction, normal);
  // Near zero the ray runs along the plane and the division would blow up. From z = -5 along +z to
  // a plane at z = 0, `closing` is 1 and the distance 5.
  if (std::abs(closing) < 1e-6f) return std::nullopt;
  const float distance = glm::dot(point - origin, normal) / closing;
  return distance >= 0 ? std::optional(distance) : std::nullopt;
}

std::optional<float> Ray::HitBox(const Vec3& low, const Vec3& high) const {
  // Each axis narrows the stretch of the ray that lies between the box's two faces. As `enters`
  // starts at 0, a ray from inside hits at 0, and a box behind gives none.
  float enters = 0, leaves = std::numeric_limits<float>::infinity();
  for (int axis = 0; axis < 3; ++axis) {
    if (direction[axis] == 0) {
      if (origin[axis] < low[axis] || origin[axis] > high[axis]) return std::nullopt;
      continue;
    }
    const float a = (low[axis] - origin[axis]) / direction[axis], b = (high[axis] - origin[axis]) / direction[axis];
    enters = std::max(enters, std::min(a, b));
    leaves = std::min(leaves, std::max(a, b));
  }
  return enters <= leaves ? std::optional(enters) : std::nullopt;
}

DESCRIBE(Camera, Component, orthographic, orthographicSize, fieldOfView, nearPlane, farPlane, viewport, order, clears,
         background, layers);

Camera::~Camera() { std::erase(EnabledCameras(), this); }

void Camera::Enabled() { EnabledCameras().push_back(this); }

void Camera::Disabled() { std::erase(EnabledCameras(), this); }

std::span<Camera* const> Camera::All() {
  std::vector<Camera*>& cameras = EnabledCameras();
  // `order` is a public field, so it is checked at each call; equal orders keep their places. The
  // span shows the shared list itself, so enabling or disabling a camera may spoil it.
  if (!std::ranges::is_sorted(cameras, {}, &Camera::order)) std::ranges::stable_sort(cameras, {}, &Camera::order);
  return cameras;
}

Rect Camera::PixelRect() const {
  const PixelSize size = target ? target->Size() : Window::Size();
  return {viewport.x * size.width, viewport.y * size.height, viewport.width * size.width,
          viewport.height * size.height};
}

float Camera::Aspect() const {
  const Rect pixels = PixelRect();
  return pixels.height > 0 ? pixels.width / pixels.height : 1;
}

float Camera::HalfHeightAt(float depth) const {
  return orthographic ? orthographicSize : depth * std::tan(fieldOfView * kDegToRad / 2);
}

Vec3 Camera::WorldToView(const Vec3& point) const {
  const Vec3 seen = glm::conjugate(GetNode().WorldRotation()) * (point - GetNode().WorldPosition());
  const float height = 2 * HalfHeightAt(seen.z);
  // A perspective camera sees a height of 0 at its own depth; the middle is given instead of
  // dividing by it.
  if (height == 0) return {0.5f, 0.5f, seen.z};
  return {0.5f + seen.x / (height * Aspect()), 0.5f + seen.y / height, seen.z};
}

Vec3 Camera::ViewToWorld(const Vec3& point) const {
  const float height = 2 * HalfHeightAt(point.z);
  const Vec3 seen((point.x - 0.5f) * height * Aspect(), (point.y - 0.5f) * height, point.z);
  return GetNode().WorldPosition() + GetNode().WorldRotation() * seen;
}

Vec3 Camera::WorldToScreen(const Vec3& point) const {
  const Vec3 view = WorldToView(point);
  const Rect pixels = PixelRect();
  return {pixels.Min() + Vec2(view) * pixels.Size(), view.z};
}

Vec3 Camera::ScreenToWorld(const Vec3& point) const {
  const Rect pixels = PixelRect();
  return ViewToWorld({(Vec2(point) - pixels.Min()) / pixels.Size(), point.z});
}

Ray Camera::ScreenToRay(const Vec2& point) const {
  // At depth 0 this is the perspective camera's own position, but for a flat one a point on its
  // plane, which makes flat rays parallel.
  const Vec3 origin = ScreenToWorld({point, 0});
  return {origin, glm::normalize(ScreenToWorld({point, 10}) - origin)};
}

Mat4 Camera::WorldToClip(float aspect) const {
  Mat4 projection(0);
  projection[1][1] = 1 / HalfHeightAt(1);
  projection[0][0] = projection[1][1] / aspect;
  if (orthographic) {
    projection[2][2] = 1 / farPlane;
    projection[3][3] = 1;
  } else {
    // With w set to z, nearPlane comes out at -1 and farPlane at 1 after the division.
    projection[2][2] = (farPlane + nearPlane) / (farPlane - nearPlane);
    projection[3][2] = -2 * farPlane * nearPlane / (farPlane - nearPlane);
    projection[2][3] = 1;
  }
  Mat4 view = glm::mat4_cast(glm::conjugate(GetNode().WorldRotation()));
  view[3] = view * Vec4(-GetNode().WorldPosition(), 1);
  return projection * view;
}

uint32_t Camera::LayerMask() const {
  uint32_t mask = 0;
  for (const std::string& name : layers) mask |= 1u << LayerNamed(name);
  return mask;
}

}  // namespace engine
