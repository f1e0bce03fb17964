#pragma once

// Empty is no room at all; the value after it is the ordinary room.

enum class MazeRoomType {
  Empty,
  Stage,
  Stage_Defence,
  Stage_Boss,
  Stage_SpiritBoss,
  Stage_S2Boss,
  Stage_WeeklyBoss,
  Stage_Reward,
};

enum class WeeklyRoomType { Empty, Normal, CrossWay, Boss };
