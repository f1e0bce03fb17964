// The tutorials of the fair: its map and its stands, the side streets, and the Silver Spoon's contract.

#include "Engine/Describe/Describe.h"
#include "Engine/Ui/RectTransform.h"
#include "Scenes/outgame/tutorial/outgame_ui_tutorial_base.h"
#include "Scenes/outgame/view/home/outgame_ui_view_home.h"
#include "Scenes/outgame/view/mainStory/outgame_ui_view_mainStory.h"
#include "Scenes/outgame/view/mainStory/outgame_ui_view_mainStory_epilogue.h"
#include "Scenes/outgame/view/mainStory/outgame_ui_view_mainStory_epilogue_stageElement.h"
#include "Scenes/outgame/window/seasons/SeasonWindows.h"
#include "Scenes/outgame/window/seasons/SideStreets.h"
#include "Utilities/Widgets/ui_button_selectable.h"

// Lends its steps to the three tutorials below. A scene in their Script gives a key, and may add a
// target to light and a static function to run; the Then which that function returns says how the
// tutorial goes on. TapMarker is built on WithMarker, so finding a marker and giving up on a
// hidden one is written in one place.
class FairTutorial : public outgame_ui_tutorial_base {
 public:
  FIELDS(outgame_ui_tutorial_base);

 protected:
  using Map = outgame_ui_view_mainStory_epilogue;
  using StageType = outgame_ui_view_mainStory_epilogue_stageElement_StageType;

  // The marker goes along as the map's opening data. An empty one, as in OpenMap({}), opens the
  // season without naming a stage.
  static Then OpenMap(const Map::InitData& marker) {
    return OpenSeason(outgame_ui_view_mainStory_Season::epilogue, marker);
  }
  // A marker that is not to be seen ends the tutorial.
  static Then TapMarker(const Map::InitData& marker) {
    return WithMarker(marker, [](Map&, Map::StageElement& element) { element.OnClick(); });
  }
  // Three things can be lacking: the map is not shown, it has no element for this marker, or the
  // element is not visible. In each case the action is skipped and NextIf gets false. canAct is
  // settled before the action runs, so a click that hides the marker cannot change the answer
  // afterwards.
  static Then WithMarker(const Map::InitData& marker, auto action) {
    Map* map = Shown<Map>();
    Map::StageElement* element = map ? map->Get_StageElement(marker) : nullptr;
    const bool canAct = element && element->isVisible;
    if (canAct) action(*map, *element);
    return NextIf(canAct);
  }
};
REGISTER_CLASS(FairTutorial);

class outgame_ui_tutorial_epilogueStage : public FairTutorial {
 public:
  FIELDS(FairTutorial);

 private:
  using Window = outgame_ui_window_stageEpilogueMain;

  // The map is opened with this marker and the later tap looks for the same one, so both stay on
  // one stage.
  static Map::InitData FirstStage() { return {StageType::main, "stage_001"}; }
  static Then OnClick_MainStory() { return OpenMap(FirstStage()); }
  static Then OnClick_MainStory_Stage() { return TapMarker(FirstStage()); }

  std::vector<Scene> Script() override {
    // The first two scenes run the same handler and so ask for the map with the same marker. The
    // last three light parts of the stage window and count on the marker's click having brought it
    // up.
    return {
        {"outgame_ui_tutorial_epilogueStage_00", Lit(&outgame_ui_view_home::obj_mainStory), OnClick_MainStory},
        {"outgame_ui_tutorial_epilogueStage_01", Lit(&outgame_ui_view_mainStory::button_epilogue), OnClick_MainStory},
        {"outgame_ui_tutorial_epilogueStage_02", Lit(&Map::tutorial_map)},
        {"outgame_ui_tutorial_epilogueStage_03", Lit(&Map::tutorial_firstStage), OnClick_MainStory_Stage},
        {"outgame_ui_tutorial_epilogueStage_04", Lit(&DifficultyWindow::tutorial_difficulty)},
        {"outgame_ui_tutorial_epilogueStage_05", Lit(&DifficultyWindow::tutorial_difficulty)},
        {"outgame_ui_tutorial_epilogueStage_06", Lit(&Window::tutorial_panel)},
    };
  }
};
REGISTER_CLASS(outgame_ui_tutorial_epilogueStage);

class outgame_ui_tutorial_epilogueStageSub : public FairTutorial {
 public:
  FIELDS(FairTutorial);

 private:
  static Map::InitData FirstSideStreet() { return {StageType::sub, "stage_001.1"}; }
  static Then OnClick_MainStory() { return OpenMap({}); }
  // Moves the map's pin to the side street without clicking it; the click is left to the next
  // scene. If the marker is hidden the tutorial ends here, before that scene is reached.
  static Then OnClick_Shortcut() {
    return WithMarker(FirstSideStreet(), [](Map& map, Map::StageElement& element) { map.SetDragPinPos(&element); });
  }
  static Then OnClick_MainStory_Stage() { return TapMarker(FirstSideStreet()); }

  std::vector<Scene> Script() override {
    // The second scene has a key alone, with nothing to light and nothing to run.
    return {
        {"outgame_ui_tutorial_epilogueStageSub_00", Lit(&outgame_ui_view_home::obj_mainStory), OnClick_MainStory},
        {"outgame_ui_tutorial_epilogueStageSub_01"},
        {"outgame_ui_tutorial_epilogueStageSub_02", Lit(&Map::tutorial_shortcut), OnClick_Shortcut},
        {"outgame_ui_tutorial_epilogueStageSub_03", Lit(&Map::tutorial_firstSubStage), OnClick_MainStory_Stage},
        {"outgame_ui_tutorial_epilogueStageSub_04", Lit(&outgame_ui_window_stageEpilogueSub::tutorial_reward)},
    };
  }
};
REGISTER_CLASS(outgame_ui_tutorial_epilogueStageSub);

class outgame_ui_tutorial_epilogueContract : public FairTutorial {
 public:
  FIELDS(FairTutorial);

 private:
  static Then OnClick_MainStory() { return OpenMap({}); }
  // Goes through the map's own handler instead of opening a window by name, so the map stays in
  // charge of how the contract is shown. The last two scenes need that window to be up.
  static Then OnClick_Contract() { return On<Map>(&Map::OnClick_SilverDragonContract); }

  std::vector<Scene> Script() override {
    return {
        {"outgame_ui_tutorial_epilogueContract_00", Lit(&outgame_ui_view_home::obj_mainStory), OnClick_MainStory},
        {"outgame_ui_tutorial_epilogueContract_01", Lit(&Map::tutorial_silverDragonContractButton), OnClick_Contract},
        {"outgame_ui_tutorial_epilogueContract_02", Lit(&outgame_ui_window_silverDragon::tutorial_panel)},
        {"outgame_ui_tutorial_epilogueContract_03", Lit(&outgame_ui_window_silverDragon::tutorial_panel)},
    };
  }
};
REGISTER_CLASS(outgame_ui_tutorial_epilogueContract);
