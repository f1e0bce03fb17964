/*
 * Declares two seasonal windows that close themselves on Esc, and an element that shows one kind
 * of reward as locked or unlocked. The street window receives its InitData through Initialize and
 * keeps it as its own state, while the elements are told their reward type by a field. Windows and
 * elements that observe user data name their sources in Set_refreshers and redraw in OnChanged.
 */
#pragma once

#include "Data/Stages/Epilogue.h"
#include "Scenes/outgame/window/window_data.h"
#include "Utilities/Notification/Observer.h"
#include "Utilities/Prefabs/IOn_Esc.h"
#include "Utilities/Vocabulary.h"

// Named here just as the target of a Ref, so a declaration is enough; a source that calls into
// them needs their own headers.
class ui_partySelector;
class ui_rewardElement;
namespace engine {
class Image;
class Text;
}  // namespace engine

// The way into one difficulty of a side street of the fair. Each street has a template of its own.
class outgame_ui_window_stageEpilogueSub : public Observer_MultiRefresher_NeedInitialize,
                                           public IPrefabInitializable,
                                           public IOn_Esc {
 public:
  using InitData = outgame_ui_window_stageEpilogueSub_InitData;

  static void Describe(Class<outgame_ui_window_stageEpilogueSub>& c);

  void Initialize(const Value& value) override;
  void OnClickFight();
  // Hides the node without destroying it, so the component and its initData stay as they were.
  void On_Esc() override { GetNode().SetActive(false); }

  Ref<engine::Text> text_title, text_monster_combatPower, text_statReward;
  Ref<engine::Image> img_monster_combatPower;
  Ref<ui_partySelector> party;
  Ref<ui_rewardElement> reward_gold, reward_ether, reward_mining;
  Ref<Node> reward_gold_received, reward_ether_received, reward_mining_received, reward_silverDragon_received;
  Ref<Node> obj_isCleared, tutorial_reward;

 private:
  void Set_refreshers() override;
  void OnChanged() override;

  InitData initData;
};

// The Silver Spoon's contract: what the side streets have earned for good.
class outgame_ui_window_silverDragon : public Component, public IOn_Esc {
 public:
  static void Describe(Class<outgame_ui_window_silverDragon>& c);

  void On_Esc() override { GetNode().SetActive(false); }

  Ref<Node> tutorial_panel;
};

class outgame_ui_window_silverDragon_element : public Observer_MultiRefresher {
 public:
  static void Describe(Class<outgame_ui_window_silverDragon_element>& c);

  bool IsStageIdOfRewardTypeCleared() const;

  // Value-initialised, so an element whose template names no type has the enumerator of value
  // zero.
  data_epilogueSub_element::RewardStatType rewardStatType{};
  Ref<engine::Text> text;
  Ref<Node> locked, unlocked;

 private:
  void Set_refreshers() override;
  void OnChanged() override;
};
