/*
 * Four scenes on the home view, none with a handler, so nothing is opened. The light rests on the
 * fishing button for two scenes, moves to the bait sign and returns to the button, while the key
 * changes every time.
 */
#include "Engine/Describe/Describe.h"
#include "Scenes/outgame/tutorial/outgame_ui_tutorial_base.h"
#include "Scenes/outgame/view/home/outgame_ui_view_home.h"

// It only points at the door; the pier has lessons of its own.
class outgame_ui_tutorial_fishing : public outgame_ui_tutorial_base {
 public:
  FIELDS(outgame_ui_tutorial_base);

 private:
  std::vector<Scene> Script() override {
    using Home = outgame_ui_view_home;
    return {
        {"outgame_ui_tutorial_fishing_00", Lit(&Home::button_fishing_enabled)},
        {"outgame_ui_tutorial_fishing_01", Lit(&Home::button_fishing_enabled)},
        {"outgame_ui_tutorial_fishing_02", Lit(&Home::obj_fishing_hasBait)},
        {"outgame_ui_tutorial_fishing_03", Lit(&Home::button_fishing_enabled)},
    };
  }
};
REGISTER_CLASS(outgame_ui_tutorial_fishing);
