// The tutorials that lead through the dungeon list to the Stockpot, the returning guest and the mine.

#include "Engine/Describe/Describe.h"
#include "Engine/Ui/RectTransform.h"
#include "Scenes/outgame/party/ui_partySelector.h"
#include "Scenes/outgame/tutorial/outgame_ui_tutorial_base.h"
#include "Scenes/outgame/view/dungeonList/outgame_ui_view_dungeonList.h"
#include "Scenes/outgame/view/home/outgame_ui_view_home.h"
#include "Scenes/outgame/window/dailyFights/DailyWindows.h"
#include "Scenes/outgame/window/miningStage/outgame_ui_window_miningStage.h"

// Goes from home to the dungeon list and on into the window, then explains the window part by
// part. The two scenes that open something have handlers, so the guide shows the hand there; in
// the others any tap goes on.
class outgame_ui_tutorial_dailyStage : public outgame_ui_tutorial_base {
 public:
  FIELDS(outgame_ui_tutorial_base);

 private:
  using Window = outgame_ui_window_dailyStage;

  static Then OnClick_dungeon() { return OpenView(outgame::ViewType::dungeonList); }
  // If the window does not open, the answer is close, and the scenes that would light its members
  // are not reached.
  static Then OnClick_dailyStage() { return OpenWindow("dailyStage"); }
  // Lights the node that holds the pooled entries, so the light covers the group and does not
  // depend on which entries are in use.
  static Node* Troubles(Window& window) { return window.pooler_worldEffectInfos.parent; }

  std::vector<Scene> Script() override {
    // The last scene lights the start button without a handler: the tap ends the tutorial and
    // starts no fight. The list entry is snapping because it may lie outside the visible part of
    // the list, where a light round it could not be seen.
    return {
        {"outgame_ui_tutorial_dailyStage_00", Lit(&outgame_ui_view_home::obj_dungeon), OnClick_dungeon},
        {"outgame_ui_tutorial_dailyStage_01", Lit<outgame_ui_view_dungeonList_dailyStage>().Snapping(),
         OnClick_dailyStage},
        {"outgame_ui_tutorial_dailyStage_02", Lit<Window>(Troubles)},
        {"outgame_ui_tutorial_dailyStage_03", Lit(&Window::partySelector)},
        {"outgame_ui_tutorial_dailyStage_04", Lit(&Window::tutorial_totalReward)},
        {"outgame_ui_tutorial_dailyStage_05", Lit(&Window::tutorial_totalReward)},
        {"outgame_ui_tutorial_dailyStage_06", Lit(&Window::tutorial_button_start)},
    };
  }
};
REGISTER_CLASS(outgame_ui_tutorial_dailyStage);

// Same path as the daily stage tutorial, with its own list entry and window.
class outgame_ui_tutorial_dailyBossS1 : public outgame_ui_tutorial_base {
 public:
  FIELDS(outgame_ui_tutorial_base);

 private:
  using Window = outgame_ui_window_dailyBossS1;

  static Then OnClick_DungeonList() { return OpenView(outgame::ViewType::dungeonList); }
  static Then OnClick_DailyBossS1() { return OpenWindow("dailyBossS1"); }

  std::vector<Scene> Script() override {
    // The window's members are looked up when their scene is open, not when this list is built, so
    // they may be named here long before the window exists.
    return {
        {"outgame_ui_tutorial_dailyBossS1_00", Lit(&outgame_ui_view_home::obj_dungeon), OnClick_DungeonList},
        {"outgame_ui_tutorial_dailyBossS1_01", Lit<outgame_ui_view_dungeonList_dailyBossS1>().Snapping(),
         OnClick_DailyBossS1},
        {"outgame_ui_tutorial_dailyBossS1_02", Lit(&Window::tutorial_rewardInfos)},
        {"outgame_ui_tutorial_dailyBossS1_03", Lit(&Window::tutorial_reward_dailyTry)},
        {"outgame_ui_tutorial_dailyBossS1_04", Lit(&Window::tutorial_bossInfo)},
    };
  }
};
REGISTER_CLASS(outgame_ui_tutorial_dailyBossS1);

// Follows the same path to the mining window. The names in the first two scenes tie it to the home
// and list screens, so a change to the way in has to be made in the three tutorials alike.
class outgame_ui_tutorial_miningStage : public outgame_ui_tutorial_base {
 public:
  FIELDS(outgame_ui_tutorial_base);

 private:
  using Window = outgame_ui_window_miningStage;

  static Then OnClick_dungeon() { return OpenView(outgame::ViewType::dungeonList); }
  static Then OnClick_miningStage() { return OpenWindow("miningStage"); }
  // The pool has another name in this window than in the daily stage window, so the two cannot
  // share one function as they stand.
  static Node* Troubles(Window& window) { return window.pooler_worldEffect.parent; }

  std::vector<Scene> Script() override {
    // After the window opens at index 1, four scenes explain it from the whole panel down to its
    // parts; the tap at index 5 finds no sixth index and closes the tutorial.
    return {
        {"outgame_ui_tutorial_miningStage_00", Lit(&outgame_ui_view_home::obj_dungeon), OnClick_dungeon},
        {"outgame_ui_tutorial_miningStage_01", Lit<outgame_ui_view_dungeonList_miningStage>().Snapping(),
         OnClick_miningStage},
        {"outgame_ui_tutorial_miningStage_02", Lit(&Window::tutorial_panel)},
        {"outgame_ui_tutorial_miningStage_03", Lit(&Window::tutorial_left)},
        {"outgame_ui_tutorial_miningStage_04", Lit(&Window::tutorial_fuel)},
        {"outgame_ui_tutorial_miningStage_05", Lit<Window>(Troubles)},
    };
  }
};
REGISTER_CLASS(outgame_ui_tutorial_miningStage);
