#include "Utilities/Palette/CameraFader.h"

#include "Engine/Describe/Describe.h"
#include "Engine/Tree/Node.h"

REGISTER_CLASS(CameraFader);

void CameraFader::Describe(engine::Class<CameraFader>& c) {
  c.Base<Component>();
  c.Field("pos", &CameraFader::pos);
}

void CameraFader::Created() {
  GetNode().SetLocalAngle(0);
  GetNode().SetLocalPosition(pos);
  GetNode().SetLocalScale(engine::Vec3(1));
}
