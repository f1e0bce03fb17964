#include "Scenes/outgame/outgame_ui.h"

#include "Engine/Describe/Describe.h"
#include "Scenes/outgame/HasRunOut.h"
#include "Scenes/outgame/hud/outgame_ui_bottom.h"
#include "Scenes/outgame/hud/outgame_ui_longclick.h"
#include "Scenes/outgame/hud/outgame_ui_top.h"
#include "Scenes/outgame/hud/outgame_ui_townBackground.h"
#include "Utilities/Screen/ScreenMovers.h"

REGISTER_CLASS(outgame_ui);
void outgame_ui::Describe(Class<outgame_ui>& c) {
  c.Base<Component>();
  c.Field("view", &outgame_ui::view);
  c.Field("window", &outgame_ui::window);
  c.Field("overlayWindow", &outgame_ui::overlayWindow);
  c.Field("selector", &outgame_ui::selector);
  c.Field("popup", &outgame_ui::popup);
  c.Field("tutorial", &outgame_ui::tutorial);
  c.Field("advertise", &outgame_ui::advertise);
  c.Field("top", &outgame_ui::top);
  c.Field("shortcuts", &outgame_ui::shortcuts);
  c.Field("bottom", &outgame_ui::bottom);
  c.Field("combatPower", &outgame_ui::combatPower);
  c.Field("mission", &outgame_ui::mission);
  c.Field("toast", &outgame_ui::toast);
  c.Field("longclick", &outgame_ui::longclick);
  c.Field("townBg", &outgame_ui::townBg);
  c.Field("anim", &outgame_ui::anim);
  c.Field("obj_touchBlocker", &outgame_ui::obj_touchBlocker);
  c.Method("OnAnimationFinished", &outgame_ui::OnAnimationFinished);
}

void outgame_ui::Created() {
  obj_touchBlocker->SetActive(false);
  ScreenManager_UI_CenterPivotChecker::bottomBar = &bottom->GetNode();
}

void outgame_ui::PlayAnimation(bool isFirstTime) {
  playingTrigger = isFirstTime ? "first" : "normal";
  anim->SetTrigger(playingTrigger);
  isPlaying = true;
}

void outgame_ui::LateFrame() {
  if (isPlaying && HasRunOut(*anim, playingTrigger)) OnAnimationFinished();
}
