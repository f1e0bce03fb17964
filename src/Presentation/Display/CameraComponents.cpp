#include "Presentation/Display/CameraComponents.h"

#include "Engine/Describe/Describe.h"
#include "Engine/Draw/Camera.h"
#include "Engine/Draw/ImagePass.h"

REGISTER_CLASS(CameraLookAt);

void CameraLookAt::Describe(Class<CameraLookAt>& c) {
  c.Base<Component>();
  c.Field("cam", &CameraLookAt::cam);
  c.Field("lookAt", &CameraLookAt::lookAt);
  c.Field("pause", &CameraLookAt::pause);
}

void CameraLookAt::Frame() {
  if (pause || !cam || !lookAt) return;
  const Vec3 way = lookAt->WorldPosition() - cam->GetNode().WorldPosition();
  if (way != Vec3(0)) cam->GetNode().SetWorldRotation(engine::LookRotation(way));
}

REGISTER_CLASS(DistortImageEffect);

void DistortImageEffect::Describe(Class<DistortImageEffect>& c) {
  c.Base<Component>();
  c.Field("imageEffectMaterial", &DistortImageEffect::imageEffectMaterial);
  c.Field("distortStrength", &DistortImageEffect::distortStrength);
}

void DistortImageEffect::Enabled() {
  cam = GetNode().Get<engine::Camera>();
  cam->pass = std::make_shared<engine::ImagePass>(imageEffectMaterial);
  LateFrame();
}

void DistortImageEffect::LateFrame() {
  if (cam && cam->pass) cam->pass->SetFloat("_DistortStrength", distortStrength);
}

void DistortImageEffect::Disabled() {
  if (cam) cam->pass.reset();
}
