#include "Scenes/story/story_camera.h"

#include "Engine/Describe/Describe.h"
#include "Engine/Draw/Camera.h"

namespace {

constexpr float kHalfWidth = 6.4f, kHalfHeight = 3.6f;
constexpr float kBottomOfPlaces = -4.8f;

}  // namespace

DESCRIBE(story_camera, Component, target, zoom);

void story_camera::Created() {
  camera = GetNode().Get<engine::Camera>();
  LateFrame();
}

void story_camera::LateFrame() {
  const float halfHeight = std::max(kHalfHeight, kHalfWidth / camera->Aspect()) / zoom;
  camera->orthographicSize = halfHeight;
  GetNode().SetLocalPosition({target.x, std::max(target.y, kBottomOfPlaces + halfHeight), GetNode().LocalPosition().z});
}
