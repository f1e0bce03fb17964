#pragma once

#include "Scenes/outgame/window/stage/FloorLadder.h"

// The cellar's floors, each with how much of it is explored.
class outgame_ui_view_mainStory_s2_floorList : public FloorLadder {
 public:
  static void Describe(Class<outgame_ui_view_mainStory_s2_floorList>& c);

 private:
  int block_totalCount() const override;
  std::optional<int> ClearedFloor() const override;
  Value BlockData(int floor, const BlockPlace& place) override;
};
