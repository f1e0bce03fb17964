/*
 * Leads from home over the dungeon list into the weekly weapon fight's window and explains its
 * panel there. The first two scenes run handlers, one opening the list and one the window, and the
 * other three need both to have run.
 */
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/RectTransform.h"
#include "Scenes/outgame/tutorial/outgame_ui_tutorial_base.h"
#include "Scenes/outgame/view/dungeonList/outgame_ui_view_dungeonList.h"
#include "Scenes/outgame/view/home/outgame_ui_view_home.h"
#include "Scenes/outgame/window/weapon/WeaponWindows.h"

class outgame_ui_tutorial_weeklyBossWeapon : public outgame_ui_tutorial_base {
 public:
  FIELDS(outgame_ui_tutorial_base);

 private:
  using Window = outgame_ui_window_weeklyBossWeapon;

  static Then OnClick_DungeonList() { return OpenView(outgame::ViewType::dungeonList); }
  // This window is opened by name alone, with no opening data to prepare.
  static Then OnClick_WeeklyBossWeapon() { return OpenWindow("weeklyBossWeapon"); }

  std::vector<Scene> Script() override {
    // The last three scenes keep the light on one panel while the key changes.
    return {
        {"outgame_ui_tutorial_weeklyBossWeapon_00", Lit(&outgame_ui_view_home::obj_dungeon), OnClick_DungeonList},
        {"outgame_ui_tutorial_weeklyBossWeapon_01", Lit<outgame_ui_view_dungeonList_WeeklyBossWeapon>().Snapping(),
         OnClick_WeeklyBossWeapon},
        {"outgame_ui_tutorial_weeklyBossWeapon_02", Lit(&Window::tutorialPanel)},
        {"outgame_ui_tutorial_weeklyBossWeapon_03", Lit(&Window::tutorialPanel)},
        {"outgame_ui_tutorial_weeklyBossWeapon_04", Lit(&Window::tutorialPanel)},
    };
  }
};
REGISTER_CLASS(outgame_ui_tutorial_weeklyBossWeapon);
