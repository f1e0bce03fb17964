#pragma once

#include <vector>

#include "Utilities/Vocabulary.h"

class data_maze_dungeon_element;
class outgame_ui_view_mainStory_s2;
class outgame_ui_view_mainStory_s2_board_row;
class outgame_ui_view_mainStory_s2_board_vertical;

// The grid of one floor's rooms. Its template lays out rows of cells and bridges, and between the rows verticals of
// bridges; each learns its place from its order there, rows from the bottom up.
class outgame_ui_view_mainStory_s2_board : public Component {
 public:
  static void Describe(Class<outgame_ui_view_mainStory_s2_board>& c);

  void Refresh();
  const data_maze_dungeon_element& dungeon() const;

  Color color_darken;  // of cleared rooms, and of the ways between them

 private:
  void Initialize();

  Ref<outgame_ui_view_mainStory_s2> _parent;
  std::vector<Ref<outgame_ui_view_mainStory_s2_board_row>> _rows;
  std::vector<Ref<outgame_ui_view_mainStory_s2_board_vertical>> _verticals;
  bool initialized = false;
};
