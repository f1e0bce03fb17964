#pragma once

#include "Presentation/Effects/FxSizeSetter.h"

namespace engine {
class SpriteRenderer;
}

// Shows developers an attack's area as a box as high as the play area. Skills look for it on their actor's skin.
class fx_aoe_debug_widthsetter : public FxSizeSetter {
 public:
  static void Describe(Class<fx_aoe_debug_widthsetter>& c);

  void SetWidth(float width) override;

 private:
  Ref<engine::SpriteRenderer> debugRender;
};
