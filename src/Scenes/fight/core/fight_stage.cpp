#include "Scenes/fight/core/fight_stage.h"

#include <cmath>

#include "Engine/Animation/Animator.h"
#include "Engine/Core/Random.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Draw/Camera.h"
#include "Engine/Physics/Physics.h"
#include "Scenes/fight/core/fight_manager.h"

namespace {

constexpr float kCloseUp = 0.6f;  // of the picture's width that is left

}  // namespace

DESCRIBE(fight_stage_camera, Component, designedAspect);

void fight_stage_camera::Initialize(fight_stage* owner) {
  stage = owner;
  initial_quaternion = stage->fight_camera->GetNode().LocalRotation();
  if (designedFieldOfView == 0) designedFieldOfView = stage->fight_camera->fieldOfView;
  KeepWidth();
}

void fight_stage_camera::ManualUpdate(float deltaTime) {
  constexpr float kDecay = 5, kStill = 0.01f;
  if (turn) ComeCloser(deltaTime);
  if (current_force == 0) return;

  Node& camera = stage->fight_camera->GetNode();
  current_force = engine::Lerp(current_force, 0.0f, deltaTime * kDecay);
  if (current_force <= kStill) {
    current_force = 0;
    return camera.SetLocalRotation(Aim());
  }
  const engine::Random::ForLooks looks;
  const Vec3 tilt = engine::Random::InsideUnitSphere() * (current_force * ShakeAmountBase);
  camera.SetLocalRotation(Aim() * engine::FromEuler({tilt.x, tilt.y, 0}));
}

void fight_stage_camera::GoTo(Vec3 place) {
  const engine::Camera& camera = *stage->fight_camera;
  const float halfHeight = std::tan(camera.fieldOfView / 2 * engine::kDegToRad);
  const Vec2 edge = halfHeight * Vec2(camera.Aspect(), 1), room = (1 - kCloseUp) * edge;
  const Vec2 way = glm::clamp((Vec2(camera.WorldToView(place)) * 2.0f - 1.0f) * edge, -room, room);
  turn = engine::kRadToDeg * Vec2(-std::atan(way.y), std::atan(way.x));
}

void fight_stage_camera::ComeCloser(float deltaTime) {
  constexpr float kEasing = 4;
  closeness = engine::Lerp(closeness, 1.0f, engine::Clamp01(deltaTime * kEasing));
  framedAspect = 0;
  KeepWidth();
  stage->fight_camera->GetNode().SetLocalRotation(Aim());
}

engine::Quat fight_stage_camera::Aim() const {
  return turn ? initial_quaternion * engine::FromEuler({*turn * closeness, 0}) : initial_quaternion;
}

// The window may be resized at any time, also in a pause.
void fight_stage_camera::Frame() {
  if (stage) KeepWidth();
}

void fight_stage_camera::KeepWidth() {
  engine::Camera& camera = *stage->fight_camera;
  const float aspect = camera.Aspect();
  if (aspect == framedAspect || aspect <= 0) return;
  framedAspect = aspect;
  const float halfHeight = std::tan(designedFieldOfView / 2 * engine::kDegToRad) *
                           std::max(designedAspect / aspect, 1.f) * engine::Lerp(1.0f, kCloseUp, closeness);
  camera.fieldOfView = 2 * std::atan(halfHeight) * engine::kRadToDeg;
}

DESCRIBE(fight_stage, Component, play_area, fight_camera, gravity, stage_camera, OPTIONAL(bgAnimator));

void fight_stage::Initialize(const Value& value) { stage_camera->Initialize(this); }

void fight_stage::ManualUpdate(float deltaTime) {
  if (!fight_manager::ins->IsPaused()) stage_camera->ManualUpdate(deltaTime);
}

float fight_stage::ground_y() const { return play_area->Bounds().y; }

float fight_stage::play_area_z() const { return play_area->GetNode().WorldPosition().z; }

Rect fight_stage::GetWorldCameraRect(float z) const {
  const float distance = z - fight_camera->GetNode().WorldPosition().z;
  return Rect::FromCorners(fight_camera->ViewToWorld({0, 0, distance}), fight_camera->ViewToWorld({1, 1, distance}));
}

Rect fight_stage::GetWorldCameraRect() const { return GetWorldCameraRect(play_area_z()); }

void fight_stage::SetPlayAreaRect(const Rect& rect) {
  play_area->size = rect.Size();
  play_area->offset = rect.Center() - Vec2(play_area->GetNode().WorldPosition());
}
