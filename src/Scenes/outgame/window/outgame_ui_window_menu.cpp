/*
 * Hands what the menu window is opened with to its tab, and lets the player ask for another
 * language. The language page hides the button of the language in use; a click only opens
 * `languageCheck` with the chosen code, and nothing is switched here.
 */
#include "Scenes/outgame/window/outgame_ui_window_menu.h"

#include "App/Main.h"
#include "App/Main_Options.h"
#include "Engine/Describe/Describe.h"
#include "Scenes/outgame/outgame.h"
#include "Utilities/Widgets/ui_global_tab.h"

using Menu = outgame_ui_window_menu;
using LanguagePage = outgame_ui_window_menu_language;

REGISTER_CLASS(outgame_ui_window_menu);
void Menu::Describe(Class<Menu>& c) {
  c.Base<Component>();
  c.Field("tab", &Menu::tab);
  c.Method("On_Esc", &Menu::On_Esc);
}

void Menu::Created() { tab->turnsAway = NotOpenYet::TurnsAwayFromPage; }

void Menu::Initialize(const Value& value) { tab->Open_Given(value, false); }

REGISTER_CLASS(outgame_ui_window_menu_language);
void LanguagePage::Describe(Class<LanguagePage>& c) {
  c.Base<Component>();
  c.Field("parent", &LanguagePage::parent);
  c.Method("OnClick", &LanguagePage::OnClick);
}

void LanguagePage::Enabled() {
  // Buttons are matched by node name, so each must be named with its exact language code.
  for (const auto& button : parent->Children()) button->SetActive(button->Name() != Main::ins()->options->language());
}

void LanguagePage::OnClick(const std::string& languageCode) {
  outgame::Ui().selector->Open("languageCheck", languageCode);
}
