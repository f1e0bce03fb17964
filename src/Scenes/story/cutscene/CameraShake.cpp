/*
 * Turns the camera's pivot away from its initial rotation by a random tilt, scaled by the current
 * force, which the derived classes let fade or hold.
 */
#include "Scenes/story/cutscene/CameraShake.h"

#include <glm/gtc/quaternion.hpp>

#include "Engine/Core/Random.h"
#include "Engine/Describe/Describe.h"

void CameraShake::Describe(Class<CameraShake>& c) {
  c.Base<Component>();
  MEMBERS(cam_pivot);
}

void CameraShake::Shake() {
  if (current_force == 0) return cam_pivot->SetLocalRotation(initial_quaternion);
  // Each tilt starts from the initial rotation, so they never add up. At force 1 neither angle
  // exceeds 0.75 degrees, and z stays 0 so that the picture does not roll.
  const Vec3 tilt = engine::Random::InsideUnitSphere() * current_force * ShakeAmountBase;
  cam_pivot->SetLocalRotation(initial_quaternion * engine::FromEuler({tilt.x, tilt.y, 0}));
}

DESCRIBE(story_camerashake_events, CameraShake, ShakeCamera, StopShakeCamera);

void story_camerashake_events::Frame() {
  // The decay goes by frames, not by time: a force of 1 takes 226 frames to fall below 0.0001. The
  // frame after Stop puts the pivot back exactly.
  current_force *= 0.96f;
  Shake();
  if (current_force <= 0.0001f) Stop();
}

DESCRIBE(story_camerashake_loop_events, CameraShake, ShakeCameraLoop, StopShakeCameraLoop);
