/*
 * Copies a scene's light, fog and sky into the one ambience that the engine shares, and tints the
 * camera background, the fog sprite and a cloud to suit.
 */
#include "Presentation/Display/AmbientManager.h"

#include "Engine/Describe/Describe.h"
#include "Engine/Draw/Camera.h"
#include "Engine/Draw/SpriteRenderer.h"

DESCRIBE(AmbientManager, Component, RimColor, RimIntensity, zFogMax, zFogMin, zFogColor, yFogMax, yFogMin, yFogColor,
         Light, cLight, overrideLightToWhite, skyColor, camColorFollow, OPTIONAL(cam), OPTIONAL(skyFog));

void AmbientManager::Apply() {
  engine::Ambience::Current() = {.light = overrideLightToWhite ? engine::kWhite : Light,
                                 .figureLight = overrideLightToWhite ? engine::kWhite : cLight,
                                 .rimColor = RimColor,
                                 .rimIntensity = RimIntensity,
                                 .depthFog = {zFogMin, zFogMax, zFogColor},
                                 .heightFog = {yFogMin, yFogMax, yFogColor},
                                 .skyColor = skyColor};
  // The two colours are swapped between background and sprite: whichever one the camera takes, the
  // sprite gets the other.
  const bool followsFog = camColorFollow == CamColorFollow::fogColor;
  if (cam) cam->background = followsFog ? zFogColor : skyColor;
  if (skyFog) skyFog->color = followsFog ? skyColor : zFogColor;
}

// Resets the shared ambience whoever wrote it last; another active manager fills it again in its
// next frame.
void AmbientManager::Disabled() { engine::Ambience::Current() = {}; }

DESCRIBE(townBackground_tropical_cloud, Component, ambientManager, _img);

void townBackground_tropical_cloud::Frame() {
  if (!_img) _img = GetNode().Get<engine::SpriteRenderer>();
  // Worked out afresh from the fog colour, so the factor does not build up: 0.5 gives 0.65 in each
  // frame.
  _img->color = ambientManager->zFogColor * 1.3f;
}
