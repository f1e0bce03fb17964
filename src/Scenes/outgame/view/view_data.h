#pragma once

// What views are opened with, where that is more than a row or the name of a page; each view gives its own the short
// name.

enum class outgame_ui_view_globalStats_Tab { globalStatsDetail, contentProgress };
enum class outgame_ui_view_mission_Tab { mainQuest, subQuest, repeatQuest };
