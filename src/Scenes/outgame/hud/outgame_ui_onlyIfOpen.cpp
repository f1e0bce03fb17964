/*
 * Switches off the graphics found on its node, once at creation, if NotOpenYet contains its kind
 * and name.
 */
#include "Scenes/outgame/hud/outgame_ui_onlyIfOpen.h"

#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Graphic.h"

DESCRIBE(outgame_ui_onlyIfOpen, Component, kind, name);

void outgame_ui_onlyIfOpen::Created() {
  if (!NotOpenYet::Contains(kind, name)) return;
  for (auto* graphic : GetNode().GetAll<engine::Graphic>()) graphic->SetEnabled(false);
}
