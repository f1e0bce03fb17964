#pragma once

#include "Data/Stages/Stage.h"
#include "Scenes/outgame/outgame.h"
#include "Utilities/Prefabs/PrefabPooler.h"
#include "Utilities/Vocabulary.h"

class ui_button;
class ui_partySelector;
namespace user_element {
class Stage;
}
namespace engine {
class Image;
class Text;
}  // namespace engine

// The picked floor: what it asks, who goes, what it pays, and the button that sets off. The fight itself takes the
// stamina and pays, once it is won.
class outgame_ui_window_stage_info_fight : public Component {
 public:
  static void Describe(Class<outgame_ui_window_stage_info_fight>& c);

  void Refresh(int targetFloor, user_element::Stage& userStage);
  void OnClick_StartFight();

  Ref<Node> panel_enabled, panel_error, panel_locked, obj_reward_firstTime_isDone;
  Ref<engine::Text> text_stageFloor, text_combatPower, text_message, text_needStamina, text_needStageFloor;
  Ref<engine::Image> img_combatPower, icon_reward_main_currency, icon_reward_firstTime_currency;
  Ref<engine::Text> text_reward_main_currency, text_reward_firstTime_currency;
  Ref<ui_partySelector> heroList;
  Ref<ui_button> button_startFight;
  PrefabPooler pooler_worldEffect;

 private:
  void DrawRewards(bool completed);
  bool IsLocked() const;
  // For the fight, in words; empty when nothing is.
  std::string WhatIsMissing(const HeroList& party) const;
  outgame::InitUIState ReturnState() const;

  user_element::Stage* userStage = nullptr;
  StageFloorPair stageFloor;
  const FloorInfo* stageFloorInfo = nullptr;
};

// The best floor's reward once more, without a fight.
class outgame_ui_window_stage_info_search : public Component {
 public:
  static void Describe(Class<outgame_ui_window_stage_info_search>& c);

  void Refresh(user_element::Stage& userStage);
  void OnClick_Search();

  Ref<Node> panel_enabled, panel_disabled;
  Ref<engine::Image> icon_reward_main_currency;
  Ref<engine::Text> text_reward_main_currency, text_needStamina, text_unlockStageFloor;
  Ref<ui_button> button_startFight;

 private:
  user_element::Stage* userStage = nullptr;
};
