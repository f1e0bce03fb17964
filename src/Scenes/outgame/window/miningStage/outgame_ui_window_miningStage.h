#pragma once

#include <vector>

#include "Data/Rows.h"
#include "Scenes/outgame/view/Countdown.h"
#include "Scenes/outgame/window/stage/FloorLadder.h"
#include "Utilities/Notification/Observer.h"
#include "Utilities/Prefabs/IOn_Esc.h"

class ui_button;
class ui_partySelector;
namespace engine {
class Text;
}

// The way into the salt mine: what the salt will buy next, the shaft, the packed lunches that a trip costs, and the
// picked floor's fight and search. Once the lunches are eaten, the buttons offer a few trips a day for time-skip
// tickets.
class outgame_ui_window_miningStage : public Observer_MultiRefresher, public IPrefabInitializable, public IOn_Esc {
 public:
  static void Describe(Class<outgame_ui_window_miningStage>& c);

  // A floor's number, or nothing for the deepest that is open.
  void Initialize(const Value& value) override;
  void SelectFloor(int floor);
  void OnClick_Fight_Fuel() { StartFight(true); }
  void OnClick_Fight_TimeSkip();
  void OnClick_Search_Fuel() { StartSearch(true); }
  void OnClick_Search_TimeSkip();
  void OnClick_Wish();
  void On_Esc() override { GetNode().SetActive(false); }

  void Frame() override { RefreshFuelAndButtons(); }
  void Disabled() override;

  int selectedFloor = 0;
  bool isEnabled = false;

  Ref<FloorLadder> floorList;
  Ref<engine::Image> img_fuel_fill;
  std::vector<Ref<Node>> img_fuel;
  Ref<engine::Text> text_fuel_needTime;
  Ref<engine::Text> text_fight_title, text_fight_combatPower, text_fight_rewardAmount, text_fight_message;
  Ref<engine::Text> text_fight_gain, text_wish_title, text_wish_amount;
  Ref<engine::Image> img_fight_combatPower, img_fight_guest, img_wish_icon, img_wish_fill;
  Ref<ui_partySelector> party;
  Ref<Node> obj_rewardPackage;
  PrefabPooler pooler_worldEffect;
  Ref<ui_button> button_fight_startFight_fuel, button_fight_startFight_timeSkip;
  Ref<engine::Text> text_fight_needCurrency_fuel, text_fight_needCurrency_timeSkip;
  Ref<Node> obj_search_locked, obj_search_enabled, obj_search_rewardPackage;
  Ref<engine::Text> text_search_rewardAmount, text_search_needCurrency_fuel, text_search_needCurrency_timeSkip;
  Ref<ui_button> button_search_startSearch_fuel, button_search_startSearch_timeSkip;
  Ref<engine::RectTransform> tutorial_panel, tutorial_left, tutorial_fuel;

 protected:
  void Set_refreshers() override;
  void OnChanged() override;

 private:
  void RefreshFuelAndButtons();
  void DrawButtons();
  void DrawWhatWaits(bool isNew);
  void DrawWish();
  void StartFight(bool useFuel) const;
  static void StartSearch(bool useFuel);

  Countdown countdown;
  bool hasHeroes = false;
};
