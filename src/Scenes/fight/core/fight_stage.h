#pragma once

#include <optional>

#include "Utilities/Vocabulary.h"

namespace engine {
class Animator;
class BoxCollider2D;
class Camera;
}  // namespace engine
class fight_stage;

// Frames the field and shakes the view. A window that is narrower than `designedAspect` shows the same width and more
// sky, so that the ends of the play area never leave the screen.
class fight_stage_camera : public Component {
 public:
  static constexpr float ShakeAmountBase = 0.75f;  // degrees for a force of 1

  static void Describe(Class<fight_stage_camera>& c);

  void Initialize(fight_stage* owner);
  // Shakes add up: 0.15 for a thud, 1 for a slam, 3 for a quake.
  void ShakeCamera(float force) { current_force += force; }
  // Comes closer to a place, as a fight ends there. What it shows was in sight before, so no scenery ends in it.
  void GoTo(Vec3 place);
  void ManualUpdate(float deltaTime);

  void Frame() override;

 private:
  void KeepWidth();
  void ComeCloser(float deltaTime);
  engine::Quat Aim() const;

  float designedAspect = 16.0f / 9;

  Ref<fight_stage> stage;
  engine::Quat initial_quaternion{};
  float current_force = 0;
  float designedFieldOfView = 0, framedAspect = 0;
  std::optional<Vec2> turn;  // to that place, in degrees
  float closeness = 0;
};

// The place of a floor, on the root of its template: play area, camera, gravity and scenery. Floors with rules of
// their own derive from it (stages/). The manager steps it on fight time.
class fight_stage : public Component {
 public:
  static void Describe(Class<fight_stage>& c);

  virtual void Initialize(const Value& value);
  virtual void ManualUpdate(float deltaTime);
  // How far the party has come, in levels, on a floor that has any.
  virtual float reachedLvPercentage() const { return 0; }

  float ground_y() const;
  float play_area_z() const;
  // What the camera shows at that z of the world.
  Rect GetWorldCameraRect(float z) const;
  Rect GetWorldCameraRect() const;
  void SetPlayAreaRect(const Rect& rect);

  Ref<engine::BoxCollider2D> play_area;  // where actors may stand; its lower edge is the ground
  Ref<engine::Camera> fight_camera;
  float gravity = 20;  // upward, so every floor sets a negative one
  Ref<fight_stage_camera> stage_camera;
  Ref<engine::Animator> bgAnimator;  // may be none
};
