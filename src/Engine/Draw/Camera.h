#pragma once

#include <memory>
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "Engine/Core/Math.h"
#include "Engine/Platform/Window.h"
#include "Engine/Tree/Component.h"

namespace engine {

class ImagePass;
class RenderTarget;

struct Ray {
  Vec3 At(float distance) const { return origin + direction * distance; }
  // The distance to the hit; none when the ray runs beside it or away from it.
  std::optional<float> HitPlane(const Vec3& point, const Vec3& normal) const;
  std::optional<float> HitBox(const Vec3& low, const Vec3& high) const;

  Vec3 origin{};
  Vec3 direction{0, 0, 1};
};

// Looks along its node's +z, y up; the node's scale does not count. Screen points are window pixels from the lower
// left, view points shares of the viewport, and the z of both is the distance before the camera.
class Camera : public Component {
 public:
  static void Describe(Class<Camera>& c);
  ~Camera() override;

  // The enabled cameras in drawing order.
  static std::span<Camera* const> All();

  Vec3 WorldToView(const Vec3& point) const;
  Vec3 ViewToWorld(const Vec3& point) const;
  Vec3 WorldToScreen(const Vec3& point) const;
  Vec3 ScreenToWorld(const Vec3& point) const;
  Ray ScreenToRay(const Vec2& point) const;

  // The viewport in pixels of the window, or of the target when there is one.
  Rect PixelRect() const;
  float Aspect() const;
  Mat4 WorldToClip(float aspect) const;
  // One bit for each view layer in `layers`.
  uint32_t LayerMask() const;

  bool orthographic = true;
  float orthographicSize = 3.6f;  // half the height that is seen
  float fieldOfView = 60;         // degrees, from bottom to top
  float nearPlane = 0.3f;         // of a perspective camera; a flat one sees as far behind as before itself
  float farPlane = 1000;
  Rect viewport{0, 0, 1, 1};
  int order = 0;  // higher draws later
  bool clears = true;
  Color background{0, 0, 0, 1};
  std::vector<std::string> layers{"default"};
  std::shared_ptr<RenderTarget> target;  // none: the window
  std::shared_ptr<ImagePass> pass;       // the finished image is drawn through it

  void Enabled() override;
  void Disabled() override;

 private:
  float HalfHeightAt(float depth) const;
};

}  // namespace engine
