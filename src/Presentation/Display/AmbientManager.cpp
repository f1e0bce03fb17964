#include "Presentation/Display/AmbientManager.h"

#include "Engine/Describe/Describe.h"
#include "Engine/Draw/Camera.h"
#include "Engine/Draw/SpriteRenderer.h"

REGISTER_CLASS(AmbientManager);

void AmbientManager::Describe(Class<AmbientManager>& c) {
  c.Base<Component>();
  c.Field("RimColor", &AmbientManager::RimColor);
  c.Field("RimIntensity", &AmbientManager::RimIntensity);
  c.Field("zFogMax", &AmbientManager::zFogMax);
  c.Field("zFogMin", &AmbientManager::zFogMin);
  c.Field("zFogColor", &AmbientManager::zFogColor);
  c.Field("yFogMax", &AmbientManager::yFogMax);
  c.Field("yFogMin", &AmbientManager::yFogMin);
  c.Field("yFogColor", &AmbientManager::yFogColor);
  c.Field("Light", &AmbientManager::Light);
  c.Field("cLight", &AmbientManager::cLight);
  c.Field("overrideLightToWhite", &AmbientManager::overrideLightToWhite);
  c.Field("skyColor", &AmbientManager::skyColor);
  c.Field("camColorFollow", &AmbientManager::camColorFollow);
  c.Field("cam", &AmbientManager::cam);
  c.Field("skyFog", &AmbientManager::skyFog);
}

void AmbientManager::Apply() {
  engine::Ambience::Current() = {.light = overrideLightToWhite ? engine::kWhite : Light,
                                 .figureLight = overrideLightToWhite ? engine::kWhite : cLight,
                                 .rimColor = RimColor,
                                 .rimIntensity = RimIntensity,
                                 .depthFog = {zFogMin, zFogMax, zFogColor},
                                 .heightFog = {yFogMin, yFogMax, yFogColor},
                                 .skyColor = skyColor};
  const bool followsFog = camColorFollow == CamColorFollow::fogColor;
  if (cam) cam->background = followsFog ? zFogColor : skyColor;
  if (skyFog) skyFog->color = followsFog ? skyColor : zFogColor;
}

void AmbientManager::Disabled() { engine::Ambience::Current() = {}; }

REGISTER_CLASS(townBackground_tropical_cloud);

void townBackground_tropical_cloud::Describe(Class<townBackground_tropical_cloud>& c) {
  c.Base<Component>();
  c.Field("ambientManager", &townBackground_tropical_cloud::ambientManager);
  c.Field("_img", &townBackground_tropical_cloud::_img);
}

void townBackground_tropical_cloud::Frame() {
  if (!_img) _img = GetNode().Get<engine::SpriteRenderer>();
  _img->color = ambientManager->zFogColor * 1.3f;
}
