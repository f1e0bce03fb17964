/*
 * Opens the upgrade window on its gold page, lights the first tab, and then explains the pages
 * over three scenes. The tab's handler turns the current window to the page, so the window has to
 * be opened first.
 */
#include "Engine/Describe/Describe.h"
#include "Scenes/outgame/tutorial/outgame_ui_tutorial_base.h"
#include "Scenes/outgame/view/home/outgame_ui_view_home.h"
#include "Scenes/outgame/window/upgrade/outgame_ui_window_upgrade.h"

// What gold is for.
class outgame_ui_tutorial_goldLv : public outgame_ui_tutorial_base {
 public:
  FIELDS(outgame_ui_tutorial_base);

 private:
  static Then OnClick_goldLv() { return OpenWindow("upgrade", "goldLv"); }
  static Then OnClick_fightTab() { return OpenPage(*outgame::Ui().window, "goldLv", true); }

  std::vector<Scene> Script() override {
    // This is a pointer to a member and not a live tab, so it can be taken before the window
    // exists.
    const auto tab = &outgame_ui_window_upgrade::tab;
    return {
        {"outgame_ui_tutorial_goldLv_00", Lit(&outgame_ui_view_home::obj_goldLv), OnClick_goldLv},
        {"outgame_ui_tutorial_goldLv_01", LitTab(tab, 0), OnClick_fightTab},
        {"outgame_ui_tutorial_goldLv_02", LitPages(tab)},
        {"outgame_ui_tutorial_goldLv_03", LitPages(tab)},
        {"outgame_ui_tutorial_goldLv_04", LitPages(tab)},
    };
  }
};
REGISTER_CLASS(outgame_ui_tutorial_goldLv);
