/*
 * Starts the arrival animation and notices its end. PlayAnimation stores the trigger and raises
 * isPlaying, and LateFrame lowers it once that trigger's animation has run out. Until then the
 * scene ignores the back key and sales stay silent.
 */
#include "Scenes/outgame/outgame_ui.h"

#include "Engine/Describe/Describe.h"
#include "Scenes/outgame/HasRunOut.h"
#include "Scenes/outgame/hud/outgame_ui_bottom.h"
#include "Scenes/outgame/hud/outgame_ui_earnings.h"
#include "Scenes/outgame/hud/outgame_ui_longclick.h"
#include "Scenes/outgame/hud/outgame_ui_top.h"
#include "Scenes/outgame/hud/outgame_ui_townBackground.h"
#include "Utilities/Screen/ScreenMovers.h"

DESCRIBE(outgame_ui, Component, view, window, overlayWindow, selector, popup, tutorial, advertise, top, shortcuts,
         bottom, earnings, combatPower, mission, toast, longclick, townBg, anim, obj_touchBlocker, OnAnimationFinished,
         OpenWindow);

void outgame_ui::Created() {
  obj_touchBlocker->SetActive(false);
  ScreenManager_UI_CenterPivotChecker::bottomBar = &bottom->GetNode();
}

void outgame_ui::PlayAnimation(bool isFirstTime) {
  // The member is a string_view, so it may only point to text that lasts, as these literals do.
  playingTrigger = isFirstTime ? "first" : "normal";
  anim->SetTrigger(playingTrigger);
  isPlaying = true;
}

void outgame_ui::LateFrame() {
  if (isPlaying && HasRunOut(*anim, playingTrigger)) OnAnimationFinished();
}
