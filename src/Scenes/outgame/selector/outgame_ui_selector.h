#pragma once

#include "Scenes/outgame/outgame_ui_layer.h"
#include "Scenes/outgame/selector/selector_data.h"

// The layer of small dialogs that ask one thing. Opening one replaces the one before, whose cancel code does not run.
class outgame_ui_selector : public outgame_ui_layer {
 public:
  static void Describe(Class<outgame_ui_selector>& c);

  void Show_Warning(outgame_ui_selector_warning_InitData initData) { Open(initData.look, initData); }
  // For a player who skips such waits, the finish action has run when this returns.
  void Try_Show_Working(outgame_ui_selector_working_InitData initData);
};
