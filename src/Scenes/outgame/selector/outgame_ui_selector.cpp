/*
 * Opens the waiting dialog, or, with ui_skip on, leaves it out and runs the finish action at once
 * if there is one.
 */
#include "Scenes/outgame/selector/outgame_ui_selector.h"

#include "App/Main.h"
#include "App/Main_Options.h"
#include "Engine/Describe/Describe.h"

DESCRIBE(outgame_ui_selector, outgame_ui_layer);

void outgame_ui_selector::Try_Show_Working(outgame_ui_selector_working_InitData initData) {
  if (!Main::ins()->options->ui_skip()) {
    Open("working", std::move(initData));
  } else if (initData.action_onFinished) {
    initData.action_onFinished();
  }
}
