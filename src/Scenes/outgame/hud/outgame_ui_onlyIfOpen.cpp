#include "Scenes/outgame/hud/outgame_ui_onlyIfOpen.h"

#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Graphic.h"

REGISTER_CLASS(outgame_ui_onlyIfOpen);
void outgame_ui_onlyIfOpen::Describe(Class<outgame_ui_onlyIfOpen>& c) {
  c.Base<Component>();
  c.Field("kind", &outgame_ui_onlyIfOpen::kind);
  c.Field("name", &outgame_ui_onlyIfOpen::name);
}

void outgame_ui_onlyIfOpen::Created() {
  if (!NotOpenYet::Contains(kind, name)) return;
  for (auto* graphic : GetNode().GetAll<engine::Graphic>()) graphic->SetEnabled(false);
}
