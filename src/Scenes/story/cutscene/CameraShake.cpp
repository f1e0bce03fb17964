#include "Scenes/story/cutscene/CameraShake.h"

#include <glm/gtc/quaternion.hpp>

#include "Engine/Core/Random.h"
#include "Engine/Describe/Describe.h"

void CameraShake::Describe(Class<CameraShake>& c) {
  c.Base<Component>();
  c.Field("cam_pivot", &CameraShake::cam_pivot);
}

void CameraShake::Shake() {
  if (current_force == 0) return cam_pivot->SetLocalRotation(initial_quaternion);
  const Vec3 tilt = engine::Random::InsideUnitSphere() * current_force * ShakeAmountBase;
  cam_pivot->SetLocalRotation(initial_quaternion * engine::FromEuler({tilt.x, tilt.y, 0}));
}

REGISTER_CLASS(story_camerashake_events);
void story_camerashake_events::Describe(Class<story_camerashake_events>& c) {
  c.Base<CameraShake>();
  c.Method("ShakeCamera", &story_camerashake_events::ShakeCamera);
  c.Method("StopShakeCamera", &story_camerashake_events::StopShakeCamera);
}

void story_camerashake_events::Frame() {
  current_force *= 0.96f;
  Shake();
  if (current_force <= 0.0001f) Stop();
}

REGISTER_CLASS(story_camerashake_loop_events);
void story_camerashake_loop_events::Describe(Class<story_camerashake_loop_events>& c) {
  c.Base<CameraShake>();
  c.Method("ShakeCameraLoop", &story_camerashake_loop_events::ShakeCameraLoop);
  c.Method("StopShakeCameraLoop", &story_camerashake_loop_events::StopShakeCameraLoop);
}
