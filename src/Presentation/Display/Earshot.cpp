/*
 * Tests the actor's layer bit in the camera masks, and looks for a canvas around it only if none
 * matches.
 */
#include "Presentation/Display/Earshot.h"

#include <algorithm>

#include "Engine/Draw/Camera.h"
#include "Engine/Ui/Canvas.h"

bool IsInEarshot(const Node& actor) {
  const auto cameras = engine::Camera::All();
  const auto shows = [&](const engine::Camera* camera) { return camera->LayerMask() >> actor.Layer() & 1; };
  return std::any_of(cameras.begin(), cameras.end(), shows) || engine::Canvas::Around(actor);
}
