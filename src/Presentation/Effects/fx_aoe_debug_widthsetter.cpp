/*
 * Scales a debug sprite to the given width and the play area's height, or to a height of 1 outside
 * a fight.
 */
#include "Presentation/Effects/fx_aoe_debug_widthsetter.h"

#include "Engine/Describe/Describe.h"
#include "Engine/Draw/SpriteRenderer.h"
#include "Presentation/FightContext.h"

DESCRIBE(fx_aoe_debug_widthsetter, FxSizeSetter, debugRender);

void fx_aoe_debug_widthsetter::SetWidth(float width) {
  const FightContext* fight = FightContext::Current();
  debugRender->GetNode().SetLocalScale({width, fight ? fight->play_area_rect().height : 1, 1});
}
