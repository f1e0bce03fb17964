#pragma once

#include "Engine/Ui/Graphic.h"

namespace engine {

// Before an opaque picture on the same node: where the two fill the screen, nothing that lies behind them is drawn, in
// this canvas or by earlier cameras. A ColorArea sees to that by itself.
class OpaqueArea : public Graphic {
 public:
  static void Describe(Class<OpaqueArea>& c);
  OpaqueArea() { takesTouches = false; }

  void Draw(Batch& batch, const Placement& place, float pixelsPerUnit) override;
};

}  // namespace engine
