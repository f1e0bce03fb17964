#pragma once

#include <memory>

#include "User/Stages/WeeklyBosses.h"

// What windows are opened with, where that is more than a row or the name of a page; each window gives its own the
// short name.

// "weeklyBossS2"
struct outgame_ui_window_weeklyBossS2_InitData {
  std::shared_ptr<UserData::WeeklyBossS2V2::StageInfo> stageInfo;
};

// "weeklyBossS3"
struct outgame_ui_window_weeklyBossS3_InitData {
  int weekIndex = 0;
};
