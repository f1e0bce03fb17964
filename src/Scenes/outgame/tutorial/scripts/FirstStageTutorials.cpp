// The two tutorials that lead over the first season's map into its first stage.

#include "App/Main.h"
#include "Data/Stages/Stage.h"
#include "Data/data.h"
#include "Engine/Describe/Describe.h"
#include "Scenes/outgame/party/ui_partySelector.h"
#include "Scenes/outgame/tutorial/outgame_ui_tutorial_base.h"
#include "Scenes/outgame/view/home/outgame_ui_view_home.h"
#include "Scenes/outgame/view/mainStory/outgame_ui_view_mainStory_s1.h"
#include "Scenes/outgame/window/stage/outgame_ui_window_stage.h"
#include "Scenes/outgame/window/stage/outgame_ui_window_stage_info.h"
#include "Utilities/Widgets/ui_button.h"

// It has neither FIELDS nor REGISTER_CLASS and merely lends static steps to the two tutorials
// below. Their FIELDS therefore name outgame_ui_tutorial_base, although they derive from this
// class.
class FirstStageTutorial : public outgame_ui_tutorial_base {
 protected:
  static TutorialTarget Marker() { return Lit(&outgame_ui_view_mainStory_s1::tutorial_stage_000).Shrunk(0.7f); }
  static Then OnClick_mainStory() { return OpenSeason(outgame_ui_view_mainStory_Season::s1); }
  // Opens the window directly and does not click the marker, so the id "000" has to stay the stage
  // that Marker lights.
  static Then OnClick_stage() { return OpenWindow("stage", data::stage().Get_element("000")); }
};

class outgame_ui_tutorial_firstFight : public FirstStageTutorial {
 public:
  FIELDS(outgame_ui_tutorial_base);

 private:
  using Fight = outgame_ui_window_stage_info_fight;

  // The scene change takes the tutorial away. Without one, a question or a refusal is up, and must be reached.
  static Then OnClick_fight() {
    // The result of On is dropped, since the scene state after the click is what counts. Asked
    // before the click, isSceneChanging would miss the change that the click sets off.
    On<Fight>(&Fight::OnClick_StartFight);
    return Main::ins()->isSceneChanging() ? Then::stay : Then::close;
  }

  std::vector<Scene> Script() override {
    // The hero list is pointed at without a handler, so the fight starts with the party as it
    // stands.
    return {
        {"outgame_ui_tutorial_firstFight_00", Lit(&outgame_ui_view_home::obj_mainStory), OnClick_mainStory},
        {"outgame_ui_tutorial_firstFight_01", Marker(), OnClick_stage},
        {"outgame_ui_tutorial_firstFight_02", Lit(&Fight::heroList)},
        {"outgame_ui_tutorial_firstFight_03", Lit(&Fight::button_startFight), OnClick_fight},
    };
  }
};
REGISTER_CLASS(outgame_ui_tutorial_firstFight);

class outgame_ui_tutorial_explore : public FirstStageTutorial {
 public:
  FIELDS(outgame_ui_tutorial_base);

 private:
  std::vector<Scene> Script() override {
    // The last two scenes light the same panel under different keys, so the light rests on it
    // while the tutorial moves from _02 to _03.
    return {
        {"outgame_ui_tutorial_explore_00", Lit(&outgame_ui_view_home::obj_mainStory), OnClick_mainStory},
        {"outgame_ui_tutorial_explore_01", Marker(), OnClick_stage},
        {"outgame_ui_tutorial_explore_02", Lit(&outgame_ui_window_stage::info_search)},
        {"outgame_ui_tutorial_explore_03", Lit(&outgame_ui_window_stage::info_search)},
    };
  }
};
REGISTER_CLASS(outgame_ui_tutorial_explore);
