#include "Scenes/fight/core/fight_stage.h"

#include <cmath>

#include "Engine/Animation/Animator.h"
#include "Engine/Core/Random.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Draw/Camera.h"
#include "Engine/Physics/Physics.h"
#include "Scenes/fight/core/fight_manager.h"

DESCRIBE(fight_stage_camera, Component, designedAspect);

void fight_stage_camera::Initialize(fight_stage* owner) {
  stage = owner;
  initial_quaternion = stage->fight_camera->GetNode().LocalRotation();
  if (designedFieldOfView == 0) designedFieldOfView = stage->fight_camera->fieldOfView;
  KeepWidth();
}

void fight_stage_camera::ManualUpdate(float deltaTime) {
  constexpr float kDecay = 5, kStill = 0.01f;
  if (current_force == 0) return;

  Node& camera = stage->fight_camera->GetNode();
  current_force = engine::Lerp(current_force, 0.0f, deltaTime * kDecay);
  if (current_force <= kStill) {
    current_force = 0;
    return camera.SetLocalRotation(initial_quaternion);
  }
  const engine::Random::ForLooks looks;
  const Vec3 tilt = engine::Random::InsideUnitSphere() * (current_force * ShakeAmountBase);
  camera.SetLocalRotation(initial_quaternion * engine::FromEuler({tilt.x, tilt.y, 0}));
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
  const float halfHeight =
      std::tan(designedFieldOfView / 2 * engine::kDegToRad) * std::max(designedAspect / aspect, 1.f);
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
