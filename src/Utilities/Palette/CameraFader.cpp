/*
 * When created, moves its node to `pos` with no local rotation and a scale of 1.
 */
#include "Utilities/Palette/CameraFader.h"

#include "Engine/Describe/Describe.h"
#include "Engine/Tree/Node.h"

DESCRIBE(CameraFader, Component, pos);

void CameraFader::Created() {
  GetNode().SetLocalAngle(0);
  GetNode().SetLocalPosition(pos);
  GetNode().SetLocalScale(engine::Vec3(1));
}
