#pragma once

#include <memory>
#include <optional>
#include <string>

#include "Data/Rows.h"
#include "Scenes/outgame/view/view_data.h"
#include "User/Stages/WeeklyBosses.h"

class data_maze_dungeon_element;
class data_maze_room_element;

// What windows are opened with, where that is more than a row or the name of a page; each window gives its own the
// short name.

// "mazeStage"
struct outgame_ui_window_mazeStage_StageInfo {
  const data_maze_dungeon_element* dungeon() const;

  std::string dungeonUID;
  const data_maze_room_element* room = nullptr;
};

// "weeklyBossS2"
struct outgame_ui_window_weeklyBossS2_InitData {
  std::shared_ptr<UserData::WeeklyBossS2V2::StageInfo> stageInfo;
};

// "weeklyBossS3"
struct outgame_ui_window_weeklyBossS3_InitData {
  int weekIndex = 0;
};

// "stageS3". Without a difficulty the window picks one; the same holds for the others with difficulties.
struct outgame_ui_window_stageS3_InitData {
  const data_s3_element* data = nullptr;
  std::optional<int> difficulty = {};
};

// "stageS4"
struct outgame_ui_window_stageS4_InitData {
  outgame_ui_view_mainStory_s4_MapState viewMapState{};  // the map to come back to
  const data_s4_element* data = nullptr;
  std::optional<int> difficulty = {};
};

// "stageS4Challenge"
struct outgame_ui_window_stageS4Challenge_InitData {
  outgame_ui_view_mainStory_s4_MapState viewMapState{};
  const data_s4Challenge_element* data = nullptr;
  std::optional<int> difficulty = {};
};

// "stageEpilogueMain"
struct outgame_ui_window_stageEpilogueMain_InitData {
  outgame_ui_view_mainStory_epilogue_InitData viewInitData;  // the marker to come back to
  const data_epilogueMain_element* data = nullptr;
  std::optional<int> difficulty = {};
};

// "stageEpilogueSub.<stageId>"
struct outgame_ui_window_stageEpilogueSub_InitData {
  outgame_ui_view_mainStory_epilogue_InitData viewInitData;
  const data_epilogueSub_element* data = nullptr;
};
