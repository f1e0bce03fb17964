/*
 * Opens the alchemy window from the home view and then shows three parts of it. Only the first
 * scene runs a handler, and the later ones need the window it opens. The making tab is pointed at
 * but not turned to, so the player stays on the page the window opened with.
 */
#include "Engine/Describe/Describe.h"
#include "Scenes/outgame/tutorial/outgame_ui_tutorial_base.h"
#include "Scenes/outgame/view/home/outgame_ui_view_home.h"
#include "Scenes/outgame/window/alchemy/outgame_ui_window_alchemy.h"

// What to do with things that are left over.
class outgame_ui_tutorial_alchemy : public outgame_ui_tutorial_base {
 public:
  FIELDS(outgame_ui_tutorial_base);

 private:
  static Then OnClick_alchemy() { return OpenWindow("alchemy", 0); }

  std::vector<Scene> Script() override {
    return {
        {"outgame_ui_tutorial_alchemy_00", Lit(&outgame_ui_view_home::obj_alchemy_unlocked), OnClick_alchemy},
        {"outgame_ui_tutorial_alchemy_01", Lit(&outgame_ui_window_alchemy::tutorial_panel)},
        {"outgame_ui_tutorial_alchemy_02", Lit(&outgame_ui_window_alchemy_melt::tutorial_right)},
        {"outgame_ui_tutorial_alchemy_03", Lit(&outgame_ui_window_alchemy::tutorial_tab_making)},
    };
  }
};
REGISTER_CLASS(outgame_ui_tutorial_alchemy);
