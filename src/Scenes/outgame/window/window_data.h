#pragma once

#include <memory>
#include <string>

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
