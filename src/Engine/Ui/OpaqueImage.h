#pragma once

#include "Engine/Ui/Image.h"

namespace engine {

// A stretched picture without clear parts: where it fills the screen, nothing that lies behind it is drawn, in this
// canvas or by earlier cameras. A ColorArea sees to that by itself.
class OpaqueImage : public Image {
 public:
  static void Describe(Class<OpaqueImage>& c);
  OpaqueImage() { fit = Fit::Stretch; }

  void Draw(Batch& batch, const Placement& place, float pixelsPerUnit) override;
};

}  // namespace engine
