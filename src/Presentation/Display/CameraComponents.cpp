/*
 * Turns a camera towards a node each frame, and gives a camera an image pass that lasts as long as
 * the effect is enabled.
 */
#include "Presentation/Display/CameraComponents.h"

#include "Engine/Describe/Describe.h"
#include "Engine/Draw/Camera.h"
#include "Engine/Draw/ImagePass.h"

DESCRIBE(CameraLookAt, Component, cam, lookAt, pause);

void CameraLookAt::Frame() {
  if (pause || !cam || !lookAt) return;
  const Vec3 way = lookAt->WorldPosition() - cam->GetNode().WorldPosition();
  // A zero vector has no direction, so the camera keeps its rotation.
  if (way != Vec3(0)) cam->GetNode().SetWorldRotation(engine::LookRotation(way));
}

DESCRIBE(DistortImageEffect, Component, imageEffectMaterial, distortStrength);

void DistortImageEffect::Enabled() {
  cam = GetNode().Get<engine::Camera>();
  cam->pass = std::make_shared<engine::ImagePass>(imageEffectMaterial);
  // Gives the new pass its strength now, not at some later frame.
  LateFrame();
}

void DistortImageEffect::LateFrame() {
  if (cam && cam->pass) cam->pass->SetFloat("_DistortStrength", distortStrength);
}

void DistortImageEffect::Disabled() {
  if (cam) cam->pass.reset();
}
