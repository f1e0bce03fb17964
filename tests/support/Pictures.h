#pragma once

#include <gmock/gmock.h>

#include "Engine/Core/ColorText.h"
#include "Engine/Draw/Camera.h"
#include "Engine/Draw/Drawing.h"
#include "Engine/Tree/Node.h"
#include "Engine/Tree/World.h"

// A flat camera at the origin that sees `height` world units from bottom to top, over black.
inline engine::Camera& SpawnCamera(float height) {
  auto& camera = engine::World::Root().AddChild("camera").Add<engine::Camera>();
  camera.orthographicSize = height / 2;
  return camera;
}

inline engine::Picture Shoot(engine::Camera& camera, engine::PixelSize size) {
  engine::Camera* cameras[] = {&camera};
  return engine::Capture(cameras, size);
}

// Within what eight bits a channel can tell apart.
MATCHER_P(LooksLike, expected, "looks like " + engine::ToHex(expected)) {
  *result_listener << "is " << engine::ToHex(arg);
  const engine::Color off = arg - expected;
  return std::max({std::abs(off.r), std::abs(off.g), std::abs(off.b), std::abs(off.a)}) < 0.012f;
}
