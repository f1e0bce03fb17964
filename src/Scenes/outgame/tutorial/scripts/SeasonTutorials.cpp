// The tutorials of the Sweet Clinic and of the voyage: their maps, their stages and the clinic's guest of the week.

#include "Data/Stages/Seasons.h"
#include "Data/data.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/RectTransform.h"
#include "Scenes/outgame/tutorial/outgame_ui_tutorial_base.h"
#include "Scenes/outgame/view/dungeonList/outgame_ui_view_dungeonList.h"
#include "Scenes/outgame/view/home/outgame_ui_view_home.h"
#include "Scenes/outgame/view/mainStory/outgame_ui_view_mainStory.h"
#include "Scenes/outgame/view/mainStory/outgame_ui_view_mainStory_s3.h"
#include "Scenes/outgame/view/mainStory/outgame_ui_view_mainStory_s4.h"
#include "Scenes/outgame/window/seasons/SeasonWindows.h"
#include "Scenes/outgame/window/weeklyGuests/WeeklyGuests.h"
#include "User/Account/User.h"
#include "User/Stages/Seasons.h"
#include "Utilities/Widgets/ui_button_selectable.h"

namespace {

// The clinic and the voyage both look up their first stage under this id, each in its own table.
// Changing it moves both tutorials, so an element of that name has to exist in data::s3 and in
// data::s4.
constexpr std::string_view kFirstStage = "stage_001";
using MapState = outgame_ui_view_mainStory_s4_MapState;

}  // namespace

// Walks from home over the clinic's map into the window of its first stage. The map is opened by
// season and the window by name, so the tutorial never clicks the marker it lights.
class outgame_ui_tutorial_s3Stage : public outgame_ui_tutorial_base {
 public:
  FIELDS(outgame_ui_tutorial_base);

 private:
  using Map = outgame_ui_view_mainStory_s3;

  static Then OnClick_MainStory() { return OpenSeason(outgame_ui_view_mainStory_Season::s3); }
  static Then OnClick_MainStory_S3() { return OnClick_MainStory(); }
  // The static stage serves as the key to the user's own record of it, and that record knows
  // whether it is unlocked. A locked stage closes the tutorial before any window is opened,
  // because the scene after this one lights a part of that window. An unlocked one is handed on to
  // the window as its opening data.
  static Then OnClick_MainStory_Stage() {
    const auto* stage = data::s3().Get_element(kFirstStage);
    if (!User::userData->s3->Get_element(stage)->Get_isUnlocked()) return Then::close;
    return OpenWindow("stageS3", outgame_ui_window_stageS3::InitData{stage});
  }

  std::vector<Scene> Script() override {
    // The last scene looks for DifficultyWindow and not for the clinic's own window type, just as
    // the voyage's tutorial does.
    return {
        {"outgame_ui_tutorial_s3Stage_00", Lit(&outgame_ui_view_home::obj_mainStory), OnClick_MainStory},
        {"outgame_ui_tutorial_s3Stage_01", Lit(&outgame_ui_view_mainStory::button_s3), OnClick_MainStory_S3},
        {"outgame_ui_tutorial_s3Stage_02", Lit(&Map::tutorial_map)},
        {"outgame_ui_tutorial_s3Stage_03", Lit(&Map::tutorial_stage), OnClick_MainStory_Stage},
        {"outgame_ui_tutorial_s3Stage_04", Lit(&DifficultyWindow::tutorial_difficulty)},
    };
  }
};
REGISTER_CLASS(outgame_ui_tutorial_s3Stage);

// Follows the same path as the clinic's tutorial, but this season's map and stage window are also
// told which MapState they are to show.
class outgame_ui_tutorial_s4Stage : public outgame_ui_tutorial_base {
 public:
  FIELDS(outgame_ui_tutorial_base);

 private:
  using Map = outgame_ui_view_mainStory_s4;
  using Window = outgame_ui_window_stageS4;

  // Asks for the story side of the map outright. The challenge tutorial opens the same season with
  // MapState::challenge, so leaving the state out would not say which of the two is wanted.
  static Then OnClick_MainStory() { return OpenSeason(outgame_ui_view_mainStory_Season::s4, MapState::story); }
  // The lock is checked first, as for the clinic, and a locked stage ends the tutorial here. The
  // window is given MapState::story again, which has to agree with the state the map was opened
  // in.
  static Then OnClick_MainStory_Stage() {
    const auto* stage = data::s4().Get_element(kFirstStage);
    if (!User::userData->s4->Get_element(stage)->Get_isUnlocked()) return Then::close;
    return OpenWindow("stageS4", Window::InitData{MapState::story, stage});
  }

  std::vector<Scene> Script() override {
    // The home door and the season button share one handler, so both ask for the story map. The
    // difficulty is lit for two scenes in a row, then the light moves to the panel of the same
    // stage window.
    return {
        {"outgame_ui_tutorial_s4Stage_00", Lit(&outgame_ui_view_home::obj_mainStory), OnClick_MainStory},
        {"outgame_ui_tutorial_s4Stage_01", Lit(&outgame_ui_view_mainStory::button_s4), OnClick_MainStory},
        {"outgame_ui_tutorial_s4Stage_02", Lit(&Map::tutorial_map)},
        {"outgame_ui_tutorial_s4Stage_03", Lit(&Map::tutorial_firstStage), OnClick_MainStory_Stage},
        {"outgame_ui_tutorial_s4Stage_04", Lit(&DifficultyWindow::tutorial_difficulty)},
        {"outgame_ui_tutorial_s4Stage_05", Lit(&DifficultyWindow::tutorial_difficulty)},
        {"outgame_ui_tutorial_s4Stage_06", Lit(&Window::tutorial_panel)},
    };
  }
};
REGISTER_CLASS(outgame_ui_tutorial_s4Stage);

// Shows the voyage's map in its challenge state and opens no stage. After the first handler the
// scenes merely light the mode and then the map, the latter under two keys.
class outgame_ui_tutorial_s4Challenge : public outgame_ui_tutorial_base {
 public:
  FIELDS(outgame_ui_tutorial_base);

 private:
  using Map = outgame_ui_view_mainStory_s4;

  static Then OnClick_MainStory() { return OpenSeason(outgame_ui_view_mainStory_Season::s4, MapState::challenge); }

  std::vector<Scene> Script() override {
    return {
        {"outgame_ui_tutorial_s4Challenge_00", Lit(&outgame_ui_view_home::obj_mainStory), OnClick_MainStory},
        {"outgame_ui_tutorial_s4Challenge_01", Lit(&Map::tutorial_mode)},
        {"outgame_ui_tutorial_s4Challenge_02", Lit(&Map::tutorial_map)},
        {"outgame_ui_tutorial_s4Challenge_03", Lit(&Map::tutorial_map)},
    };
  }
};
REGISTER_CLASS(outgame_ui_tutorial_s4Challenge);

class outgame_ui_tutorial_weeklyBossS3 : public outgame_ui_tutorial_base {
 public:
  FIELDS(outgame_ui_tutorial_base);

 private:
  using Window = outgame_ui_window_weeklyBossS3;

  // The clinic's guest is reached through the dungeon list and not over the season's map, so this
  // step opens a view where the tutorials above open a season.
  static Then OnClick_DungeonList() { return OpenView(outgame::ViewType::dungeonList); }
  // This window takes the week's index as its opening data. It is read from the user's data when
  // the step runs, so a list built earlier does not hold on to an old week.
  static Then OnClick_WeeklyBossS3() {
    return OpenWindow("weeklyBossS3", Window::InitData{User::userData->weeklyBossS3V2->weekIndex});
  }

  std::vector<Scene> Script() override {
    // The second scene finds the list entry by type and marks it Snapping. The three scenes after
    // it share one panel, which is there to be lit once the second handler has opened the window.
    return {
        {"outgame_ui_tutorial_weeklyBossS3_00", Lit(&outgame_ui_view_home::obj_dungeon), OnClick_DungeonList},
        {"outgame_ui_tutorial_weeklyBossS3_01", Lit<outgame_ui_view_dungeonList_WeeklyBossS3>().Snapping(),
         OnClick_WeeklyBossS3},
        {"outgame_ui_tutorial_weeklyBossS3_02", Lit(&Window::tutorialPanel)},
        {"outgame_ui_tutorial_weeklyBossS3_03", Lit(&Window::tutorialPanel)},
        {"outgame_ui_tutorial_weeklyBossS3_04", Lit(&Window::tutorialPanel)},
    };
  }
};
REGISTER_CLASS(outgame_ui_tutorial_weeklyBossS3);
