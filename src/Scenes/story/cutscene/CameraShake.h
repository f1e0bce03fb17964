#pragma once

#include "Utilities/Vocabulary.h"

// Tilts the camera's pivot at random for as long as there is a force. The director's events set it.
class CameraShake : public Component {
 public:
  static constexpr float ShakeAmountBase = 0.75f;  // degrees

  static void Describe(Class<CameraShake>& c);
  void Created() override { initial_quaternion = cam_pivot->LocalRotation(); }

  Ref<Node> cam_pivot;

 protected:
  void Shake();
  void Begin(float force) { current_force = force; }
  void Stop() { current_force = 0; }

  float current_force = 0;

 private:
  engine::Quat initial_quaternion{1, 0, 0, 0};
};

// A jolt that dies away.
class story_camerashake_events : public CameraShake {
 public:
  static void Describe(Class<story_camerashake_events>& c);
  void ShakeCamera(float force) { Begin(force); }
  void StopShakeCamera() { Stop(); }
  void Frame() override;
};

// A rumble that lasts until it is stopped.
class story_camerashake_loop_events : public CameraShake {
 public:
  static void Describe(Class<story_camerashake_loop_events>& c);
  void ShakeCameraLoop(float force) { Begin(force); }
  void StopShakeCameraLoop() { Stop(); }
  void Frame() override { Shake(); }
};
