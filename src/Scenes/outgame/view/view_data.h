#pragma once

#include <string>

#include "Engine/Core/Value.h"

// What views are opened with, where that is more than a row or the name of a page; each view gives its own the short
// name.

enum class outgame_ui_view_globalStats_Tab { globalStatsDetail, contentProgress };
enum class outgame_ui_view_mission_Tab { mainQuest, subQuest, repeatQuest };

enum class outgame_ui_view_mainStory_Season { s1, s2, s3, s4, epilogue };

struct outgame_ui_view_mainStory_InitData {
  outgame_ui_view_mainStory_Season targetSeason{};
  engine::Value innerInitData;  // for that season's map
};

// Which of season 4's two maps.
enum class outgame_ui_view_mainStory_s4_MapState { story, challenge };

// A marker on the epilogue's map, by the row that it stands for.
enum class outgame_ui_view_mainStory_epilogue_stageElement_StageType { main, sub, next };

struct outgame_ui_view_mainStory_epilogue_InitData {
  outgame_ui_view_mainStory_epilogue_stageElement_StageType stageType{};
  std::string stageCode;
};
