/*
 * Declares the stage window, the ladder of floors inside it and the blocks that make up that
 * ladder. The window is tied to one data_stage_element and keeps the picked floor, while the list
 * and its blocks hold a reference to the window as root, which gives a block its way back to it.
 * What a block needs reaches it as a single InitData wrapped in a Value.
 */
#pragma once

#include "Data/Stages/Stage.h"
#include "Scenes/outgame/window/stage/FloorLadder.h"
#include "Utilities/Notification/Observer.h"
#include "Utilities/Prefabs/IOn_Esc.h"

class outgame_ui_window_stage_floorList;
class outgame_ui_window_stage_info_fight;
class outgame_ui_window_stage_info_search;
class ui_button_selectable;
namespace user_element {
class Stage;
}
namespace engine {
class Text;
}

// The way into a stage of the first season: its floors on the left, and the picked one's fight and search beside them.
class outgame_ui_window_stage : public Observer_MultiRefresher_PrefabElement<data_stage_element>, public IOn_Esc {
 public:
  static void Describe(Class<outgame_ui_window_stage>& c);

  void Initialize(const Value& value) override;
  void SelectFloor(int floor);
  void On_Esc() override { GetNode().SetActive(false); }

  void Disabled() override;

  Ref<engine::Image> img_icon;
  Ref<engine::Text> text_name;
  Ref<outgame_ui_window_stage_floorList> floorList;
  Ref<outgame_ui_window_stage_info_fight> info_fight;
  Ref<outgame_ui_window_stage_info_search> info_search;
  user_element::Stage* userStage = nullptr;
  bool isEnabled = false;
  // Floors count from zero, so this starts at the first one.
  int selectedFloor = 0;

 protected:
  void Set_refreshers() override;
  void Initialize() override;
  void OnChanged() override;
};

class outgame_ui_window_stage_floorList : public FloorLadder {
 public:
  static void Describe(Class<outgame_ui_window_stage_floorList>& c);

  void Initialize(outgame_ui_window_stage& window);

 protected:
  int block_totalCount() const override;
  // An optional, because 0 is a real floor: a value of 0 says that the first floor is cleared,
  // which is not the same as no value.
  std::optional<int> ClearedFloor() const override;
  Value BlockData(int floor, const BlockPlace& place) override;
  int BlocksBefore() const override;

 private:
  Ref<outgame_ui_window_stage> root;
};

class outgame_ui_window_stage_floorList_blockElement : public engine::Widget, public IPrefabInitializable {
 public:
  // Carries the window along with the floor, so that a block needs no search through the node tree
  // to find it. Size and position stay zero unless they are filled in.
  struct InitData {
    StageFloorPair stageFloorPair;
    Ref<outgame_ui_window_stage> root;
    bool selected = false;
    Vec2 sizeDelta{}, anchoredPosition{};
  };

  static void Describe(Class<outgame_ui_window_stage_floorList_blockElement>& c);

  void Initialize(const Value& value) override;
  void OnClick();
  void SetColor(Color color);

  Ref<ui_button_selectable> button;  // hidden in the template
  Ref<engine::Image> img_boss, img_normal, img_hasStory;
  Ref<engine::Text> text_stageFloor;

 private:
  InitData initData;
  StageFloorPair stageFloor;
  const FloorInfo* floorInfo = nullptr;
};
