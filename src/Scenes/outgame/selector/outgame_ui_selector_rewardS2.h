/*
 * Declares the dialog for a maze room's treasure, together with the record it is opened with. The
 * record is copied into the dialog on opening and serves every later redraw. Opening, claiming and
 * going to the shop are public, while the refresh hooks are left to the observer base.
 */
#pragma once

#include <string>

#include "Utilities/Notification/Observer.h"
#include "Utilities/Prefabs/IOn_Esc.h"
#include "Utilities/Prefabs/PrefabPooler.h"
#include "Utilities/Vocabulary.h"

// Declared only, since this header uses these types just through pointers and references.
class data_maze_dungeon_element;
class data_maze_room_element;
class ui_button;

// A treasure room of the maze: what it holds, and what more it holds for the owner of the chest bonus.
class outgame_ui_selector_rewardS2 : public Observer_MultiRefresher_NeedInitialize,
                                     public IPrefabInitializable,
                                     public IOn_Esc {
 public:
  struct InitData {
    // Looks the row up by dungeonUID at each call, so nothing has to be kept in step with the id.
    const data_maze_dungeon_element* dungeon() const;

    std::string dungeonUID;
    // Borrowed from the maze data and not owned. Null until it is set, and Initialize closes the
    // dialog on null.
    const data_maze_room_element* room = nullptr;
  };

  static void Describe(Class<outgame_ui_selector_rewardS2>& c);

  void Initialize(const Value& value) override;
  void OnClickReceiveReward();
  void OnClickGotoShop();
  void On_Esc() override { GetNode().SetActive(false); }

  PrefabPooler pooler_reward, pooler_s2boostReward;
  Ref<ui_button> rewardReceiveButton, gotoShopButton;
  Ref<Node> text_info, buttonListObject, text_allRewardsReceived, obj_rewardReceived, obj_boostRewardReceived;

 private:
  void Set_refreshers() override;
  void OnChanged() override;

  // Has no room until Initialize has accepted a value; OnChanged and the receive click rely on it.
  InitData initData;
};
