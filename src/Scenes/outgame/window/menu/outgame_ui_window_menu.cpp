#include "Scenes/outgame/window/menu/outgame_ui_window_menu.h"

#include "App/Main.h"
#include "App/Main_Options.h"
#include "Engine/Describe/Describe.h"
#include "Scenes/outgame/outgame.h"
#include "Utilities/Widgets/ui_global_tab.h"

DESCRIBE(outgame_ui_window_menu, Component, tab);

void outgame_ui_window_menu::Initialize(const Value& value) { tab->Open_Given(value, false); }

DESCRIBE(outgame_ui_window_menu_language, Component, parent, OnClick);

void outgame_ui_window_menu_language::Enabled() {
  for (const auto& button : parent->Children()) button->SetActive(button->Name() != Main::ins()->options->language());
}

void outgame_ui_window_menu_language::OnClick(const std::string& languageCode) {
  outgame::Ui().selector->Open("languageCheck", languageCode);
}
