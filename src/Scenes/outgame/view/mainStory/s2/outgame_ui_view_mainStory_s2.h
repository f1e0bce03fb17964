#pragma once

#include <optional>

#include "Scenes/outgame/window/maze/MazeBonuses.h"
#include "Utilities/Math/KervoPoint.h"
#include "Utilities/Notification/Observer.h"

class data_maze_dungeon_element;
class outgame_ui_view_mainStory_s2_board;
class outgame_ui_view_mainStory_s2_floorList;
namespace engine {
class Image;
}

// The map of the cellar: one floor's rooms, the list that picks the floor, and what the watches have earned.
class outgame_ui_view_mainStory_s2 : public Observer_MultiRefresher, public IPrefabInitializable, public MazeBonuses {
 public:
  static void Describe(Class<outgame_ui_view_mainStory_s2>& c);

  // A floor; anything else keeps the one that is shown.
  void Initialize(const Value& value) override;
  // At most the latest one that can be reached.
  void SelectFloor(int floor);
  int selectedFloor();
  const data_maze_dungeon_element* Get_SelectedDungeon();

  void OnClickMission();
  void OnClickDungeonRoom(KervoPoint roomPos);

  void Disabled() override;

  Ref<outgame_ui_view_mainStory_s2_floorList> floorList;
  Ref<outgame_ui_view_mainStory_s2_board> board;
  Ref<engine::Text> text_floorTitle, text_clearedPercentage;
  Ref<engine::Image> img_clearedPercentage;
  Ref<Node> lastFloorBoard, obj_missionNotice;
  Ref<Node> tutorial_left, tutorial_rooms, tutorial_defenceStat;

 private:
  void Set_refreshers() override;
  void OnChanged() override;

  std::optional<int> _selectedFloor;
  bool isEnabled = false;
};
