/*
 * Shows one floor of the maze with its title, progress and bonuses, and opens the windows for
 * missions and rooms. SelectFloor limits and stores the floor, tells the list and redraws; a
 * change in the player's maze record redraws by way of the observer. The last floor swaps the grid
 * for a board with a single room, whose click goes back through the view above it.
 */
#include "Scenes/outgame/view/mainStory/s2/outgame_ui_view_mainStory_s2.h"

#include <algorithm>

#include "Data/Language/Language.h"
#include "Data/Maze/Maze.h"
#include "Data/data.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Image.h"
#include "Engine/Ui/Text.h"
#include "Scenes/outgame/outgame.h"
#include "Scenes/outgame/view/mainStory/s2/outgame_ui_view_mainStory_s2_board.h"
#include "Scenes/outgame/view/mainStory/s2/outgame_ui_view_mainStory_s2_floorList.h"
#include "Scenes/outgame/window/window_data.h"
#include "User/Account/User.h"
#include "User/Stages/MazeStage.h"
#include "Utilities/AppServices.h"

DESCRIBE(outgame_ui_view_mainStory_s2, Observer_MultiRefresher, floorList, board, lastFloorBoard, text_floorTitle,
         text_clearedPercentage, img_clearedPercentage, text_clearedDefence, text_foodSellPrice, text_etherMult,
         text_miningMult, obj_missionNotice, tutorial_left, tutorial_rooms, tutorial_defenceStat, OnClickMission);

void outgame_ui_view_mainStory_s2::Initialize(const Value& value) {
  SelectFloor(value.As<int>().value_or(selectedFloor()));
  // isEnabled still tells of the time before this call, so opening the view has one sound and a
  // change of floor while it is shown has another. It must be set only afterwards.
  AppServices::Play_SFX(isEnabled ? "outgame/sfx_paper_pos" : "outgame/sfx_wood_low");
  isEnabled = true;
}

void outgame_ui_view_mainStory_s2::Disabled() {
  Observer_MultiRefresher::Disabled();
  // The next Initialize then counts as an opening again. The selected floor is kept.
  isEnabled = false;
}

int outgame_ui_view_mainStory_s2::selectedFloor() {
  // Starts at the latest floor on the first request and then stays there, even when further floors
  // open.
  if (!_selectedFloor) _selectedFloor = User::userData->mazeStage->Get_LatestFloor();
  return *_selectedFloor;
}

void outgame_ui_view_mainStory_s2::SelectFloor(int floor) {
  // With 3 as the latest floor, 7 becomes 3 and -2 becomes 0.
  _selectedFloor = std::clamp(floor, 0, User::userData->mazeStage->Get_LatestFloor());
  floorList->SelectFloor(*_selectedFloor);
  // A new selection changes nothing in the player's record, so no notice would come and the view
  // has to be redrawn here.
  OnChanged();
}

const data_maze_dungeon_element* outgame_ui_view_mainStory_s2::Get_SelectedDungeon() {
  // The floor is the position in the list, counted from 0.
  return data::mazeDungeon().list()[selectedFloor()];
}

void outgame_ui_view_mainStory_s2::Set_refreshers() { refreshers = {&User::userData->mazeStage->OnChanged}; }

void outgame_ui_view_mainStory_s2::OnChanged() {
  const UserData::MazeStage& maze = *User::userData->mazeStage;
  const data_maze_dungeon_element& dungeon = *Get_SelectedDungeon();
  const float cleared = maze.Get_Cleared_Percentage(dungeon.name);
  // Floors count from 0 in the data and from 1 in the title: floor 0 is shown as 1.
  text_floorTitle->SetText(Format(data_language::Get_element("global", "mazeFloor"), dungeon.dungeonFloor() + 1));
  text_clearedPercentage->SetText(Format(data_language::Get_element("global", "percentComplete"), cleared));
  img_clearedPercentage->SetFillAmount(cleared);
  DrawBonuses();

  const bool isLast = selectedFloor() == data::mazeDungeon().GetMaxFloor();
  lastFloorBoard->SetActive(isLast);
  board->GetNode().SetActive(!isLast);
  // The grid is refreshed only when it is shown; the last floor has no use for it.
  if (!isLast) board->Refresh();
  floorList->Redraw();
  obj_missionNotice->SetActive(maze.Get_HasMissionClear());
}

void outgame_ui_view_mainStory_s2::OnClickMission() { outgame::Ui().window->Open("mazeMission", selectedFloor()); }

void outgame_ui_view_mainStory_s2::OnClickDungeonRoom(KervoPoint roomPos) {
  const data_maze_dungeon_element& dungeon = *Get_SelectedDungeon();
  const data_maze_room_element* room = dungeon.GetRoom(roomPos);
  // A position without a room is logged and opens nothing.
  if (!room) return LogError("Wrong room clicked!");
  LogInfo("Entering dungeon: ", roomPos.ToString());
  outgame::Ui().window->Open("mazeStage", outgame_ui_window_mazeStage_StageInfo{dungeon.name, room});
}

// In place of the grid on the last floor, which is a single door.
class outgame_ui_view_mainStory_s2_lastFloorBoard : public Component {
 public:
  FIELDS(Component, img_isDone, OnClick);

  // Drawn when the board is enabled, not on each change of the record.
  void Enabled() override { img_isDone->SetActive(User::userData->mazeStage->Get_RoomIsCleared(Room().name)); }

  void OnClick() {
    if (!User::userData->mazeStage->Get_RoomIsInteractible(Room().name)) return;
    // Only the position is passed on, and the view looks it up on the selected floor. That gives
    // the same room because this board is shown only while the last floor is selected.
    GetNode().GetAbove<outgame_ui_view_mainStory_s2>()->OnClickDungeonRoom(Room().pos());
  }

 private:
  static const data_maze_room_element& Room() {
    return *data::mazeDungeon().list().back()->GetRoom(data_maze_dungeon_container::kLastRoom);
  }

  Ref<Node> img_isDone;
};
REGISTER_CLASS(outgame_ui_view_mainStory_s2_lastFloorBoard);
