/*
 * Walks from home through the dungeon list to the daily stage, opens the choice of spirits from
 * the party's seat and has one chosen. The steps lean on one another: the seat belongs to the
 * window opened before it, and the spirit to the selector that the seat's click brings up.
 */
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/RectTransform.h"
#include "Scenes/outgame/party/outgame_ui_selector_partySpirit.h"
#include "Scenes/outgame/party/ui_partySelector.h"
#include "Scenes/outgame/tutorial/outgame_ui_tutorial_base.h"
#include "Scenes/outgame/view/dungeonList/outgame_ui_view_dungeonList.h"
#include "Scenes/outgame/view/home/outgame_ui_view_home.h"
#include "Scenes/outgame/window/dailyFights/DailyWindows.h"

// Takes the first spirit along to the daily stage.
class outgame_ui_tutorial_spirit : public outgame_ui_tutorial_base {
 public:
  FIELDS(outgame_ui_tutorial_base);

 private:
  using Window = outgame_ui_window_dailyStage;
  using Selector = outgame_ui_selector_partySpirit;

  static Then OnClick_DungeonList() { return OpenView(outgame::ViewType::dungeonList); }
  static Then OnClick_DailyStage() { return OpenWindow("dailyStage"); }
  // Clicks the same seat that the script lights through its lambda, so the selector opens as it
  // would for the player.
  static Then OnClick_PartySpirit() {
    return On<Window>([](Window& window) { window.partySelector->spirit->OnClick(); });
  }
  // A tap on the chosen spirit would send it home again.
  static Then OnClick_earthSpirit() {
    // The element is fetched from the node of the lit target, so the spirit that is shown is the
    // one that is chosen. If its selected mark is already active the click is left out.
    return On<Selector>([](Selector& selector) {
      auto* earth = selector.tutorial_earthSpirit->GetNode().Get<outgame_ui_selector_partySpirit_element>();
      if (!earth->obj_selected->IsActiveSelf()) earth->OnClick();
    });
  }

  std::vector<Scene> Script() override {
    const auto seat = [](Window& window) { return window.partySelector->spirit.Get(); };
    return {
        {"outgame_ui_tutorial_spirit_00", Lit(&outgame_ui_view_home::obj_dungeon), OnClick_DungeonList},
        {"outgame_ui_tutorial_spirit_01", Lit<outgame_ui_view_dungeonList_dailyStage>(), OnClick_DailyStage},
        {"outgame_ui_tutorial_spirit_02", Lit<Window>(seat), OnClick_PartySpirit},
        {"outgame_ui_tutorial_spirit_03", Lit(&Selector::tutorial_left)},
        {"outgame_ui_tutorial_spirit_04", Lit(&Selector::tutorial_earthSpirit), OnClick_earthSpirit},
        {"outgame_ui_tutorial_spirit_05", Lit(&Selector::tutorial_right)},
    };
  }
};
REGISTER_CLASS(outgame_ui_tutorial_spirit);
