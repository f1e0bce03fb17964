// The tutorials of the cellar: its map, its watches and its guest of the week.

#include "Engine/Describe/Describe.h"
#include "Engine/Ui/RectTransform.h"
#include "Scenes/outgame/tutorial/outgame_ui_tutorial_base.h"
#include "Scenes/outgame/view/dungeonList/outgame_ui_view_dungeonList.h"
#include "Scenes/outgame/view/home/outgame_ui_view_home.h"
#include "Scenes/outgame/view/mainStory/outgame_ui_view_mainStory.h"
#include "Scenes/outgame/view/mainStory/s2/outgame_ui_view_mainStory_s2.h"
#include "Scenes/outgame/window/weeklyGuests/WeeklyGuests.h"
#include "User/Account/User.h"
#include "Utilities/Widgets/ui_button_selectable.h"

// Leads from home to the cellar's map and then points at two parts of it. The last two scenes have
// no handler, so no room is entered on the player's behalf.
class outgame_ui_tutorial_mazeStage : public outgame_ui_tutorial_base {
 public:
  FIELDS(outgame_ui_tutorial_base);

 private:
  using Map = outgame_ui_view_mainStory_s2;

  static Then OnClick_MainStory() { return OpenSeason(outgame_ui_view_mainStory_Season::s2); }
  // Makes the same request as the home door, so either step asks for season s2. A change to how
  // the season is opened belongs in OnClick_MainStory, where both follow it.
  static Then OnClick_MainStory_S2() { return OnClick_MainStory(); }

  std::vector<Scene> Script() override {
    return {
        {"outgame_ui_tutorial_mazeStage_00", Lit(&outgame_ui_view_home::obj_mainStory), OnClick_MainStory},
        {"outgame_ui_tutorial_mazeStage_01", Lit(&outgame_ui_view_mainStory::button_s2), OnClick_MainStory_S2},
        {"outgame_ui_tutorial_mazeStage_02", Lit(&Map::tutorial_rooms)},
        {"outgame_ui_tutorial_mazeStage_03", Lit(&Map::tutorial_left)},
    };
  }
};
REGISTER_CLASS(outgame_ui_tutorial_mazeStage);

// Goes to the same season as mazeStage but has no scene for the season button. The map must
// therefore be up after the first handler, since the second scene already lights a part of it.
class outgame_ui_tutorial_mazeDefence : public outgame_ui_tutorial_base {
 public:
  FIELDS(outgame_ui_tutorial_base);

 private:
  using Map = outgame_ui_view_mainStory_s2;

  static Then OnClick_MainStory() { return OpenSeason(outgame_ui_view_mainStory_Season::s2); }

  std::vector<Scene> Script() override {
    return {
        {"outgame_ui_tutorial_mazeDefence_00", Lit(&outgame_ui_view_home::obj_mainStory), OnClick_MainStory},
        {"outgame_ui_tutorial_mazeDefence_01", Lit(&Map::tutorial_defenceStat)},
        {"outgame_ui_tutorial_mazeDefence_02", Lit(&Map::tutorial_rooms)},
    };
  }
};
REGISTER_CLASS(outgame_ui_tutorial_mazeDefence);

class outgame_ui_tutorial_weeklyBossS2 : public outgame_ui_tutorial_base {
 public:
  FIELDS(outgame_ui_tutorial_base);

 private:
  using Window = outgame_ui_window_weeklyBossS2;

  static Then OnClick_DungeonList() { return OpenView(outgame::ViewType::dungeonList); }
  // The stage info is read inside the handler, so the window gets it as it is when the step runs
  // and not as it was when Script built the list. The user's data must be loaded by then.
  static Then OnClick_WeeklyBossS2() {
    return OpenWindow("weeklyBossS2", Window::InitData{User::userData->weeklyBossS2V2->Get_StageInfo()});
  }

  // The list entry is found by its type alone and is marked Snapping, unlike the door on the home
  // view. The last three scenes light one panel under three keys and depend on the window that the
  // second scene opens.
  std::vector<Scene> Script() override {
    return {
        {"outgame_ui_tutorial_weeklyBossS2_00", Lit(&outgame_ui_view_home::obj_dungeon), OnClick_DungeonList},
        {"outgame_ui_tutorial_weeklyBossS2_01", Lit<outgame_ui_view_dungeonList_WeeklyBossS2>().Snapping(),
         OnClick_WeeklyBossS2},
        {"outgame_ui_tutorial_weeklyBossS2_02", Lit(&Window::tutorialPanel)},
        {"outgame_ui_tutorial_weeklyBossS2_03", Lit(&Window::tutorialPanel)},
        {"outgame_ui_tutorial_weeklyBossS2_04", Lit(&Window::tutorialPanel)},
    };
  }
};
REGISTER_CLASS(outgame_ui_tutorial_weeklyBossS2);
